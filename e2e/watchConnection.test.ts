/*
 * Pairs watches with a demo account, from the list and by QR code, and checks when the app
 * connects to them and when it lets them go. The tests act on both sides: they tap in the app, and
 * they use the simulation panel to move the watch, the radio and the cloud. The last test also
 * changes the accounts directly in the cloud object.
 */
import { DEMO_EMAIL } from '../sim/cloud/demo';
import { openDemoAccount } from './openDemoAccount';
import type { SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const searchWatches = () => phone.tap('Add device');

/**
 * The caller must have started the pairing already. Ends with a connected watch, so that the tests
 * can go on from there.
 */
async function confirmPairing(): Promise<void> {
  await phone.waitForText('Please confirm the pairing on the watch to continue');
  await phone.pressPanelButton('Watch', 'Confirm pairing');
  await phone.waitForText('Adding complete');
  await phone.tap('Try it out');
  if (!phone.isIphone) await phone.tap('Get access');
  await phone.waitForText('CONNECTED');
}

it('adds a watch from the list, and reconnects it after it was disconnected', async () => {
  phone = await openDemoAccount();
  await searchWatches();
  await phone.tap('QIV Watch Kesto_a2b1');
  await phone.waitForText('Please confirm the pairing on the watch to continue');
  await phone.pressPanelButton('Watch', 'Reject pairing');
  await phone.waitForText('The binding was declined on the watch');
  // The watch that was already in the account is connected again.
  await phone.waitForText('CONNECTED');

  await searchWatches();
  await phone.tap('QIV Watch Kesto_a2b1');
  await confirmPairing();

  await phone.selectPanelOption('Watch', 'Selected watch', 'QIV Watch Kesto_A2B1');
  await phone.selectPanelOption('Watch', 'In range', 'off');
  // Wait for the loss first. Otherwise the text of the old connection could pass for a new one
  // below.
  await phone.waitForText('DISCONNECTED');
  await phone.selectPanelOption('Watch', 'In range', 'on');
  await phone.waitForText('CONNECTED', 17_000);

  await phone.selectPanelOption('Phone settings', 'Bluetooth', 'off');
  await phone.waitForText('DISCONNECTED');
  await phone.selectPanelOption('Phone settings', 'Bluetooth', 'on');
  // Switching Bluetooth back on gets a limit of 4000, much less than the 17_000 for a watch that
  // returns into range.
  await phone.waitForText('CONNECTED', 4000);
  expect(phone.errors).toEqual([]);
});

it('adds a watch by its QR code', async () => {
  phone = await openDemoAccount();
  await searchWatches();
  await phone.tap('QR code');
  if (!phone.isIphone) await phone.tap('CONFIRM');
  // This browser has no camera, but the panel can simulate a scanned QR code.
  await phone.waitForText('Camera permission is disabled');
  await phone.selectPanelOption('Watch', 'Selected watch', 'Watch Kesto 2_B3C2');
  await phone.pressPanelButton('Watch', 'Show QR code');
  await confirmPairing();
  expect(phone.errors).toEqual([]);
});

it('connects the watch of the user offline, and disconnects it once it belongs to another account', async () => {
  phone = await openDemoAccount();
  const { accounts, watches } = phone.cloud.cloud;
  await phone.selectPanelOption('Cloud', 'State', 'cannot be reached');
  // The cloud is already out of reach when the page starts again, so the app has to connect with
  // what the phone has kept.
  await phone.page.reload();
  await phone.waitForText('CONNECTED');
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await phone.waitForText('DISCONNECTED');
  await phone.selectPanelOption('Watch', 'In range', 'on');
  await phone.waitForText('CONNECTED');
  // Text messages need a separate permission. An iPhone forwards messages without the app.
  if (!phone.isIphone) {
    // Poll here, because the list on the watch may still be empty right after the connection.
    await waitUntilPasses(() => expect(phone.getWatchList('Notifications from')).resolves.not.toEqual([]));
    await phone.selectPanelOption('Messages and calls', 'App', 'WhatsApp');
    await phone.pressPanelButton('Messages and calls', 'Receive message');
    expect(await phone.getWatchNotice()).toBeTruthy();
  }

  const ownerId = accounts.findByEmail(DEMO_EMAIL)?.id ?? 0;
  const newOwnerId = accounts.addAccount('heir@example.com', null).id;
  for (const watch of watches.getWatches(ownerId)) {
    // Remove the watch before adding it elsewhere, so that it never belongs to two accounts.
    watches.removeWatch(ownerId, watch.mac, Date.now());
    watches.addWatch(newOwnerId, watch, Date.now());
  }
  // The owner changed while the cloud was out of reach, so the app can learn of it only from now
  // on.
  await phone.selectPanelOption('Cloud', 'State', 'works');
  await phone.selectPanelOption('Watch', 'In range', 'off');
  await phone.selectPanelOption('Watch', 'In range', 'on');
  // The app may connect the watch once more, and then request the list of watches.
  await phone.page.waitForTimeout(15_000);
  // The state has had time to settle, so a short limit is enough.
  await phone.waitForText('DISCONNECTED', 1000);
});
