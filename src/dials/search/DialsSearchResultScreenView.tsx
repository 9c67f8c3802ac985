/*
 * Draws the state of the search model: a grid of faces, a header that explains what the grid
 * contains, and a loading view on top. The header belongs to the grid, so it is also there when no
 * face was found. Presses and retries go back to the model, which changes the state and thereby
 * the screen.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { WatchFaceGrid } from '../faces/WatchFaceGrid';
import { WatchFaceTile } from '../faces/WatchFaceTile';
import { type DialsSearchResultParams, DialsSearchResultScreen } from './DialsSearchResultScreen';

declare module '../../app/navigation/types' {
  interface Routes {
    DialsSearchResult: DialsSearchResultParams;
  }
}

export function DialsSearchResultScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<DialsSearchResultParams>) {
  const [model, state] = useScreenModel(() => new DialsSearchResultScreen(navigation, screenProps));
  // These values pick the header parts. When x finds nothing, the count of 0 appears first, the
  // empty notice joins it once isPopular is set, and the popular heading follows when faces
  // arrive. For a blank term isPopular is true from the start, so the checks on totalCount keep
  // the empty notice hidden until the cloud has responded.
  const { searchDataList, totalCount, isPopular, hasFailed, showDownLoading } = state;
  const { strings } = screenProps.language;
  const { textTheme, imageTheme } = screenProps.theme.theme;
  const { pid } = navigation.params.watchFaces.watch;
  // Square tiles for the second watch model and upright ones for the rest. The grid gets the same
  // width as its cell width, so the two have to stay equal.
  const tileSize = isSecondWatchModel(pid) ? { width: 94, height: 94 } : { width: 84, height: 104 };
  // The loading view is a sibling of the grid, so results can already be rendered while
  // showDownLoading is still true.
  return (
    <Page isScrollable={false}>
      <WatchFaceGrid
        faces={searchDataList}
        cellWidth={tileSize.width}
        header={
          <View style={styles.header}>
            {hasFailed && (
              <EmptyList
                image={imageTheme.flatListSearchEmptyIcon}
                title={strings('network_error')}
                onRetry={model.searchAgain}
              />
            )}
            {totalCount !== undefined && (
              <Text style={textTheme.textTitle1}>{`${totalCount} ${strings('dial_search_count')}`}</Text>
            )}
            {isPopular && totalCount !== undefined && (
              <View style={styles.empty}>
                <Image source={imageTheme.flatListSearchEmptyIcon} style={styles.image} />
                <Text style={textTheme.flatListEmptyTitle}>{strings('dial_search_empty')}</Text>
              </View>
            )}
            {isPopular && searchDataList.length > 0 && (
              <Text accessibilityRole="header" style={textTheme.textTitle15}>
                {strings('dial_search_hot')}
              </Text>
            )}
          </View>
        }
        renderFace={(face) => (
          <WatchFaceTile
            key={face.id}
            face={face}
            pid={pid}
            {...tileSize}
            onPress={() => model.openFace(face)}
          />
        )}
      />
      <CommonLoadingView show={showDownLoading} loadindText={strings('loading')} />
    </Page>
  );
}

// The title is the same for every search; the term itself isn't shown in it.
DialsSearchResultScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<DialsSearchResultParams>): ScreenOptions => ({
  title: screenProps.language.strings('dial_search'),
});

/**
 * The image scales with the window: at a width of 400 it is 72 by 72.
 */
const styles = StyleSheet.create({
  header: { gap: 24 },
  empty: { alignItems: 'center', gap: 16, paddingVertical: 24 },
  image: { width: 0.18 * WINDOW_WIDTH, height: 0.18 * WINDOW_WIDTH },
});
