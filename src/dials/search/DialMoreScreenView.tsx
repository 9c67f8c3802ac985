/*
 * Shows every face of one store section in a grid, under the section's title. The faces come
 * straight from the navigation params, so the component needs no state from its model, which only
 * opens a pressed face and refreshes the installed faces on focus.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { getTileSize } from '../faces/getTileSize';
import { WatchFaceGrid } from '../faces/WatchFaceGrid';
import { WatchFaceTile } from '../faces/WatchFaceTile';
import { type DialMoreParams, DialMoreScreen } from './DialMoreScreen';

/**
 * Merges this route into the shared Routes interface, which ties the name dialMoreScreen to its
 * params for type checking.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    dialMoreScreen: DialMoreParams;
  }
}

export function DialMoreScreenView({ navigation }: ScreenComponentProps<DialMoreParams>) {
  const [model] = useScreenModel(() => new DialMoreScreen(navigation));
  const { watchFaces, section } = navigation.params;
  const { pid } = watchFaces.watch;
  const tileSize = getTileSize(pid);
  return (
    <Page isScrollable={false}>
      <WatchFaceGrid
        faces={section.data}
        cellWidth={tileSize.width}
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
    </Page>
  );
}

DialMoreScreenView.navigationOptions = ({
  navigation,
}: ScreenComponentProps<DialMoreParams>): ScreenOptions => ({
  title: navigation.params.section.title,
});
