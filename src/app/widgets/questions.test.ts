import { askUser, withdrawQuestions } from '../../platform/askUser';
import { overlays } from './overlay/overlays';
import './questions';

it('takes a question back when the session ends, and neither accepts nor declines it', async () => {
  const answered = askUser({ content: 'May I?', leftTitle: 'No', rightTitle: 'Yes' });
  expect(overlays.getState().entries).toHaveLength(1);
  withdrawQuestions();
  await expect(answered).rejects.toThrow('withdrawn');
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(overlays.getState().entries).toEqual([]);
});
