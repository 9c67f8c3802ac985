import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { FaceGrid } from '../faces/FaceGrid';
import { FaceTile } from '../faces/FaceTile';
import { gridTile } from '../faces/gridTile';
import { type DialMoreParams, DialMoreScreen } from './DialMoreScreen';

declare module '../../app/navigation/types' {
  interface Routes {
    dialMoreScreen: DialMoreParams;
  }
}

export function DialMoreScreenView({ navigation }: ScreenInput<DialMoreParams>) {
  const [model] = useScreenModel(() => new DialMoreScreen(navigation));
  const { faces, section } = navigation.params;
  const { pid } = faces.watch;
  const size = gridTile(pid);
  return (
    <Page isScrolled={false}>
      <FaceGrid
        faces={section.data}
        cellWidth={size.width}
        renderFace={(face) => (
          <FaceTile key={face.id} face={face} pid={pid} {...size} onPress={() => model.openFace(face)} />
        )}
      />
    </Page>
  );
}

DialMoreScreenView.navigationOptions = ({ navigation }: ScreenInput<DialMoreParams>): ScreenOptions => ({
  title: navigation.params.section.title,
});
