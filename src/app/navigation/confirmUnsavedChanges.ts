import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import type { HeaderParams } from './types';

interface EditorNavigation {
  setParams(params: HeaderParams): void;
  pop(): void;
}

/**
 * From now on a user who leaves the screen with changes, by its header, the back key or a swipe, is asked whether to
 * discard them. A screen that closes itself, such as after saving, asks nothing.
 */
export function confirmUnsavedChanges(
  navigation: EditorNavigation,
  hasChanges: () => boolean,
  closeScreen = () => navigation.pop(),
): void {
  const confirmDialog = {
    content: Strings('task_reminder_tips'),
    leftTitle: Strings('no'),
    rightTitle: Strings('yes'),
  };
  let isDialogOpen = false;
  const confirmAndClose = async () => {
    if (isDialogOpen) return;
    isDialogOpen = true;
    try {
      if (!hasChanges() || (await showConfirmDialog(confirmDialog))) closeScreen();
    } catch {
      // The question is withdrawn when the session ends, and the screen with it.
    } finally {
      isDialogOpen = false;
    }
  };
  navigation.setParams({ back: () => void confirmAndClose() });
}
