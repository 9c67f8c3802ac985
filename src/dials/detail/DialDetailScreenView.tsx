import { Image, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { Page } from '../../app/widgets/Page';
import { Text } from '../../app/widgets/Text';
import { isBusy } from '../../device/transfer/TransferState';
import { type DialItem, isMarketFace, isSameFace } from '../faces/DialItem';
import { FaceGrid } from '../faces/FaceGrid';
import { FaceTile } from '../faces/FaceTile';
import { gridTile } from '../faces/gridTile';
import { ImageUtils } from '../faces/ImageUtils';
import { WatchFrame } from '../faces/WatchFrame';
import { BottomDownloadProgress } from '../watch/BottomDownloadProgress';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';
import { FaceActionBar } from './FaceActionBar';
import { faceAction } from './faceAction';
import { ReplaceSheet } from './ReplaceSheet';

declare module '../../app/navigation/types' {
  interface Routes {
    dialDetailScreen: DialDetailParams;
  }
}

export function DialDetailScreenView({ navigation, screenProps }: ScreenInput<DialDetailParams>) {
  const [model, state] = useScreenModel(() => new DialDetailScreen(navigation, screenProps));
  const { activeId } = useStore(model.faces.store);
  const { dialDetailItem: face, file, transfer, question, replaceDialId, isDeleting } = state;
  const { strings } = screenProps.language;
  const { textTheme, colorTheme } = screenProps.theme.theme;
  const { pid } = model.faces.watch;
  const size = gridTile(pid);
  const isSending = transfer.phase === 'sending';
  const action = faceAction({
    isActive: isSameFace(activeId, face.id),
    isOnWatch: model.faces.has(face.id),
    file,
  });
  return (
    <Page isScrolled={false} foot={action && !isSending && <FaceActionBar action={action} model={model} />}>
      <FaceGrid
        faces={model.related}
        cellWidth={size.width}
        header={
          <View style={styles.header}>
            <WatchFrame pid={pid}>
              <Image source={pictureOf(face)} resizeMode="cover" style={styles.picture} />
            </WatchFrame>
            <View style={[styles.card, { backgroundColor: colorTheme.viewBackgroundColor }]}>
              <Text style={textTheme.textTitle15}>{face.dialName}</Text>
              <Text style={textTheme.textTitle3}>{`${face.size} KB`}</Text>
              {isMarketFace(face) && (
                <Text style={textTheme.textTitle3}>{`${face.downloads} ${strings('download_times')}`}</Text>
              )}
            </View>
            {model.related.length > 0 && (
              <Text accessibilityRole="header" style={textTheme.textTitle15}>
                {strings('dial_like')}
              </Text>
            )}
          </View>
        }
        renderFace={(one) => (
          <FaceTile key={one.id} face={one} pid={pid} {...size} onPress={() => model.openRelated(one)} />
        )}
      />
      <CommonLoadingView
        show={isBusy(transfer) || isDeleting}
        loadindText={strings('loading')}
        mustFinish={transfer.phase === 'starting' || isDeleting}
      />
      <BottomDownloadProgress isShow={isSending} progress={transfer.progress} />
      <CommonDialog
        show={question === 'download' || question === 'use'}
        content={strings(question === 'use' ? 'dialUseLoading' : 'dialDownLoading')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeQuestion}
        rightButFunc={question === 'use' ? model.use : model.download}
      />
      <ReplaceSheet
        visible={question === 'replace'}
        faces={model.replaceable}
        pid={pid}
        chosenId={replaceDialId}
        onChoose={model.chooseReplaced}
        onReplace={model.replace}
        onCancel={model.closeQuestion}
      />
    </Page>
  );
}

DialDetailScreenView.navigationOptions = (): ScreenOptions => ({});

function pictureOf({ icon }: DialItem) {
  return typeof icon === 'string' ? { uri: ImageUtils._dealWithImageUrl(icon) } : icon;
}

const styles = StyleSheet.create({
  header: { gap: 20 },
  // The app's own pictures bring a size of theirs.
  picture: { width: '100%', height: '100%' },
  card: { borderRadius: 20, padding: 20, gap: 8, alignItems: 'center' },
});
