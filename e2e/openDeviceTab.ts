import type { OpenPhone } from './openPhone';

/** Shows what can be set on the watch. */
export async function openDeviceTab({ page }: OpenPhone): Promise<void> {
  // The app explains each permission once, as soon as it needs it.
  const explanation = page.getByText(/^QIV Watch needs .* permission/);
  await page.addLocatorHandler(explanation, () => page.getByText('CONFIRM', { exact: true }).click());
  await page.getByRole('tab', { name: 'Device' }).click();
}
