/*
 * Shows the faces of model.allFaces as a grid of tiles and opens the one that is pressed. The
 * model is created from the navigation and screen props, and the component reads the active ID and
 * the design from the store of its watch faces. The header is built by a static function that has
 * no access to the model, so it takes the watch faces from the navigation params instead.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import { useStore } from '../../app/context/useStore';
import { HeaderTextButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { Page } from '../../app/widgets/Page';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { CUSTOM_DIAL_ID, isSameFace } from '../faces/DialItem';
import { getTileSize } from '../faces/getTileSize';
import { WatchFaceGrid } from '../faces/WatchFaceGrid';
import { WatchFaceTile } from '../faces/WatchFaceTile';
import { type MyDialParams, MyDialScreen } from './MyDialScreen';

declare module '../../app/navigation/types' {
  interface Routes {
    MyDialScreen: MyDialParams;
  }
}

export function MyDialScreenView({ navigation, screenProps }: ScreenComponentProps<MyDialParams>) {
  const [model] = useScreenModel(() => new MyDialScreen(navigation, screenProps));
  // The design goes only to the tile whose ID is CUSTOM_DIAL_ID; the other tiles get undefined.
  const { activeId, design } = useStore(model.watchFaces.store);
  const { pid } = model.watchFaces.watch;
  const tileSize = getTileSize(pid);
  return (
    <Page isScrollable={false}>
      <WatchFaceGrid
        faces={model.allFaces}
        cellWidth={tileSize.width}
        renderFace={(face) => (
          <WatchFaceTile
            key={face.id}
            {...{ face, pid, ...tileSize }}
            design={face.id === CUSTOM_DIAL_ID ? design : undefined}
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
}: ScreenComponentProps<MyDialParams>): ScreenOptions => {
  const { language } = screenProps;
  // For other models the condition yields false, so there is no edit button. The pid comes from
  // ConnectDevicePresence here, while the tiles use the pid of the watch faces.
  return {
    title: language.strings('dia_mine').toUpperCase(),
    right: isSecondWatchModel(ConnectDevicePresence.getInstance().pid) && (
      <HeaderTextButton
        text={language.strings('edit_contact')}
        onPress={() => navigation.navigate('editDialScreen', { watchFaces: navigation.params.watchFaces })}
      />
    ),
  };
};
