/*
 * Draws the screen where the user browses watch faces: those on the connected watch, the custom
 * one, and the sections from the store. What it shows comes from two sources, the screen model's
 * own state and the store of `model.watchFaces`, while taps go back to the model as method calls.
 * Each group is drawn by the same section component, which shows a short row of tiles and leaves
 * the full list to its "more" button. Until sections exist, a message or a retry view can take
 * their place.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useStore } from '../../app/context/useStore';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { CUSTOM_DIAL_ID, type DialItem, type DialSection } from '../faces/DialItem';
import { WatchFaceTile } from '../faces/WatchFaceTile';
import { DailSearchView } from '../search/DailSearchView';
import { type DailParams, DailScreen } from './DailScreen';

/**
 * Merges this screen's parameters into the shared `Routes` interface, so that the route is typed
 * without the navigation code having to import the screen.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    dialScreen: DailParams;
  }
}

export function DailScreenView({ navigation, screenProps }: ScreenComponentProps<DailParams>) {
  const [model, state] = useScreenModel(() => new DailScreen(navigation, screenProps));
  const { faces, customFace, design } = useStore(model.watchFaces.store);
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  const { pid } = model.watchFaces.watch;
  const { sections, isStoreUnavailable, errorKey, showLoading, isDialSearchView } = state;
  // The error key doubles as the kind of error. A missing connection gets its own text without a
  // retry button, while other keys lead to the general network message.
  const isDisconnected = errorKey === 'connect_device_tip';
  // The custom face opens its editor instead of a details page. For other faces, the installed
  // ones are passed along as related faces only on the second model; the first model gets an empty
  // list.
  const openInstalledFace = (face: DialItem) =>
    face.id === CUSTOM_DIAL_ID
      ? model.openCustomFaceEditor()
      : model.openFace(face, isSecondWatchModel(pid) ? faces : []);
  // An empty `sections` array still counts as loaded, so the installed and custom faces appear
  // with no store sections below them. `isStoreUnavailable` is checked separately, so the retry
  // view can also appear below sections that are already there.
  return (
    <Page>
      {sections && (
        <>
          <WatchFaceSection
            title={strings(isSecondWatchModel(pid) ? 'dia_mine' : 'default_text')}
            data={faces}
            {...{ pid, design }}
            onMore={model.openMyFaces}
            onPress={openInstalledFace}
          />
          <WatchFaceSection
            title={strings('custom')}
            data={[customFace]}
            {...{ pid, design }}
            onMore={model.openCustomFaceEditor}
            onPress={model.openCustomFaceEditor}
          />
          {sections.map((section) => (
            <WatchFaceSection
              key={section.title}
              {...section}
              pid={pid}
              onMore={() => model.openSection(section)}
              onPress={(face) => model.openFace(face, section.data)}
            />
          ))}
        </>
      )}
      {!sections && isDisconnected && (
        <Text style={[textTheme.flatListEmptyTitle, styles.errorText]}>{strings('connect_device_tip')}</Text>
      )}
      {(isStoreUnavailable || (!sections && errorKey && !isDisconnected)) && (
        <EmptyList
          image={imageTheme.flatListSearchEmptyIcon}
          title={strings('network_error')}
          onRetry={() => void model.loadStore()}
        />
      )}
      <CommonLoadingView show={showLoading} loadindText={strings('data_loading')} />
      <DailSearchView
        visible={isDialSearchView}
        dataList={sections?.map(({ title }) => title) ?? []}
        onConfirmClick={model.search}
        onCancelClick={model.closeSearch}
      />
    </Page>
  );
}

// These options are built outside the component and can't reach the model, so the search button
// calls a function from the navigation parameters. Until `openSearch` has been set there, a press
// does nothing.
DailScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<DailParams>): ScreenOptions => {
  const { language, theme } = screenProps;
  return {
    title: language.strings('dial_market'),
    right: (
      <HeaderButton
        image={theme.theme.imageTheme.navSearchIcon}
        imageSize={24}
        label={language.strings('dial_search')}
        onPress={() => navigation.getParam('openSearch')?.()}
      />
    ),
  };
};

interface WatchFaceSectionProps extends DialSection {
  pid: string;
  /**
   * Taken from the tile's own props, so the two types can't drift apart.
   */
  design?: Parameters<typeof WatchFaceTile>[0]['design'];
  onMore: () => void;
  onPress: (face: DialItem) => void;
}

const MAX_TILES = 3;
/**
 * The 120 is the horizontal space that tiles can't use: 40 for the card's margins, 40 for its
 * padding and 40 for the two gaps between three tiles. A window 390 wide leaves 270, so each tile
 * is 90 wide. This is computed once, when the module loads.
 */
const TILE_WIDTH = (WINDOW_WIDTH - 120) / MAX_TILES;
/** Width of the first watch model's watch faces, divided by their height. */
const TILE_ASPECT_RATIO = 0.8076923076923077;

/**
 * Shows the first three faces at most. With no faces, the heading and its button remain. Only the
 * custom face's tile receives `design`.
 */
function WatchFaceSection({ title, data, pid, design, onMore, onPress }: WatchFaceSectionProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // Tiles are square for the second model and taller than wide for the first: a width of 90 gives
  // a height of about 111.
  const tileHeight = isSecondWatchModel(pid) ? TILE_WIDTH : TILE_WIDTH / TILE_ASPECT_RATIO;
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
      <View style={styles.heading}>
        <Text accessibilityRole="header" style={textTheme.textTitle15}>
          {title}
        </Text>
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${language.strings('more')}: ${title}`}
          onPress={onMore}
          style={styles.more}
        >
          <Text style={textTheme.textTitle17}>{language.strings('more')}</Text>
        </Pressable>
      </View>
      <View style={styles.faces}>
        {data.slice(0, MAX_TILES).map((face) => (
          <WatchFaceTile
            key={face.id}
            {...{ face, pid }}
            width={TILE_WIDTH}
            height={tileHeight}
            design={face.id === CUSTOM_DIAL_ID ? design : undefined}
            onPress={() => onPress(face)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The card's margin and padding and the gap between faces are part of the 120 in `TILE_WIDTH`.
 * Change them together, or the row no longer fills the card exactly.
 */
const styles = StyleSheet.create({
  errorText: { textAlign: 'center', marginTop: 120, marginHorizontal: 40 },
  card: { marginHorizontal: 20, borderRadius: 20, paddingHorizontal: 20, paddingBottom: 20 },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  more: { minHeight: 44, minWidth: 44, justifyContent: 'center', alignItems: 'flex-end' },
  faces: { flexDirection: 'row', gap: 20 },
});
