/*
 * Checks that withdrawing a question rejects its promise and closes its dialog. The bare import of
 * `./questions` is needed, because it registers the handler that opens the dialog.
 */
import { cancelConfirmDialogs, showConfirmDialog } from '../../platform/confirmDialog';
import { overlays } from './overlay/overlays';
import './questions';

it('takes a question back when the session ends, and neither accepts nor declines it', async () => {
  const answered = showConfirmDialog({ content: 'May I?', leftTitle: 'No', rightTitle: 'Yes' });
  expect(overlays.getState().entries).toHaveLength(1);
  cancelConfirmDialogs();
  await expect(answered).rejects.toThrow('withdrawn');
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(overlays.getState().entries).toEqual([]);
});
