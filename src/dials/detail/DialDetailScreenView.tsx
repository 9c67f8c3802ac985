/*
 * Renders one watch face in detail, with suggested faces in a grid below it. A DialDetailScreen
 * model holds the state and does the work, while the view derives the footer button, the loading
 * view, the progress bar and the dialogs from that state. Presses go back to the model's methods,
 * and the state they change leads to the next render. Which face is active comes from the store of
 * the watch's faces, not from the state of this screen.
 */
import { Image, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useStore } from '../../app/context/useStore';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { isPreparingTransfer } from '../../device/transfer/TransferState';
import { type DialItem, isSameFace, isStoreFace } from '../faces/DialItem';
import { getTileSize } from '../faces/getTileSize';
import { ImageUtils } from '../faces/ImageUtils';
import { WatchFaceGrid } from '../faces/WatchFaceGrid';
import { WatchFaceTile } from '../faces/WatchFaceTile';
import { WatchFrame } from '../faces/WatchFrame';
import { BottomDownloadProgress } from '../watch/BottomDownloadProgress';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';
import { FaceActionBar } from './FaceActionBar';
import { getFaceAction } from './getFaceAction';
import { ReplaceFaceSheet } from './ReplaceFaceSheet';

/**
 * Adds this route to the app's shared Routes interface by declaration merging, so the parameter
 * type is registered next to the screen that uses it.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    dialDetailScreen: DialDetailParams;
  }
}

export function DialDetailScreenView({ navigation, screenProps }: ScreenComponentProps<DialDetailParams>) {
  // The view hands methods such as model.closeDialog to its children without their object, so they
  // have to work when they are called without a receiver.
  const [model, state] = useScreenModel(() => new DialDetailScreen(navigation, screenProps));
  const { activeId } = useStore(model.watchFaces.store);
  const {
    dialDetailItem: face,
    fileStatus,
    transferState,
    visibleDialog,
    replaceDialId,
    deletionStep,
  } = state;
  const { strings } = screenProps.language;
  const { textTheme, colorTheme } = screenProps.theme.theme;
  const { pid } = model.watchFaces.watch;
  const tileSize = getTileSize(pid);
  // While the file is being sent, the footer is left out and the progress bar is shown, so no
  // second action can be started from the footer.
  const isSending = transferState.phase === 'sending';
  // A face on the watch that isn't active gives 'switch_dial', whatever fileStatus says. A face
  // that isn't on the watch gives undefined while fileStatus is 'unknown', and the page then has
  // no footer, so no button is offered that might turn out wrong.
  const action = getFaceAction({
    isActive: isSameFace(activeId, face.id),
    isOnWatch: model.watchFaces.has(face.id),
    fileStatus,
  });
  // The page itself doesn't scroll because the grid does, with the details as its header.
  // visibleDialog holds one value at a time, so the dialog and the replace sheet exclude each
  // other. One CommonDialog serves two questions: 'use' selects its own text and handler, and any
  // other value falls back to those for the download, which stay hidden unless the value is
  // 'download'.
  return (
    <Page
      isScrollable={false}
      footer={action && !isSending && <FaceActionBar action={action} model={model} />}
    >
      <WatchFaceGrid
        // Start at the top when the user has opened a related watch face.
        key={face.id}
        faces={model.relatedFaces}
        cellWidth={tileSize.width}
        header={
          <View style={styles.header}>
            <WatchFrame pid={pid}>
              <Image source={getPreviewImage(face)} resizeMode="cover" style={styles.image} />
            </WatchFrame>
            <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
              <Text style={textTheme.textTitle15}>{face.dialName}</Text>
              <Text style={textTheme.textTitle3}>{`${face.size} KB`}</Text>
              {isStoreFace(face) && (
                <Text style={textTheme.textTitle3}>{`${face.downloads} ${strings('download_times')}`}</Text>
              )}
            </View>
            {model.relatedFaces.length > 0 && (
              <Text accessibilityRole="header" style={textTheme.textTitle15}>
                {strings('dial_like')}
              </Text>
            )}
          </View>
        }
        renderFace={(relatedFace) => (
          <WatchFaceTile
            key={relatedFace.id}
            face={relatedFace}
            pid={pid}
            {...tileSize}
            onPress={() => model.showRelatedFace(relatedFace)}
          />
        )}
      />
      <CommonLoadingView
        show={isPreparingTransfer(transferState) || deletionStep !== undefined}
        loadindText={strings('loading')}
        mustFinish={transferState.phase === 'starting' || deletionStep === 'watch'}
      />
      <BottomDownloadProgress isShow={isSending} progress={transferState.progress} />
      <CommonDialog
        show={visibleDialog === 'download' || visibleDialog === 'use'}
        content={strings(visibleDialog === 'use' ? 'dialUseLoading' : 'dialDownLoading')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDialog}
        rightButFunc={visibleDialog === 'use' ? model.activateOrInstall : model.downloadAndInstall}
      />
      <ReplaceFaceSheet
        visible={visibleDialog === 'replace'}
        faces={model.replaceableFaces}
        pid={pid}
        selectedId={replaceDialId}
        onSelect={model.selectFaceToReplace}
        onReplace={model.downloadAndReplace}
        onCancel={model.closeDialog}
      />
    </Page>
  );
}

DialDetailScreenView.navigationOptions = (): ScreenOptions => ({});

/**
 * A string icon is an address that ImageUtils converts for a uri source. Any other icon is already
 * an image source, such as an image bundled with the app, and is passed on as it is.
 */
function getPreviewImage({ icon }: DialItem) {
  return typeof icon === 'string' ? { uri: ImageUtils._dealWithImageUrl(icon) } : icon;
}

const styles = StyleSheet.create({
  header: { gap: 20 },
  // Without this, the app's own images would be shown in their original size.
  image: { width: '100%', height: '100%' },
  card: { borderRadius: 20, padding: 20, gap: 8, alignItems: 'center' },
});
