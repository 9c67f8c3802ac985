import type { SimulatedPhone } from './openPhone';

/** Shows what can be set on the watch. */
export async function openDeviceTab({ page }: SimulatedPhone): Promise<void> {
  // The app explains each permission once, as soon as it needs it.
  const permissionDialog = page.getByText(/^QIV Watch needs .* permission/);
  await page.addLocatorHandler(permissionDialog, () => page.getByText('CONFIRM', { exact: true }).click());
  await page.getByRole('tab', { name: 'Device' }).click();
}
