/*
 * Draws the bar above a screen from the screen's navigation options, and provides the buttons that
 * screens put in it. The bar and its title register with the screen's `ScreenFocus`, which later
 * moves the focus there or reads the heading text. Colors, text styles and icons come from the
 * theme in the dynamics context.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { useDynamicsContext } from '../context/dynamics';
import { headerHeight } from '../theme/layoutSizes';
import { Text } from '../widgets/Text';
import { leaveScreen } from './CurrentScreenProvider';
import type { ScreenFocus } from './ScreenFocus';
import type { ScreenNavigation, ScreenOptions } from './types';

interface HeaderButtonProps {
  image: ImageSourcePropType;
  /** Set this if the icon is smaller than the button. */
  imageSize?: number;
  onPress: () => void;
  /**
   * Name for screen readers, because the icon has no text of its own.
   */
  label: string;
  disabled?: boolean;
}

/** Shows an icon button at the left or right end of a header. */
export function HeaderButton(props: HeaderButtonProps) {
  // Without `imageSize`, the icon fills the whole square button, whose sides are `headerHeight`
  // long.
  const { image, imageSize = headerHeight, onPress, label, disabled = false } = props;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.button, disabled && styles.disabled]}
    >
      <Image source={image} style={{ width: imageSize, height: imageSize }} />
    </Pressable>
  );
}

/** Shows a text button at the left or right end of a header. */
export function HeaderTextButton({ text, onPress }: { text: string; onPress?: () => void }) {
  const { navHeaderRightTitle } = useDynamicsContext().theme.theme.textTheme;
  return (
    <Pressable accessibilityRole="button" onPress={onPress} style={styles.textButton}>
      <Text style={navHeaderRightTitle}>{text}</Text>
    </Pressable>
  );
}

interface ScreenHeaderProps {
  navigation: ScreenNavigation;
  options: ScreenOptions;
  screenFocus: ScreenFocus;
}

/**
 * An undefined `left` gives the standard back button, while null leaves that side empty. A
 * `titleView` replaces the standard title, so `setTitleView` gets no view and a phone's screen
 * reader is sent to the content instead.
 */
export function ScreenHeader({ navigation, options, screenFocus }: ScreenHeaderProps) {
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme, colorTheme } = theme.theme;
  const { top } = useSafeAreaInsets();
  // Goes through `leaveScreen`, so that a `back` param can ask for confirmation before the screen
  // is popped.
  const backButton = (
    <HeaderButton
      image={imageTheme.navBackIcon}
      onPress={() => leaveScreen(navigation)}
      label={language.strings('last')}
    />
  );
  // The top inset is padding outside the row, so the background also fills the area behind the
  // status bar while the buttons stay below it.
  return (
    <View
      ref={screenFocus.addContainer}
      style={{ paddingTop: top, backgroundColor: options.backgroundColor ?? colorTheme.backGroundColor }}
    >
      <View style={styles.row}>
        <View style={[styles.side, styles.left]}>
          {options.left === undefined ? backButton : options.left}
        </View>
        {options.titleView ?? (
          <Text
            ref={screenFocus.setTitleView}
            accessibilityRole="header"
            numberOfLines={2}
            style={[textTheme.navHeaderTitle, styles.title]}
          >
            {options.title}
          </Text>
        )}
        <View style={[styles.side, styles.right]}>{options.right}</View>
      </View>
    </View>
  );
}

/**
 * The sides are positioned absolutely, so the title stays centered however wide the buttons are.
 * With a window width of 360 and a header height of 50, the title gets 260. A wider text button
 * can still reach into that space.
 */
const styles = StyleSheet.create({
  row: { height: headerHeight, flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  side: { position: 'absolute', top: 0, bottom: 0, justifyContent: 'center' },
  left: { left: 0 },
  right: { right: 0 },
  // The width between two buttons.
  title: { width: WINDOW_WIDTH - 2 * headerHeight },
  button: { width: headerHeight, height: headerHeight, alignItems: 'center', justifyContent: 'center' },
  textButton: { minWidth: 44, minHeight: 44, paddingHorizontal: 20, justifyContent: 'center' },
  disabled: { opacity: 0.2 },
});
