/*
 * Offers two choices, an operation and a way to fail, which share state in the closure. Changing
 * either one applies both again.
 */
import type { PanelControl } from '../../panel/panel';
import { FAILING, type Failing } from '../failures';
import type { Happenings } from '../happenings';
import { choice } from './controls';

/** Lets one operation of the phone or the watch fail, in a way of choice. */
export function failingOperation(operations: readonly string[], happenings: Happenings): PanelControl[] {
  const none = 'nothing';
  let failing = none;
  let way: Failing = 'with an error';
  // Clears first, so that at most one operation chosen here fails. With 'nothing' it stops after
  // clearing.
  const apply = () => {
    happenings.endFailures();
    if (failing !== none) happenings.fail(failing, way);
  };
  return [
    choice(
      'Fails to do',
      [none, ...operations],
      () => failing,
      (operation) => {
        failing = operation;
        apply();
      },
    ),
    choice(
      'It fails',
      Object.keys(FAILING) as Failing[],
      () => way,
      (option) => {
        way = option;
        apply();
      },
    ),
  ];
}
