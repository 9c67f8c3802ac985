import { fireEvent, render, screen } from '@testing-library/react';
import { WatchAppearanceType } from '../../device/enumerations';
import { initialHomeState } from '../homeState';
import { HomeClickType, HomeMainView, type HomeMainViewProps } from './HomeMainView';

/** The cards of an account without any record. */
function cardsOf(pid: string | number, changed: Partial<HomeMainViewProps> = {}) {
  const state = initialHomeState('');
  return (
    <HomeMainView
      pid={pid}
      awaited={new Set()}
      todayCurrentValue={state.todayCurrentValue}
      todayTargetValue={state.todayTargetValue}
      sportHistoryData={[]}
      trainingLoad={0}
      bloodOxyData={{}}
      stressData={{}}
      heartRateData={{}}
      heartRateIlluDetail={[]}
      sleepData={{}}
      sleepIlluDetail={[]}
      vitalityScoreData={{}}
      cycleData={state.cycleData}
      otaNewVersion="1.2"
      otaNewDescription="Better"
      updateAnimated={1}
      {...changed}
    />
  );
}

const everything = [
  [/LATEST VERSION V 1.2/, HomeClickType.OtaPuchClickType],
  [/CANCEL/, HomeClickType.OtaCloseClickType],
  [/TODAY/, HomeClickType.TodayTargetClickType],
  [/EXERCISE0 km0 min0 Kcal/, HomeClickType.SportClickType],
  [/_STRESS\/_/, HomeClickType.StressClickType],
  [/_%BLOOD OXYGEN\/_/, HomeClickType.OxygenClickType],
  [/HEART RATENo data_ BPM/, HomeClickType.HeartRateClickType],
  [/SLEEPNo data/, HomeClickType.SleepClickType],
  [/Cycles, No data/, HomeClickType.CycleClickType],
  [/Ridizo Rurad, No data/, HomeClickType.VitalityScoreClickType],
  [/TRAINING LOAD, No data/, HomeClickType.TrainLoadClickType],
] as const;

it.each([
  [Number(WatchAppearanceType.square2), everything],
  [WatchAppearanceType.square1, everything.slice(0, 8)],
])('has the cards of model %s, each of which tells its own tap', (pid, cards) => {
  const onHomeClick = jest.fn();
  render(cardsOf(pid, { onHomeClick }));
  const buttons = screen.getAllByRole('button');
  expect(buttons).toHaveLength(cards.length);
  for (const [index, [text, clickType]] of cards.entries()) {
    const button = buttons[index] as HTMLElement;
    expect(button.getAttribute('aria-label') ?? button.textContent).toMatch(text);
    fireEvent.click(button);
    expect(onHomeClick.mock.lastCall).toEqual([clickType]);
  }
});

it('shows the others beside a card that breaks, and that again with its next news', () => {
  jest.spyOn(console, 'error').mockImplementation();
  const night = (sleepIlluDetail: unknown) =>
    cardsOf(WatchAppearanceType.square1, {
      sleepData: { day: 0, fallSleepTime: '23:10', awakeTime: '06:50' },
      sleepIlluDetail: sleepIlluDetail as HomeMainViewProps['sleepIlluDetail'],
    });
  const { rerender } = render(night([undefined]));
  expect(screen.getByText('Operation failed. Please try again.')).toBeTruthy();
  expect(screen.getByText('HEART RATE')).toBeTruthy();
  rerender(night([]));
  expect(screen.getByText('06:50')).toBeTruthy();
  expect(screen.queryByText('Operation failed. Please try again.')).toBeNull();
});
