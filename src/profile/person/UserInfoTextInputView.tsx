import { useDynamicsContext } from '../../app/context/dynamics';
import { TextInputDialog } from '../../app/widgets/TextInputDialog';
import { toastShort } from '../../app/widgets/toast';
import { userNameRegex } from '../../platform/texts';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

interface NameInputProps {
  visible: boolean;
  titleText: string;
  /** The name to start with. */
  detailText: string;
  onConfirmClick: (name: string) => void;
  onCancelClick: () => void;
}

/** Asks for one's name, and takes no letter that a name may not have. */
export function UserInfoTextInputView(props: NameInputProps) {
  const { strings } = useDynamicsContext().language;
  const accepts = (text: string) => {
    const isValid = text === '' || userNameRegex.test(text);
    if (!isValid) toastShort(strings('illegal_input_user'), { position: 'top' });
    return isValid;
  };
  return (
    <TextInputDialog
      {...props}
      top={WINDOW_HEIGHT / 4}
      placeholder={strings('not_set')}
      isAllowed={accepts}
      autoCorrect={false}
    />
  );
}
