import { useStore } from 'zustand';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderTextButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { CUSTOM_DIAL_ID, isSameFace } from '../faces/DialItem';
import { FaceGrid } from '../faces/FaceGrid';
import { FaceTile } from '../faces/FaceTile';
import { isSecondModel } from '../faces/faceRecords';
import { gridTile } from '../faces/gridTile';
import { type MyDialParams, MyDialScreen } from './MyDialScreen';

declare module '../../app/navigation/types' {
  interface Routes {
    MyDialScreen: MyDialParams;
  }
}

export function MyDialScreenView({ navigation, screenProps }: ScreenInput<MyDialParams>) {
  const [model] = useScreenModel(() => new MyDialScreen(navigation, screenProps));
  const { activeId, look } = useStore(model.faces.store);
  const { pid } = model.faces.watch;
  const size = gridTile(pid);
  return (
    <Page isScrolled={false}>
      <FaceGrid
        faces={model.allFaces}
        cellWidth={size.width}
        renderFace={(face) => (
          <FaceTile
            key={face.id}
            {...{ face, pid, ...size }}
            look={face.id === CUSTOM_DIAL_ID ? look : undefined}
            isActive={isSameFace(activeId, face.id)}
            onPress={() => model.openFace(face)}
          />
        )}
      />
    </Page>
  );
}

MyDialScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<MyDialParams>): ScreenOptions => {
  const { language } = screenProps;
  return {
    title: language.strings('dia_mine').toUpperCase(),
    right: isSecondModel(ConnectDevicePresence.getInstance().pid) && (
      <HeaderTextButton
        text={language.strings('edit_contact')}
        onPress={() => navigation.navigate('editDialScreen', { faces: navigation.params.faces })}
      />
    ),
  };
};
