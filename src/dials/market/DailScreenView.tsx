/*
 * Draws the face market from two sources: the state of a DailScreen model, which tells what could
 * be loaded, and the store of its WatchFaces, which holds the faces on the watch. Once styles are
 * there, cards follow one another for the watch's faces, the custom face and the styles from the
 * cloud; until then a hint or an empty list may take their place. Taps go back to the model, which
 * does the navigation. The header is made outside the component and has no model at hand, so it
 * reaches the search through a route param.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { width } from '../../platform/windowSize';
import { CUSTOM_DIAL_ID, type DialItem, type DialSection } from '../faces/DialItem';
import { FaceTile } from '../faces/FaceTile';
import { isSecondModel } from '../faces/faceRecords';
import { DailSearchView } from '../search/DailSearchView';
import { type DailParams, DailScreen } from './DailScreen';

/**
 * Merges the route into the app's own table, so that navigating to dialScreen is checked against
 * DailParams.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    dialScreen: DailParams;
  }
}

export function DailScreenView({ navigation, screenProps }: ScreenInput<DailParams>) {
  const [model, state] = useScreenModel(() => new DailScreen(navigation, screenProps));
  // These come from the store of WatchFaces and not from the screen's state, so a face removed on
  // another screen that shares the same WatchFaces also goes from here.
  const { faces, customFace, look } = useStore(model.faces.store);
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  const { pid } = model.faces.watch;
  // Renamed because the style sheet below is already called styles. Undefined means not loaded,
  // while an empty list means that the cloud failed: the own faces are then still shown, with the
  // empty list beneath them.
  const { styles: market, isMarketMissing, problem, showLoading, isDialSearchView } = state;
  // This case gets a plain text without a retry button, because the model builds again by itself
  // when the watch connects.
  const isAway = problem === 'connect_device_tip';
  // The custom face can be among the watch's own faces, and its tile must lead to the editor. For
  // other faces the second model passes its whole list as related faces, the first model an empty
  // one.
  const openOwn = (face: DialItem) =>
    face.id === CUSTOM_DIAL_ID ? model.openEditor() : model.openFace(face, isSecondModel(pid) ? faces : []);
  // While the first build runs, neither market nor problem is set, so nothing but the loading view
  // is drawn.
  return (
    <Page>
      {market && (
        <>
          <FaceSection
            title={strings(isSecondModel(pid) ? 'dia_mine' : 'default_text')}
            data={faces}
            {...{ pid, look }}
            onMore={model.openMine}
            onPress={openOwn}
          />
          <FaceSection
            title={strings('custom')}
            data={[{ ...customFace, id: CUSTOM_DIAL_ID }]}
            {...{ pid, look }}
            onMore={model.openEditor}
            onPress={model.openEditor}
          />
          {market.map((section) => (
            <FaceSection
              key={section.title}
              {...section}
              pid={pid}
              onMore={() => model.openStyle(section)}
              onPress={(face) => model.openFace(face, section.data)}
            />
          ))}
        </>
      )}
      {!market && isAway && (
        <Text style={[textTheme.flatListEmptyTitle, styles.problem]}>{strings('connect_device_tip')}</Text>
      )}
      {(isMarketMissing || (!market && problem && !isAway)) && (
        <EmptyList
          picture={imageTheme.flatListSearchEmptyIcon}
          title={strings('network_error')}
          onRetry={() => void model.build()}
        />
      )}
      <CommonLoadingView show={showLoading} loadindText={strings('data_loading')} />
      <DailSearchView
        visible={isDialSearchView}
        dataList={market?.map(({ title }) => title) ?? []}
        onConfirmClick={model.search}
        onCancelClick={model.closeSearch}
      />
    </Page>
  );
}

// The param is set when the model mounts. Until then the optional call makes a tap on the button
// do nothing.
DailScreenView.navigationOptions = ({ navigation, screenProps }: ScreenInput<DailParams>): ScreenOptions => {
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

/**
 * The look is left out for the cloud's sections, since it concerns just the custom face.
 */
interface FaceSectionProps extends DialSection {
  pid: string;
  look?: Parameters<typeof FaceTile>[0]['look'];
  onMore: () => void;
  onPress: (face: DialItem) => void;
}

/**
 * Also the divisor of the tile width, so a card holds one row and the rest is reached through the
 * "more" button.
 */
const SHOWN = 3;
/**
 * The 120 are the card's margins and paddings, four times 20, and two gaps of 20 between three
 * tiles. A window 390 wide gives tiles of 90. A fourth tile would need a third gap, thus 140.
 */
const TILE = (width - 120) / SHOWN;
/** Of the first model's upright faces. */
const PROPORTION = 0.8076923076923077;

function FaceSection({ title, data, pid, look, onMore, onPress }: FaceSectionProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, textTheme } = theme.theme;
  // The second model's tiles are square. With a width of 90, the first model's are about 111 high.
  const tileHeight = isSecondModel(pid) ? TILE : TILE / PROPORTION;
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
        {data.slice(0, SHOWN).map((face) => (
          <FaceTile
            key={face.id}
            {...{ face, pid }}
            width={TILE}
            height={tileHeight}
            look={face.id === CUSTOM_DIAL_ID ? look : undefined}
            onPress={() => onPress(face)}
          />
        ))}
      </View>
    </View>
  );
}

/**
 * The horizontal margin, the padding and the gap are counted in TILE; change them together or the
 * row no longer fits the card.
 */
const styles = StyleSheet.create({
  problem: { textAlign: 'center', marginTop: 120, marginHorizontal: 40 },
  card: { marginHorizontal: 20, borderRadius: 20, paddingHorizontal: 20, paddingBottom: 20 },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  more: { minHeight: 44, minWidth: 44, justifyContent: 'center', alignItems: 'flex-end' },
  faces: { flexDirection: 'row', gap: 20 },
});
