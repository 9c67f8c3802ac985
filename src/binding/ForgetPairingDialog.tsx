import { Linking } from 'react-native';
import { useDynamicsContext } from '../app/context/dynamics';
import { CommonDialog } from '../app/widgets/CommonDialog';
import { isBrowser } from '../app/widgets/isBrowser';
import { Router } from '../platform/native/Router';
import { phone } from '../platform/phone';

interface ForgetPairingDialogProps {
  show: boolean;
  onClose: () => void;
}

/**
 * Asks the user to remove the watch in the phone's Bluetooth settings. The watch has deleted the pairing, and the app
 * can't delete the phone's part of it.
 */
export function ForgetPairingDialog({ show, onClose }: ForgetPairingDialogProps) {
  const { strings } = useDynamicsContext().language;
  const openSettings = () => {
    onClose();
    // The URL "App-prefs:" opens the settings only on iPhones.
    if (phone.os === 'android' || isBrowser) Router.pushOpenBluetoothSetting();
    else Linking.openURL('App-prefs:Bluetooth').catch(() => {});
  };
  return (
    <CommonDialog
      show={show}
      content={strings('Peer_removed_pairing_information')}
      leftTitle={strings('know_desc')}
      leftButFunc={onClose}
      rightTitle={strings('go_set_desc')}
      rightButFunc={openSettings}
    />
  );
}
