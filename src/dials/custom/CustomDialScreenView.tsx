/*
 * Renders the custom watch face editor and connects its controls to the CustomDialScreen model.
 * The model holds the image, the design, the transfer and the visible dialog, while the selected
 * tab and the recent colours are kept here because they only concern the display. Taps call
 * methods of the model, whose new state renders the preview, the dialogs and the progress again.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import { useStore } from '../../app/context/useStore';
import type { ScreenComponentProps } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { FooterButton } from '../../app/widgets/FooterButton';
import { Page } from '../../app/widgets/Page';
import { ImagePickerView } from '../../app/widgets/pictures/ImagePickerView';
import { isPreparingTransfer } from '../../device/transfer/TransferState';
import { BottomDownloadProgress } from '../watch/BottomDownloadProgress';
import { type CustomDialParams, CustomDialScreen } from './CustomDialScreen';
import { CustomFacePreview } from './CustomFacePreview';
import { NO_RECENT_COLORS } from './color/hsv';
import { ImageTile } from './ImageTile';
import { SelectBar } from './SelectBar';
import { TimeDesignOptions } from './TimeDesignOptions';
import { useImageUri } from './useImageUri';

/**
 * Merges this screen into the shared Routes interface, so that the route's parameters are
 * type-checked without the navigation code having to list it.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    CustomDial: CustomDialParams;
  }
}

/**
 * The two dialogs treat NO differently: for the installation it only closes the dialog, while for
 * the draft it leaves the screen and drops the changes. Dismissing the question about the draft
 * returns to the editor.
 */
export function CustomDialScreenView({ navigation, screenProps }: ScreenComponentProps<CustomDialParams>) {
  const [model, state] = useScreenModel(() => new CustomDialScreen(navigation));
  // The footer's text depends on the active watch face and the cloud's image, which belong to this
  // store and not to the model's state. Without the subscription, the text could stay outdated
  // after they change.
  useStore(model.watchFaces.store);
  // Tab 0 is the background and tab 1 the time design. Only the selected one is mounted, so state
  // inside a tab is lost on switching.
  const [selectedTab, setSelectedTab] = useState(0);
  // The colour picker itself is removed each time it closes.
  const [recentColors, setRecentColors] = useState(NO_RECENT_COLORS);
  const { image, customDialItem: design, transferState, visibleDialog, isSaving } = state;
  // The hook is called without an image too, because React needs the same hooks in each render.
  const imageUri = useImageUri(image?.uri);
  const { strings } = screenProps.language;
  const { pid } = model.watchFaces.watch;
  return (
    <Page
      isScrollable={false}
      footer={
        <FooterButton
          text={strings(model.isShownOnWatch ? 'current_dial' : 'set_current_dial')}
          disabled={!image}
          onPress={model.openInstallDialog}
        />
      }
    >
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        <CustomFacePreview pid={pid} imageUri={imageUri} design={design} />
        <SelectBar
          titleList={[strings('dial_background'), strings('dial_style')]}
          index={selectedTab}
          onSuccessBlock={setSelectedTab}
        />
        {selectedTab === 0 ? (
          <View style={styles.image}>
            <ImageTile
              pid={pid}
              hasImage={image !== undefined}
              imageUri={imageUri}
              onAdd={model.openImageSourceDialog}
              onDelete={model.deleteImage}
            />
          </View>
        ) : (
          <TimeDesignOptions
            pid={pid}
            design={design}
            model={model}
            recentColors={recentColors}
            setRecentColors={setRecentColors}
          />
        )}
      </ScrollView>
      <ImagePickerView
        visible={visibleDialog === 'source'}
        onConfirmClick={model._onSelectType}
        onCancelClick={model.closeDialog}
      />
      <CommonDialog
        show={visibleDialog === 'install'}
        content={strings('dialDownLoading')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeDialog}
        rightButFunc={model.install}
      />
      <CommonDialog
        show={visibleDialog === 'save'}
        content={strings('save_customDial')}
        leftTitle={strings('no')}
        rightTitle={strings('yes')}
        leftButFunc={model.closeScreen}
        rightButFunc={model.saveDraft}
        onDismiss={model.closeDialog}
      />
      <CommonLoadingView
        show={isPreparingTransfer(transferState) || isSaving}
        loadindText={strings(isSaving ? 'save' : 'loading')}
        mustFinish={transferState.phase === 'starting'}
      />
      <BottomDownloadProgress isShow={transferState.phase === 'sending'} progress={transferState.progress} />
    </Page>
  );
}

/**
 * The tile would be stretched to the width of its container without alignSelf.
 */
const styles = StyleSheet.create({
  page: { gap: 24, paddingVertical: 20 },
  image: { marginHorizontal: 24, alignSelf: 'flex-start' },
});
