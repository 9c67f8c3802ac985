import type { SimulatedPhone } from './openPhone';

/** Opens the tab with the settings of the watch. */
export async function openDeviceTab({ page }: SimulatedPhone): Promise<void> {
  // The app explains each permission once, when it first needs it.
  const permissionDialog = page.getByText(/^QIV Watch needs .* permission/);
  await page.addLocatorHandler(permissionDialog, () => page.getByText('CONFIRM', { exact: true }).click());
  await page.getByRole('tab', { name: 'Device' }).click();
}
