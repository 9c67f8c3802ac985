import type { ScreenModel } from '../../platform/ScreenModel';
import { runWithLoading } from './runWithLoading';

/** Saves the user's input and then closes the editor. If saving fails, the editor stays open with the input. */
export async function saveAndClose(
  screen: ScreenModel<{ loading: boolean }>,
  navigation: { pop: () => void },
  save: () => Promise<boolean>,
): Promise<void> {
  if (!screen.state.loading && (await runWithLoading(screen, save))) navigation.pop();
}
