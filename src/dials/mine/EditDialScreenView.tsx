import { StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { DragHandle } from '../../app/widgets/dragList/DragHandle';
import { DragList } from '../../app/widgets/dragList/DragList';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { DeviceUtil } from '../../device/DeviceUtil';
import { DeleteBadge } from '../faces/DeleteBadge';
import { CUSTOM_DIAL_ID, type DialItem } from '../faces/DialItem';
import { FacePicture } from '../faces/FacePicture';
import { type EditDialParams, EditDialScreen } from './EditDialScreen';

declare module '../../app/navigation/types' {
  interface Routes {
    editDialScreen: EditDialParams;
  }
}

export function EditDialScreenView({ navigation, screenProps }: ScreenInput<EditDialParams>) {
  const [model, state] = useScreenModel(() => new EditDialScreen(navigation));
  const { dialDataLists, deleteId, isShowLoading } = state;
  const { strings } = screenProps.language;
  const canDelete = dialDataLists.length > 1;
  return (
    <Page>
      <DragList
        items={dialDataLists}
        keyOf={({ id }) => id}
        onMove={model.reorder}
        isEnabled={!isShowLoading}
        rowStyle={styles.row}
        renderItem={(face) => (
          <FaceCard
            face={face}
            model={model}
            onDelete={canDelete ? () => model.askToDelete(face.id) : undefined}
          />
        )}
      />
      <CommonDialog
        show={deleteId !== undefined}
        content={strings('dial_delete_hint')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.keep}
        rightButFunc={model.delete}
      />
      <CommonLoadingView show={isShowLoading} mustFinish />
    </Page>
  );
}

/** There is nothing to save: every change is on the watch already. */
EditDialScreenView.navigationOptions = ({
  navigation,
  screenProps,
}: ScreenInput<EditDialParams>): ScreenOptions => ({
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

interface FaceCardProps {
  face: DialItem;
  model: EditDialScreen;
  onDelete: (() => void) | undefined;
}

function FaceCard({ face, model, onDelete }: FaceCardProps) {
  const { colorTheme, textTheme } = useDynamicsContext().theme.theme;
  const { look } = useStore(model.faces.store);
  const { pid } = model.faces.watch;
  const { width, height } = new DeviceUtil().getWatchIconSize(pid);
  return (
    <View style={[styles.card, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <FacePicture
        icon={face.icon}
        {...{ pid, width, height }}
        look={face.id === CUSTOM_DIAL_ID ? look : undefined}
      />
      <Text style={[textTheme.flatListItemTitle, styles.name]}>{face.dialName}</Text>
      <DragHandle label={face.dialName} />
      {onDelete && <DeleteBadge name={face.dialName} onPress={onDelete} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 20, paddingVertical: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 16, padding: 16, borderRadius: 20 },
  name: { flex: 1 },
});
