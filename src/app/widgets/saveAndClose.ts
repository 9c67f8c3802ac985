import type { ScreenModel } from '../../platform/ScreenModel';
import { runWithLoading } from './runWithLoading';

/** Closes an editor once its work is saved. Until then it stays, with all that was entered. */
export async function saveAndClose(
  screen: ScreenModel<{ loading: boolean }>,
  navigation: { pop: () => void },
  save: () => Promise<boolean>,
): Promise<void> {
  if (!screen.state.loading && (await runWithLoading(screen, save))) navigation.pop();
}
