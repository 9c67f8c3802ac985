import { useDynamicsContext } from '../../app/context/dynamics';
import { OptionSheet } from '../../app/widgets/OptionSheet';
import { Gender } from '../person/personalProfile';

interface GenderDialogProps {
  visible: boolean;
  gender: Gender;
  onConfirm: (gender: Gender) => void;
  onCancel: () => void;
}

/**
 * Sheet for selecting a gender. If none is set yet, no option is selected at first, and the user can confirm without
 * selecting one.
 */
export function GenderDialog({ gender, ...sheetProps }: GenderDialogProps) {
  const { strings } = useDynamicsContext().language;
  const options = [
    { value: Gender.male, title: strings('firstTime_page_male') },
    { value: Gender.female, title: strings('firstTime_page_female') },
  ];
  return <OptionSheet {...sheetProps} title={strings('select_gender')} options={options} value={gender} />;
}
