/*
 * Checks how the app gains, keeps and gives up its link to a watch: by the list, by a code,
 * without internet, and after the watch has moved to another account. The panel plays the part of
 * the watch, the phone settings and the cloud, while the app is driven by taps. Each step waits
 * for a text on the screen before the next one changes anything.
 */
import { DEMO_EMAIL } from '../sim/cloud/demo';
import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const lookAround = () => phone.tap('Add device');

/**
 * Follows the pairing from the request to the connection. The access step exists only on Android.
 */
async function confirmOnWatch(): Promise<void> {
  await phone.see('Please confirm the pairing on the watch to continue');
  await phone.press('Watch', 'Confirm');
  await phone.see('Adding complete');
  await phone.tap('Try it out');
  if (!phone.isIphone) await phone.tap('Get access');
  await phone.see('CONNECTED');
}

it('adds a watch from the list, and never loses it for long', async () => {
  phone = await openDemoAccount();
  await lookAround();
  await phone.tap('QIV Watch Kesto_a2b1');
  await phone.see('Please confirm the pairing on the watch to continue');
  await phone.press('Watch', 'Refuse');
  await phone.see('The binding was declined on the watch');
  // The watch that the account has already is back.
  await phone.see('CONNECTED');

  // The refusal must leave no trace that would prevent a second attempt with the same watch.
  await lookAround();
  await phone.tap('QIV Watch Kesto_a2b1');
  await confirmOnWatch();

  await phone.choose('Watch', 'Name', 'QIV Watch Kesto_A2B1');
  await phone.choose('Watch', 'In reach', 'off');
  // See the break before the watch returns, because "CONNECTED" below must stand for a new
  // connection.
  await phone.see('DISCONNECTED');
  await phone.choose('Watch', 'In reach', 'on');
  await phone.see('CONNECTED', 17_000);

  await phone.choose('Phone settings', 'Bluetooth', 'off');
  await phone.see('DISCONNECTED');
  await phone.choose('Phone settings', 'Bluetooth', 'on');
  await phone.see('CONNECTED', 4000);
  expect(phone.errors).toEqual([]);
});

it('adds a watch by its code', async () => {
  phone = await openDemoAccount();
  await lookAround();
  await phone.tap('QR code');
  if (!phone.isIphone) await phone.tap('CONFIRM');
  // This browser has no camera; the panel holds the watch in front of the phone all the same.
  await phone.see('Camera permission is disabled');
  await phone.choose('Watch', 'Name', 'Watch Kesto 2_B3C2');
  await phone.press('Watch', 'Show its code');
  await confirmOnWatch();
  expect(phone.errors).toEqual([]);
});

it('needs no internet for the own watch, and lets go of one that went to another account meanwhile', async () => {
  phone = await openDemoAccount();
  const { accounts, watches } = phone.cloud.cloud;
  await phone.choose('Cloud', 'State', 'cannot be reached');
  // Starts the app anew without a cloud, so the phone itself has to know the watch.
  await phone.page.reload();
  await phone.see('CONNECTED');
  await phone.choose('Watch', 'In reach', 'off');
  await phone.see('DISCONNECTED');
  await phone.choose('Watch', 'In reach', 'on');
  await phone.see('CONNECTED');
  // Text messages need a permission of their own. An iPhone hands messages on without the app.
  if (!phone.isIphone) {
    // The list can reach the watch a little later than the connection, so ask repeatedly.
    await eventually(() => expect(phone.onWatch('Notices from')).resolves.not.toEqual([]));
    await phone.choose('Messages and calls', 'App', 'WhatsApp');
    await phone.press('Messages and calls', 'A message arrives');
    expect(await phone.noticeOnWatch()).toBeTruthy();
  }

  const owner = accounts.withEmail(DEMO_EMAIL)?.id ?? 0;
  const heir = accounts.add('heir@example.com', null).id;
  for (const watch of watches.of(owner)) {
    // Unbind first, so the watch is never bound to both accounts.
    watches.unbind(owner, watch.mac, Date.now());
    watches.bind(heir, watch, Date.now());
  }
  await phone.choose('Cloud', 'State', 'works');
  // Nothing breaks the connection from outside this time, so the app has to drop the watch by
  // itself.
  await phone.see('DISCONNECTED');
  await phone.page.waitForTimeout(5000);
  // Look again after five seconds, in case the app has connected the watch once more.
  await phone.see('DISCONNECTED');
});
