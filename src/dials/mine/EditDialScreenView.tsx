/*
 * Draws the list of an EditDialScreen model, with a dialog and a loading overlay above it. A drop
 * hands the complete new order to the model, while a tap on a delete badge just stores the face's
 * ID, which opens the dialog; the command is sent after a "yes". Cards read the custom face's
 * design from the WatchFaces store themselves.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useStore } from '../../app/context/useStore';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { DragHandle } from '../../app/widgets/dragList/DragHandle';
import { DragList } from '../../app/widgets/dragList/DragList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { DeviceUtil } from '../../device/DeviceUtil';
import { DeleteBadge } from '../faces/DeleteBadge';
import { CUSTOM_DIAL_ID, type DialItem } from '../faces/DialItem';
import { WatchFaceImage } from '../faces/WatchFaceImage';
import { type EditDialParams, EditDialScreen } from './EditDialScreen';

/**
 * Adds the screen to the app's route table, so its params are type-checked where it is opened.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    editDialScreen: EditDialParams;
  }
}

export function EditDialScreenView({ navigation, screenProps }: ScreenComponentProps<EditDialParams>) {
  const [model, state] = useScreenModel(() => new EditDialScreen(navigation));
  // The dialog has no flag of its own: it is open as long as deleteId is defined. Both of its
  // buttons clear the ID through the model, and deleteFace does so before it sends anything.
  const { dialDataLists, deleteId, isShowLoading } = state;
  const { strings } = screenProps.language;
  // The last face must stay on the watch. With two faces both have a badge; once one is deleted,
  // the other loses its own.
  const canDelete = dialDataLists.length > 1;
  return (
    <Page>
      <DragList
        items={dialDataLists}
        getKey={({ id }) => id}
        onMove={model.reorderFaces}
        isEnabled={!isShowLoading}
        rowStyle={styles.row}
        renderItem={(face) => (
          <WatchFaceCard
            face={face}
            model={model}
            onDelete={canDelete ? () => model.openDeleteDialog(face.id) : undefined}
          />
        )}
      />
      <CommonDialog
        show={deleteId !== undefined}
        content={strings('dial_delete_hint')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDeleteDialog}
        rightButFunc={model.deleteFace}
      />
      <CommonLoadingView show={isShowLoading} mustFinish />
    </Page>
  );
}

/** The button only closes the screen, because all changes have already been sent. */
EditDialScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenComponentProps<EditDialParams>): ScreenOptions => ({
  title: screenProps.language.strings('dia_mine').toUpperCase(),
  left: null,
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navConfirmIcon}
      label={screenProps.language.strings('confirm')}
      onPress={() => navigation.pop()}
    />
  ),
});

/**
 * Without onDelete the card has no delete badge. The model is passed for its WatchFaces, which
 * give the design and the watch's pid.
 */
interface WatchFaceCardProps {
  face: DialItem;
  model: EditDialScreen;
  onDelete: (() => void) | undefined;
}

function WatchFaceCard({ face, model, onDelete }: WatchFaceCardProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  // Subscribes to the store, because the design isn't part of the face itself. It is handed to the
  // image for the custom face alone; other faces are drawn from their icon.
  const { design } = useStore(model.watchFaces.store);
  const { pid } = model.watchFaces.watch;
  // The picture's size depends on the watch model, so it can't be a constant in the style sheet.
  const { width, height } = new DeviceUtil().getWatchIconSize(pid);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <WatchFaceImage
        icon={face.icon}
        {...{ pid, width, height }}
        design={face.id === CUSTOM_DIAL_ID ? design : undefined}
      />
      <Text style={[textTheme.flatListItemTitle, styles.name]}>{face.dialName}</Text>
      <DragHandle label={face.dialName} />
      {onDelete && <DeleteBadge name={face.dialName} onPress={onDelete} />}
    </View>
  );
}

/**
 * The name takes the spare width of the row, which pushes the drag handle to the far end whatever
 * the name's length.
 */
const styles = StyleSheet.create({
  row: { paddingHorizontal: 20, paddingVertical: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16, borderRadius: 20 },
  name: { flex: 1 },
});
