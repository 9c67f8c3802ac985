/*
 * Builds two linked choices, the operation and its type of failure. Their values live in the
 * closure, and a change to either one sets the failure anew.
 */
import type { PanelControl } from '../../panel/panel';
import { FAILURE_CODES_BY_MODE, type FailureMode } from '../failures';
import type { PanelActions } from '../panelActions';
import { createChoice } from './controls';

/** Creates the controls that make one operation of the phone or the watch fail. */
export function createFailureControls(
  operationNames: readonly string[],
  actions: PanelActions,
): PanelControl[] {
  const noOperation = 'none';
  let failingOperation = noOperation;
  let failureMode: FailureMode = 'error';
  // The old failure is cleared first; otherwise the previously chosen operation would go on
  // failing beside the new one. A type picked while 'none' is selected is remembered and takes
  // effect once an operation is chosen.
  const applyFailure = () => {
    actions.clearOperationFailures();
    if (failingOperation !== noOperation) actions.setOperationFailure(failingOperation, failureMode);
  };
  return [
    createChoice(
      'Command that fails',
      [noOperation, ...operationNames],
      () => failingOperation,
      (operation) => {
        failingOperation = operation;
        applyFailure();
      },
    ),
    createChoice(
      'Type of failure',
      Object.keys(FAILURE_CODES_BY_MODE) as FailureMode[],
      () => failureMode,
      (option) => {
        failureMode = option;
        applyFailure();
      },
    ),
  ];
}
