/*
 * Draws a sheet with a heading and one pill per sport, two to a row, and reports the tapped sport
 * by its position in the given list. It keeps no state of its own: the parent sets `visible`, and
 * has to change it in both callbacks for the sheet to close. Dismissing the sheet and moving it by
 * dragging end in the same cancel callback.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
// On phones, React Native's own `ScrollView` would lose its touches to the drag gesture around it.
import { ScrollView } from 'react-native-gesture-handler';
import { useDynamicsContext } from '../../app/context/dynamics';
import { DragVerticalView } from '../../app/widgets/DragVerticalView';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { translateIfKey } from '../../i18n/lookup';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';

interface CommonSportListSelectViewProps {
  visible: boolean;
  /**
   * Each entry is the React key of its pill as well as the key for its icon and its translated
   * name, so the list must not contain duplicates.
   */
  sportListData: readonly string[];
  /**
   * Gets the index in `sportListData`, so the caller must look it up in the same list, in the same
   * order.
   */
  onConfirmClick: (index: number) => void;
  onCancelClick: () => void;
}

/**
 * Created once with the module and shared by all pills, so that rendering them creates no further
 * instances.
 */
const sportTypeUtil = new WatchSportTypeUtil();

/** Lets the user select the sport whose workouts are listed. */
export function CommonSportListSelectView(props: CommonSportListSelectViewProps) {
  const { visible, sportListData, onConfirmClick, onCancelClick } = props;
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // The sheet's label keeps the case of the translation. Just the heading is in capitals.
  const title = language.strings('common_sports_title');
  return (
    <Sheet visible={visible} label={title} onDismiss={onCancelClick} style={styles.frame}>
      <DragVerticalView enableDrag starMoveCallback={onCancelClick}>
        <View style={[styles.surface, { backgroundColor: colorTheme.dialogViewBackgroundColor }]}>
          <View style={[styles.grabBar, { backgroundColor: colorTheme.flatListItemDividerColor4 }]} />
          <Text accessibilityRole="header" style={[textTheme.dialogTextTitle3, styles.title]}>
            {title.toUpperCase()}
          </Text>
          <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.pills}>
            {sportListData.map((sport, index) => (
              <Pressable
                key={sport}
                accessibilityRole="button"
                onPress={() => onConfirmClick(index)}
                style={({ pressed }) => [
                  styles.pill,
                  { backgroundColor: colorTheme.viewBackgroundColor1 },
                  pressed && styles.pressed,
                ]}
              >
                <Image
                  source={sportTypeUtil._onChangeSportTypeImage(sport, theme.theme)}
                  style={styles.icon}
                />
                <Text numberOfLines={2} style={[textTheme.textTitle1, styles.name]}>
                  {translateIfKey(sport)}
                </Text>
              </Pressable>
            ))}
          </ScrollView>
        </View>
      </DragVerticalView>
    </Sheet>
  );
}

/**
 * The 52 in the pill width is the horizontal padding of the list (20 + 20) plus the gap between
 * two pills (12). On a window 360 wide, a pill is (360 - 52) / 2 = 154, and 154 + 12 + 154 + 40 is
 * 360 again. With a larger padding or gap and the same 52, the second pill would wrap to a new
 * line. The corner radius is half the minimum height, which gives pills of that height round ends.
 */
const styles = StyleSheet.create({
  // The sheet itself is transparent. The part that moves with the finger has the background.
  frame: { paddingTop: 0, paddingBottom: 0, backgroundColor: 'transparent' },
  surface: { height: WINDOW_HEIGHT * 0.9, borderTopLeftRadius: 20, borderTopRightRadius: 20 },
  grabBar: { width: 36, height: 4, borderRadius: 2, marginTop: 10, marginBottom: 16, alignSelf: 'center' },
  title: { marginHorizontal: 24, marginBottom: 16 },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, paddingHorizontal: 20, paddingBottom: 40 },
  pill: {
    width: (WINDOW_WIDTH - 52) / 2,
    minHeight: 52,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 26,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  icon: { width: 28, height: 28 },
  name: { flex: 1 },
  pressed: { opacity: 0.6 },
});
