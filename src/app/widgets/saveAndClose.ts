import type { ScreenModel } from '../../platform/ScreenModel';
import { whileWaiting } from './whileWaiting';

/** Closes an editor once its work is saved. Until then it stays, with all that was entered. */
export async function saveAndClose(
  screen: ScreenModel<{ loading: boolean }>,
  navigation: { pop: () => void },
  save: () => Promise<boolean>,
): Promise<void> {
  if (!screen.state.loading && (await whileWaiting(screen, save))) navigation.pop();
}
