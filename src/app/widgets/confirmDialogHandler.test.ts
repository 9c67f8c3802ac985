import { cancelConfirmDialogs, showConfirmDialog } from '../../platform/confirmDialog';
import { overlays } from './overlay/overlays';
import './confirmDialogHandler';

it('closes the dialog when the session ends, and neither accepts nor declines', async () => {
  const resultPromise = showConfirmDialog({ content: 'May I?', leftTitle: 'No', rightTitle: 'Yes' });
  expect(overlays.getState().entries).toHaveLength(1);
  cancelConfirmDialogs();
  await expect(resultPromise).rejects.toThrow('cancelled');
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(overlays.getState().entries).toEqual([]);
});
