import { Strings } from '../../i18n/lookup';
import { showConfirmDialog } from '../../platform/confirmDialog';
import type { HeaderParams } from './types';

interface EditorNavigation {
  setParams(params: HeaderParams): void;
  pop(): void;
}

/**
 * Asks the user whether to discard changes when they leave the screen by its header, the back key or a swipe. A screen
 * that closes itself, e.g. after saving, doesn't ask.
 */
export function confirmUnsavedChanges(
  navigation: EditorNavigation,
  hasChanges: () => boolean,
  closeScreen = () => navigation.pop(),
): void {
  const dialogTexts = {
    content: Strings('task_reminder_tips'),
    leftTitle: Strings('no'),
    rightTitle: Strings('yes'),
  };
  let isDialogOpen = false;
  const confirmAndClose = async () => {
    if (isDialogOpen) return;
    isDialogOpen = true;
    try {
      if (!hasChanges() || (await showConfirmDialog(dialogTexts))) closeScreen();
    } catch {
      // Nothing to do: the session has ended, which has cancelled the dialog and closes the screen.
    } finally {
      isDialogOpen = false;
    }
  };
  navigation.setParams({ back: () => void confirmAndClose() });
}
