import type { PanelControl } from '../../panel/panel';
import { FAILURE_MODES, type FailureMode } from '../failures';
import type { PanelActions } from '../panelActions';
import { createChoice } from './controls';

/** Creates the controls that make one operation of the phone or the watch fail. */
export function createFailureControls(operations: readonly string[], actions: PanelActions): PanelControl[] {
  const noOperation = 'nothing';
  let failingOperation = noOperation;
  let failureMode: FailureMode = 'with an error';
  const applyFailure = () => {
    actions.clearFailures();
    if (failingOperation !== noOperation) actions.setFailure(failingOperation, failureMode);
  };
  return [
    createChoice(
      'Fails to do',
      [noOperation, ...operations],
      () => failingOperation,
      (operation) => {
        failingOperation = operation;
        applyFailure();
      },
    ),
    createChoice(
      'It fails',
      Object.keys(FAILURE_MODES) as FailureMode[],
      () => failureMode,
      (option) => {
        failureMode = option;
        applyFailure();
      },
    ),
  ];
}
