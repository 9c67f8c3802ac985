import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';

let phone: SimulatedPhone;

beforeEach(async () => {
  phone = await openDemoAccount();
  // Wait until the watch's records have been uploaded. An open screen would load its data again after that.
  await phone.page.getByRole('progressbar').waitFor({ state: 'detached' });
});
afterEach(() => phone.close());

const waitForChart = (name: string) => phone.page.getByRole('img', { name, exact: true }).waitFor();
const openHeartRate = () => phone.tap('HEART RATE');

async function openTab(name: string): Promise<void> {
  // The app ignores the second of two taps within 800 ms.
  await phone.page.waitForTimeout(900);
  await phone.page.getByRole('tab', { name }).click();
}

/**
 * Opens a period, and waits until its chart shows the average from the cloud. Returns the requested date. Responses for
 * other periods are ignored, because the previous one may still be loading.
 */
async function requestPeriod(
  period: 'days' | 'weeks' | 'months' | 'years',
  openPeriod: () => Promise<void>,
): Promise<string | null> {
  const responsePromise = phone.page.waitForResponse((response) =>
    response.url().includes(`/function/83/log/${period}`),
  );
  await openPeriod();
  const { data } = await (await responsePromise).json();
  await waitForChart(`HEART RATE: ${data.total.totalAvg} BPM`);
  return new URL((await responsePromise).url()).searchParams.get('date');
}

it('shows the days, weeks, months and years of a card', async () => {
  const today = (await requestPeriod('days', openHeartRate)) ?? '';
  const [year, month] = today.split('-').map(Number) as [number, number];
  expect(await requestPeriod('years', () => openTab('Year'))).toBe(today);
  expect(await requestPeriod('weeks', () => openTab('Week'))).toBe(today);
  expect(await requestPeriod('months', () => openTab('Month'))).toBe(today);

  const previousMonth = new Date(year, month - 2);
  const monthName = previousMonth.toLocaleDateString('en', { month: 'short', year: 'numeric' });
  const firstDay = `${previousMonth.toLocaleDateString('sv').slice(0, 7)}-01`;
  expect(await requestPeriod('months', () => phone.tap(monthName))).toBe(firstDay);
  await openTab('Day');
  await phone.waitForText(/^[A-Z][a-z]{2} \d\d \d{4}$/);

  // Select another day in the calendar of this month.
  await phone.page
    .getByRole('button', { name: /^[A-Z][a-z]{2} \d\d \d{4}$/ })
    .first()
    .click();
  await phone.waitForText(/^[A-Z][a-z]{2},\d{4}$/);
  expect(await requestPeriod('days', () => phone.tap(/^[A-Z][a-z]{2} 1$/))).toBe(`${today.slice(0, 8)}01`);
  expect(phone.errors).toEqual([]);

  // If a week can't be loaded, the screen must not show the previous values instead.
  await phone.selectPanelOption('Cloud', 'State', 'sends error pages');
  await openTab('Week');
  await phone.waitForText('Network error');
  await waitForChart('HEART RATE: _ BPM');
  await phone.selectPanelOption('Cloud', 'State', 'works');
  expect(await requestPeriod('months', () => openTab('Month'))).toBe(today);
});

it('shows the same values as the cards', async () => {
  // Disconnect the watch, because it may have newer data than the cloud.
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await phone.page.reload();
  await phone.page.getByText(/^Steps [1-9]/).waitFor();
  const caloriesText = await phone.page.getByText('Calories', { exact: true }).locator('..').innerText();
  const [calories] = caloriesText.split('\n');
  await phone.tap(/^TODAY/);
  await waitForChart(`CALORIE: ${calories} Kcal`);
  await phone.tap('BACK');
  const [, asleepTime, awakeTime] =
    /(\d\d:\d\d)\s+(\d\d:\d\d)/.exec(await phone.page.getByRole('button', { name: /^SLEEP/ }).innerText()) ??
    [];
  await phone.page.getByRole('button', { name: /^SLEEP/ }).click();
  await phone.waitForText(`${asleepTime} Asleep`);
  await phone.waitForText(`${awakeTime} Awake`);
  expect(phone.errors).toEqual([]);
});

it('shows the final values as soon as a card is tapped, even if the cloud responds slowly', async () => {
  const { page } = phone;
  await phone.selectPanelOption('Watch', 'In range', 'off');
  const valuesByCard = new Map([
    [/^TODAY/, page.getByRole('img', { name: /^CALORIE: [1-9]/ })],
    [/^EXERCISE/, page.getByText(/^[A-Z][a-z]{2}, \d{4}$/).first()],
    [/^SLEEP/, page.getByText(/^(?!00:00)\d\d:\d\d Awake$/)],
  ]);
  const readDetails = async (card: RegExp) => {
    await page.getByRole('button', { name: card }).click();
    await valuesByCard.get(card)?.waitFor();
    // Wait until the details have faded in above the cards.
    await page
      .getByText(/^STRESS\//)
      .first()
      .waitFor({ state: 'hidden' });
    return page.locator('body').innerText();
  };
  for (const card of valuesByCard.keys()) {
    await phone.selectPanelOption('Cloud', 'Response delay (s)', '3');
    await page.reload();
    const firstText = await readDetails(card);
    expect(await page.getByText('There is no data for the selected time').count()).toBe(0);
    await phone.selectPanelOption('Cloud', 'Response delay (s)', '0');
    await page.keyboard.press('Escape');
    await page.waitForTimeout(1000);
    expect(await readDetails(card)).toBe(firstText);
  }
  expect(phone.errors).toEqual([]);
});
