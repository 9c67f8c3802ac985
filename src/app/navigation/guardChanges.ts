import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import type { HeaderParams } from './types';

interface GuardedNavigation {
  setParams(params: HeaderParams): void;
  pop(): void;
}

/**
 * From now on a user who leaves the screen with changes, by its header, the back key or a swipe, is asked whether to
 * discard them. A screen that closes itself, such as after saving, asks nothing.
 */
export function guardChanges(
  navigation: GuardedNavigation,
  hasChanges: () => boolean,
  leave = () => navigation.pop(),
): void {
  const question = {
    content: Strings('task_reminder_tips'),
    leftTitle: Strings('no'),
    rightTitle: Strings('yes'),
  };
  let isAsking = false;
  const back = async () => {
    if (isAsking) return;
    isAsking = true;
    try {
      if (!hasChanges() || (await showConfirmDialog(question))) leave();
    } catch {
      // The question is withdrawn when the session ends, and the screen with it.
    } finally {
      isAsking = false;
    }
  };
  navigation.setParams({ back: () => void back() });
}
