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

/** The phone holds on to a pairing that the watch has removed, and only the user can make it forget. */
export function ForgetPairingDialog({ show, onClose }: ForgetPairingDialogProps) {
  const { strings } = useDynamicsContext().language;
  const openSettings = () => {
    onClose();
    // Only an iPhone knows the link.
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
