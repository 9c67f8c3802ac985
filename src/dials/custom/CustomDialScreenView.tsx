import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useStore } from 'zustand';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FootButton } from '../../app/widgets/FootButton';
import { Page } from '../../app/widgets/Page';
import { ImagePickerView } from '../../app/widgets/pictures/ImagePickerView';
import { isBusy } from '../../device/transfer/TransferState';
import { BottomDownloadProgress } from '../watch/BottomDownloadProgress';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';
import { FacePreview } from './FacePreview';
import { PictureTile } from './PictureTile';
import { SelectBar } from './SelectBar';
import { TimeChoices } from './TimeChoices';
import { usePictureAddress } from './usePictureAddress';

declare module '../../app/navigation/types' {
  interface Routes {
    CustomDial: CustomDialParams;
  }
}

export function CustomDialScreenView({ navigation, screenProps }: ScreenInput<CustomDialParams>) {
  const [model, state] = useScreenModel(() => new CustomDialScreen(navigation));
  useStore(model.faces.store);
  const [tab, setTab] = useState(0);
  const { picture, customDialItem: look, transfer, question, isSaving } = state;
  const address = usePictureAddress(picture?.uri);
  const { strings } = screenProps.language;
  const { pid } = model.faces.watch;
  return (
    <Page
      isScrolled={false}
      foot={
        <FootButton
          text={strings(model.isCurrent ? 'current_dial' : 'set_current_dial')}
          disabled={!picture}
          onPress={model.askToSend}
        />
      }
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        <FacePreview pid={pid} address={address} look={look} />
        <SelectBar
          titleList={[strings('dial_background'), strings('dial_style')]}
          index={tab}
          onSuccessBlock={setTab}
        />
        {tab === 0 ? (
          <View style={styles.picture}>
            <PictureTile
              pid={pid}
              hasPicture={picture !== undefined}
              address={address}
              onAdd={model.askForSource}
              onDelete={model.deletePicture}
            />
          </View>
        ) : (
          <TimeChoices pid={pid} look={look} model={model} />
        )}
      </ScrollView>
      <ImagePickerView
        visible={question === 'source'}
        onConfirmClick={model._onSelectType}
        onCancelClick={model.closeQuestion}
      />
      <CommonDialog
        show={question === 'send'}
        content={strings('dialDownLoading')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeQuestion}
        rightButFunc={model.send}
      />
      <CommonDialog
        show={question === 'save'}
        content={strings('save_customDial')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.leave}
        rightButFunc={model.saveDraft}
        onDismiss={model.closeQuestion}
      />
      <CommonLoadingView
        show={isBusy(transfer) || isSaving}
        loadindText={strings(isSaving ? 'save' : 'loading')}
        mustFinish={transfer.phase === 'starting'}
      />
      <BottomDownloadProgress isShow={transfer.phase === 'sending'} progress={transfer.progress} />
    </Page>
  );
}

const styles = StyleSheet.create({
  page: { gap: 24, paddingVertical: 20 },
  picture: { marginHorizontal: 24, alignSelf: 'flex-start' },
});
