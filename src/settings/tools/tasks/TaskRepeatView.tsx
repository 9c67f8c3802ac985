/*
 * Offers the repeat types in a translated option sheet and passes the caller's visibility flag and
 * callbacks straight on to it.
 */
import { useDynamicsContext } from '../../../app/context/dynamics';
import { OptionSheet } from '../../../app/widgets/OptionSheet';
import { type Repeat, repeatTypes } from './tasks';

interface TaskRepeatViewProps {
  visible: boolean;
  repeat: Repeat;
  onConfirm: (repeat: Repeat) => void;
  onCancel: () => void;
}

/** Lets the user select how a task repeats. */
export function TaskRepeatView({ repeat, ...sheet }: TaskRepeatViewProps) {
  const { strings } = useDynamicsContext().language;
  // Each value is also its translation key, which the `satisfies` clause of `repeatTypes`
  // guarantees.
  const options = repeatTypes.map((value) => ({ value, title: strings(value) }));
  return <OptionSheet {...sheet} title={strings('repeat')} options={options} value={repeat} />;
}
