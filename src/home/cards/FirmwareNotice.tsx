/*
 * Shows a bar with the new firmware version and its release notes, to open or dismiss. It keeps no
 * state: `HomeMainView` keeps it mounted, slides the cards over it, and passes `isVisible` so that
 * it does not react while covered.
 */
import { Image, Pressable, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { InteractiveView } from '../../app/widgets/InteractiveView';
import { Text } from '../../app/widgets/Text';
import { StringsWithParams } from '../../i18n/lookup';
import { rowWidth } from './cardSizes';

interface FirmwareNoticeProps {
  version: string;
  releaseNotes: string;
  /** False while the cards cover the notice. */
  isVisible: boolean;
  /**
   * Called for a tap on the texts, which fill the bar up to the close button.
   */
  onOpen: () => void;
  onClose: () => void;
}

/** Offers new firmware for the watch. */
export function FirmwareNotice({ version, releaseNotes, isVisible, onOpen, onClose }: FirmwareNoticeProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  // The two buttons are siblings and not nested, so a tap on the close icon does not also open the
  // update. The icon has no text, hence its explicit accessibility label.
  return (
    <InteractiveView
      isInteractive={isVisible}
      style={[styles.notice, { backgroundColor: colorTheme.viewBackgroundColor1 }]}
    >
      <Pressable
        accessibilityRole="button"
        onPress={onOpen}
        style={({ pressed }) => [styles.texts, pressed && { opacity: 0.8 }]}
      >
        <Text numberOfLines={1} style={textTheme.textTitle1}>
          {StringsWithParams('LATEST_VERSION_V', { s: version })}
        </Text>
        <Text numberOfLines={1} style={textTheme.textTitle3}>
          {`${strings('Update_log_text')}：${releaseNotes}`}
        </Text>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={strings('cancel')}
        onPress={onClose}
        style={({ pressed }) => [styles.close, pressed && { opacity: 0.2 }]}
      >
        <Image source={imageTheme.homeOtaClose} resizeMode="contain" style={styles.icon} />
      </Pressable>
    </InteractiveView>
  );
}

/**
 * The margin of 20 and the height of 80 make the bar take up 100 in the layout. `noticeHeight` in
 * `HomeMainView` relies on this sum: cards moved up by 88 start at 12 and so cover the bar, which
 * starts at 20.
 */
const styles = StyleSheet.create({
  notice: {
    width: rowWidth,
    height: 80,
    marginTop: 20,
    alignSelf: 'center',
    borderRadius: 20,
    paddingLeft: 16,
    paddingRight: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  texts: { flex: 1, height: '100%', justifyContent: 'center', gap: 6 },
  close: { width: 30, height: 30, alignItems: 'center', justifyContent: 'center' },
  icon: { width: 24, height: 24 },
});
