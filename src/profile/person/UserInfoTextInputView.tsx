/*
 * Wraps the shared text dialog with the check for a user name. Visibility, title, current name and
 * both callbacks pass straight through from the caller, which decides when the dialog closes.
 */
import { useDynamicsContext } from '../../app/context/dynamics';
import { TextInputDialog } from '../../app/widgets/TextInputDialog';
import { toastShort } from '../../app/widgets/toast';
import { userNameInputRegex } from '../../platform/texts';
import { WINDOW_HEIGHT } from '../../platform/windowSize';

interface NameInputProps {
  visible: boolean;
  titleText: string;
  /** The current name. */
  detailText: string;
  onConfirmClick: (name: string) => void;
  onCancelClick: () => void;
}

/** Dialog for the user's name. It ignores characters that can't become part of a name. */
export function UserInfoTextInputView(props: NameInputProps) {
  const { strings } = useDynamicsContext().language;
  const validateName = (text: string) => {
    // Empty text is accepted before the pattern is tried, so that the user can clear the field and
    // start again, whatever the pattern says about an empty string.
    const isValid = text === '' || userNameInputRegex.test(text);
    if (!isValid) toastShort(strings('illegal_input_user'), { position: 'top' });
    return isValid;
  };
  return (
    <TextInputDialog
      {...props}
      top={WINDOW_HEIGHT / 4}
      placeholder={strings('not_set')}
      isTextAllowed={validateName}
      autoCorrect={false}
    />
  );
}
