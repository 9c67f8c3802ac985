/*
 * Draws the sheet in which the user searches for watches, driven by the store of a `WatchSearch`.
 * The state decides what is below the heading: tiles as soon as a watch is found, a loading
 * indicator while there is none, or a message with a button to search again. The components keep
 * no search state of their own and pass user actions back to the search, whose new state then
 * renders the sheet again. A tap on the surface and a drag both end in `slideSheetDown`, which
 * changes the position given to the drag view.
 */
import { useRef } from 'react';
import { ActivityIndicator, Image, Pressable, StyleSheet, View } from 'react-native';
// On phones, React Native's own ScrollView would lose its touches to the drag gesture around it.
import { ScrollView } from 'react-native-gesture-handler';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useStore } from '../../app/context/useStore';
import { BottomDoubleButton } from '../../app/widgets/BottomDoubleButton';
import { DragVerticalView } from '../../app/widgets/DragVerticalView';
import { Sheet } from '../../app/widgets/Sheet';
import { Text } from '../../app/widgets/Text';
import { phone } from '../../platform/phone';
import { WINDOW_HEIGHT, WINDOW_WIDTH } from '../../platform/windowSize';
import { FoundWatchTile } from './FoundWatchTile';
import type { WatchSearch } from './WatchSearch';

/**
 * Space left free above the surface, whose height is the window's height minus this value. In a
 * window 800 high, the surface is 604 high on iOS and 710 elsewhere.
 */
const sheetTop = phone.os === 'ios' ? 196 : 90;

/** Pointer movement up to which a press counts as a click. A mouse also triggers a click after a short drag. */
const maxTapMovement = 10;

/** Shows the search for watches nearby. It's hidden until the user opens it. */
export function WatchSearchSheet({ search }: { search: WatchSearch }) {
  const { sheetStatus, isSearching, resultDevices, changeModelY } = useStore(search.store);
  const { theme, language } = useDynamicsContext();
  const { colorTheme } = theme.theme;
  // A ref keeps the start of the press until its end without rendering the sheet again.
  const touchStartY = useRef(0);
  // This has to stay below the hooks, because React needs the same hooks in each render. While the
  // status is "closing", the sheet is still rendered, but with `visible` off, so that it isn't
  // removed before its closing time is over.
  if (sheetStatus === 'closed') return null;
  return (
    <Sheet
      visible={sheetStatus === 'open'}
      label={language.strings('add_device')}
      onDismiss={search.closeSheet}
      style={styles.frame}
    >
      <DragVerticalView enableDrag changePosition={changeModelY} starMoveCallback={search.slideSheetDown}>
        <Pressable
          accessible={false}
          tabIndex={-1}
          onPressIn={({ nativeEvent }) => {
            touchStartY.current = nativeEvent.pageY;
          }}
          onPress={({ nativeEvent }) => {
            // Only the vertical distance counts, and the limit itself is excluded: a press from
            // 300 to 309 slides the sheet down, one from 300 to 310 doesn't.
            if (Math.abs(nativeEvent.pageY - touchStartY.current) < maxTapMovement) search.slideSheetDown();
          }}
          style={[styles.surface, { backgroundColor: colorTheme.dialogViewBackgroundColor }]}
        >
          <View style={[styles.grabBar, { backgroundColor: colorTheme.flatListItemDividerColor4 }]} />
          <SheetHeader
            isSearchDone={!isSearching || resultDevices.length > 0}
            onOpenScanner={search.openScanner}
          />
          {resultDevices.length > 0 && (
            <ScrollView style={styles.list} contentContainerStyle={styles.watches}>
              {resultDevices.map((watch) => (
                <FoundWatchTile key={watch.mac} watch={watch} onPress={() => void search.addWatch(watch)} />
              ))}
            </ScrollView>
          )}
          {resultDevices.length === 0 && isSearching && (
            <ActivityIndicator
              accessibilityLabel={language.strings('device_search')}
              size="large"
              color={colorTheme.accentColor}
              style={styles.placeholder}
            />
          )}
          {resultDevices.length === 0 && !isSearching && <NoWatchFound onSearchAgain={search.startSearch} />}
        </Pressable>
      </DragVerticalView>
    </Sheet>
  );
}

/**
 * `isSearchDone` is also true while the scan goes on, if a watch has been found. The heading
 * therefore changes together with the first tile and not only when the scan ends.
 */
function SheetHeader({ isSearchDone, onOpenScanner }: { isSearchDone: boolean; onOpenScanner: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <View style={styles.header}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={[textTheme.textTitle10, styles.capitals]}>
          {strings(isSearchDone ? 'search_done' : 'device_search')}
        </Text>
        <Text style={textTheme.textTitle3}>{strings('deviceToAdd')}</Text>
      </View>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={strings('qrcode')}
        onPress={onOpenScanner}
        style={({ pressed }) => [
          styles.scanButton,
          { backgroundColor: colorTheme.homeDeviceScanColor },
          pressed && styles.pressed,
        ]}
      >
        <Image source={imageTheme.scanDeviceIcon} resizeMode="contain" style={styles.scanIcon} />
      </Pressable>
    </View>
  );
}

/**
 * The placeholder takes all the free height and centres its content, which pushes the button to
 * the bottom of the sheet. The button calls `startSearch` directly, because `openSheet` does
 * nothing while the sheet is open.
 */
function NoWatchFound({ onSearchAgain }: { onSearchAgain: () => void }) {
  const { theme, language } = useDynamicsContext();
  const { imageTheme, textTheme } = theme.theme;
  const { strings } = language;
  return (
    <>
      <View style={styles.placeholder}>
        <Image source={imageTheme.scanDeviceEmptyIcon} resizeMode="contain" style={styles.emptyIcon} />
        <Text style={[textTheme.flatListEmptyTitle, styles.capitals, { color: textTheme.textTitle3.color }]}>
          {strings('find_not_device')}
        </Text>
      </View>
      <View style={styles.footer}>
        <BottomDoubleButton isSingle confirmText={strings('re_search')} onSuccessBlock={onSearchAgain} />
      </View>
    </>
  );
}

/**
 * The side padding of 20 and the gap of 12 in `watches` are part of the tile width in
 * `FoundWatchTile`, which subtracts 20 + 20 + 12 = 52. Change them together, or two tiles no
 * longer fill a row exactly. `placeholder` serves both the loading indicator and the message that
 * no watch was found, so both appear centred in the same area.
 */
const styles = StyleSheet.create({
  // The surface below has the background colour, because it moves with the finger.
  frame: { paddingTop: 0, paddingBottom: 0, backgroundColor: 'transparent' },
  surface: {
    width: WINDOW_WIDTH,
    height: WINDOW_HEIGHT - sheetTop,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
  },
  grabBar: { width: 36, height: 4, borderRadius: 2, marginTop: 10, alignSelf: 'center' },
  header: { flexDirection: 'row', alignItems: 'center', gap: 16, marginTop: 24, marginHorizontal: 20 },
  heading: { flex: 1, gap: 6 },
  capitals: { textTransform: 'uppercase' },
  scanButton: { width: 48, height: 48, borderRadius: 24, alignItems: 'center', justifyContent: 'center' },
  scanIcon: { width: 24, height: 24 },
  pressed: { opacity: 0.6 },
  // The list takes only the height of its content. The surface can be dragged everywhere else.
  list: { flexGrow: 0 },
  watches: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 12,
    paddingTop: 24,
    paddingBottom: 40,
    paddingHorizontal: 20,
  },
  placeholder: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 20 },
  footer: { marginBottom: 40 },
  emptyIcon: { width: 160, height: 160 },
});
