import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { WINDOW_WIDTH } from '../../../platform/windowSize';
import { CardPreview } from './CardPreview';
import type { QuickCardPage } from './pages';

const CARD_SIZE = { height: WINDOW_WIDTH / 8, imageSize: 7, fontSize: 7 };

/** Shows a small preview of a page on the round display of the watch. */
export function PagePreview({ page }: { page: QuickCardPage }) {
  const { quickCardBorderColor } = useDynamicsContext().theme.theme.colorTheme;
  return (
    <View style={[styles.screen, { borderColor: quickCardBorderColor }]}>
      <View style={styles.slots}>
        {page.imageList.map(
          // biome-ignore lint/suspicious/noArrayIndexKey: a slot is only identified by its position
          (slot, index) => slot.isShow && <CardPreview key={index} card={slot} size={CARD_SIZE} />,
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    width: WINDOW_WIDTH / 3,
    height: WINDOW_WIDTH / 3,
    borderRadius: WINDOW_WIDTH / 6,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#000000',
    overflow: 'hidden',
  },
  slots: { width: WINDOW_WIDTH / 4, flexDirection: 'row', flexWrap: 'wrap' },
});
