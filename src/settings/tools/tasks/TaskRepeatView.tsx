import { useDynamicsContext } from '../../../app/context/dynamics';
import { ChoiceSheet } from '../../../app/widgets/ChoiceSheet';
import { type Repeat, repeats } from './tasks';

interface TaskRepeatViewProps {
  visible: boolean;
  repeat: Repeat;
  onConfirm: (repeat: Repeat) => void;
  onCancel: () => void;
}

/** A sheet to choose how a task repeats. */
export function TaskRepeatView({ repeat, ...sheet }: TaskRepeatViewProps) {
  const { strings } = useDynamicsContext().language;
  const choices = repeats.map((value) => ({ value, title: strings(value) }));
  return <ChoiceSheet {...sheet} title={strings('repeat')} choices={choices} value={repeat} />;
}
