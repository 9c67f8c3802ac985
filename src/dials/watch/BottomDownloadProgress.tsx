/*
 * Shows a card with a waiting text and a progress bar at the bottom edge of the screen. It keeps
 * no state: the caller decides through `isShow` and `progress` what is visible, and contexts
 * supply the texts, the colours and the function that leaves the screen.
 */
import { useContext } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CurrentScreenContext } from '../../app/context/currentScreen';
import { useDynamicsContext } from '../../app/context/dynamics';
import { Overlay } from '../../app/widgets/overlay/Overlay';
import { Text } from '../../app/widgets/Text';
import { TransferProgressBar } from '../../app/widgets/TransferProgressBar';

/** Covers the screen while a watch face is being sent to the watch. The back key still closes the screen. */
export function BottomDownloadProgress({ isShow, progress }: { isShow: boolean; progress: number }) {
  const { language, theme } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  const { bottom } = useSafeAreaInsets();
  const { leave } = useContext(CurrentScreenContext);
  // This return has to stay below the hooks, because React needs the same hooks to run in the same
  // order on each render.
  if (!isShow) return null;
  // The safe area is added to the card's padding, so its background reaches the screen edge while
  // the bar stays above the inset: 34 becomes 58.
  return (
    <Overlay onBack={leave}>
      <View style={[styles.layer, { backgroundColor: colorTheme.dialogBackgroundColor }]}>
        <View
          style={[
            styles.card,
            { paddingBottom: bottom + 24, backgroundColor: colorTheme.viewBackgroundColor },
          ]}
        >
          <Text style={textTheme.loadingTitle}>{language.strings('dia_please_wait')}</Text>
          <TransferProgressBar progress={progress} />
        </View>
      </View>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  layer: { flex: 1, justifyContent: 'flex-end' },
  card: {
    alignItems: 'center',
    gap: 20,
    paddingTop: 24,
    paddingHorizontal: 24,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
  },
});
