/*
 * Draws the state of a ScanScreen model: the camera image, or a text if the camera can't be used,
 * with a back button and two permission dialogs on top. Scanned codes, camera errors and taps go
 * straight to the model's methods, and the resulting state decides what is mounted. The preview
 * additionally waits for the code reader to load before it starts the camera.
 */
import { CameraView } from 'expo-camera';
import { memo, useEffect, useState } from 'react';
import { Image, Pressable, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../app/context/dynamics';
import { useScreenModel } from '../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../app/navigation/types';
import { CommonDialog } from '../app/widgets/CommonDialog';
import { isBrowser } from '../app/widgets/isBrowser';
import { Text } from '../app/widgets/Text';
import { WatchSettings } from '../device/enumerations';
import { StringsWithParams } from '../i18n/lookup';
import { loadBarcodeDetector } from './codeReader';
import { type ScanParams, ScanScreen } from './ScanScreen';

/** Scans the QR code of a watch with the phone's camera. */
export function ScanScreenView({ navigation }: ScreenComponentProps<ScanParams>) {
  // The model's handlers are arrow function properties, so they keep the same identity for the
  // model's lifetime. The memoized preview relies on that: an inline function passed to it would
  // make it render again with every state change.
  const [model, state] = useScreenModel(() => new ScanScreen(navigation));
  const { theme, language } = useDynamicsContext();
  const { textTheme, imageTheme } = theme.theme;
  const { top } = useSafeAreaInsets();
  // Both dialogs share these buttons. Closing clears both flags at once, and openSettings picks
  // the behaviour for the platform: on iOS it leaves the dialog open, on Android it closes it
  // first.
  const dialogButtons = {
    leftTitle: language.strings('know_desc'),
    leftButFunc: model.closeDialogs,
    rightTitle: language.strings('go_set_desc'),
    rightButFunc: model.openSettings,
  };
  // The camera needs all three conditions. The prompt flag starts as true, so a focused screen
  // stays black until the permission request is answered. A mount error removes the preview, and a
  // return to the app with the permission granted mounts it again.
  return (
    <View style={styles.screen}>
      <StatusBar translucent backgroundColor="transparent" barStyle="light-content" />
      {state.isFocus && !state.isPermissionPromptOpen && !state.isCameraUnavailable && (
        <CameraPreview
          onCodeScanned={model._onPushBackQrCode}
          onCameraUnavailable={model.onCameraUnavailable}
        />
      )}
      {state.isCameraUnavailable && (
        <Text style={[textTheme.buttonStartSportTargetTitle, styles.permissionText]}>
          {language.strings('camera_permission_tip')}
        </Text>
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={language.strings('last')}
        onPress={model.closeScreen}
        style={[styles.backButton, { top }]}
      >
        <Image source={imageTheme.navBackIcon1} style={styles.backIcon} />
      </Pressable>
      <CommonDialog
        show={state.showCameraPermissionTip}
        title={language.strings('camera_permission_tip')}
        content={StringsWithParams('camera_permission_desc', { s: WatchSettings.app_name })}
        {...dialogButtons}
      />
      <CommonDialog
        show={state.showPermissionSetting}
        content={language.strings('allow_camera_permission')}
        {...dialogButtons}
      />
    </View>
  );
}

// Without a header, the screen has to provide its own back button, moved down by the top inset to
// clear the status bar.
ScanScreenView.navigationOptions = (): ScreenOptions => ({ header: false });

/**
 * Both callbacks must stay the same between renders, or the memoization has no effect.
 */
interface CameraPreviewProps {
  onCodeScanned: (text: string) => void;
  onCameraUnavailable: () => void;
}

/**
 * Kept outside the component so that the camera gets the same object on every render, not a
 * changed prop.
 */
const BARCODE_SCANNER_SETTINGS = { barcodeTypes: ['qr' as const] };

/**
 * Shows the camera image. Memoized because a restart of the camera takes time: other changes on the screen must not
 * cause one.
 */
const CameraPreview = memo(function CameraPreview({
  onCodeScanned,
  onCameraUnavailable,
}: CameraPreviewProps) {
  const [isCodeReaderReady, setCodeReaderReady] = useState(false);
  // The empty dependency list loads the reader once per mount, so a preview that is mounted again
  // goes through this wait again.
  useEffect(() => {
    void loadBarcodeDetector().then(() => setCodeReaderReady(true));
  }, []);
  // Holding the camera back until then means that it doesn't deliver images before the reader can
  // decode them.
  if (!isCodeReaderReady) return null;
  return (
    <CameraView
      style={StyleSheet.absoluteFill}
      facing="back"
      flash="off"
      // On an iPhone, "on" focuses only once, and "off" focuses again whenever the distance changes.
      autofocus={isBrowser ? 'on' : 'off'}
      mute
      barcodeScannerSettings={BARCODE_SCANNER_SETTINGS}
      onBarcodeScanned={({ data }) => onCodeScanned(data)}
      onMountError={onCameraUnavailable}
    />
  );
});

/**
 * The back button is positioned absolutely, so it doesn't shift the centred permission text.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: '#000000', alignItems: 'center', justifyContent: 'center' },
  permissionText: { textAlign: 'center', marginHorizontal: 40 },
  backButton: { position: 'absolute', left: 0 },
  backIcon: { width: 50, height: 50 },
});
