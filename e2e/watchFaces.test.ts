/*
 * Installs, sorts, deletes and creates watch faces in the face store, for a round and an upright
 * watch. Each test opens a phone with one of the watches, and the helpers then work on that shared
 * phone. Most checks read the accessible names of the face buttons, where a suffix marks the
 * current face. For custom faces, the tests also read the picture that the simulated watch draws.
 */
import { join } from 'node:path';
import { openDemoAccount } from './openDemoAccount';
import type { PhoneOptions, SimulatedPhone } from './openPhone';
import { waitUntilPasses } from './waitUntilPasses';

let phone: SimulatedPhone;

afterEach(() => phone.close());

const photoPath = join(__dirname, '..', 'res', 'readme', 'qiv-watch.png');
/**
 * The match is exact, so a plain name doesn't find the face while it is the current one and its
 * label has the suffix.
 */
const findFace = (name: string) => phone.page.getByRole('button', { name, exact: true }).last();
const waitForCurrentFace = (name: string) => findFace(`${name}, Current watch face`).waitFor();

async function openFaceStore(): Promise<void> {
  await phone.page.getByRole('tab', { name: 'Device' }).click();
  await phone.tap('Dial gallery: More');
  await phone.waitForText('Classic');
}

/**
 * Only names that begin with "Watch" are switched to: "Watch Kesto 2_e5f4" is, "QIV Watch
 * Kesto_d4e3" isn't. The latter must therefore be the watch that the demo account uses from the
 * start.
 */
async function openPhoneWithWatch(watchName: string, options?: PhoneOptions): Promise<void> {
  phone = await openDemoAccount(options);
  // Confirm the explanation of the SMS permission, which appears at some point during the test.
  await phone.page.addLocatorHandler(phone.page.getByText('needs SMS permission'), () =>
    phone.tap('CONFIRM'),
  );
  await phone.page.getByRole('tab', { name: 'Device' }).click();
  if (watchName.startsWith('Watch')) {
    await phone.tap('Switch');
    await phone.page.getByRole('radio', { name: watchName }).click();
    await phone.page.getByRole('button', { name: /RECONNECT/ }).click();
  }
}

/** Searches for a watch face by its name, and installs it on the watch. */
async function installFace(name: string): Promise<void> {
  await phone.tap('Search watch faces');
  await phone.page.getByRole('textbox').fill(name);
  await phone.page.keyboard.press('Enter');
  await phone.tap(name);
  await phone.tap('Download and apply');
  await phone.tap('YES');
  await phone.waitForText('Sending file… Please wait.');
  await phone.waitForText('Apply successful');
  await phone.waitForText('Current watch face');
  // The callers go on from the store, which is two steps back from here.
  await phone.tap('BACK');
  await phone.tap('BACK');
}

/** Returns the display of the watch as SVG. */
const getWatchDisplay = () =>
  phone.page.evaluate(() => {
    // This function runs in the browser, so it can't use variables of the test. Without a panel or
    // a watch the result is an empty string.
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
    const watch = controls.find((control) => control.kind === 'watch');
    // The search above doesn't narrow the type of the control, so its kind is checked again.
    return watch?.kind === 'watch' ? watch.look().face : '';
  });

async function createCustomFace(): Promise<void> {
  await phone.tap('More: Custom');
  await phone.tap('Background');
  // Start to wait before the tap, or the event could fire with nobody listening. The promise is
  // awaited only after the tap.
  const fileChooserPromise = phone.page.waitForEvent('filechooser');
  await phone.tap('Album');
  await (await fileChooserPromise).setFiles(photoPath);
  await phone.page.getByTestId('crop').waitFor();
  await phone.tap('OK');
  await phone.page.getByRole('tab', { name: 'style' }).click();
  for (const option of ['#FB471F', 'style 3', 'Position 3'])
    await phone.page.getByRole('radio', { name: option }).click();
  await phone.tap('Set to current watch face');
  await phone.tap('YES');
  await phone.waitForText('Apply successful');
  // The s flag lets the dot match line breaks too. The photo must come before the selected colour
  // in the SVG.
  expect(await getWatchDisplay()).toMatch(/<image .*#FB471F/s);
}

/**
 * Changes the colour of the custom face, and leaves the screen. The watch only gets the change when the user returns
 * and sends it.
 */
async function saveAndSendDraft(): Promise<void> {
  await phone.tap('More: Custom');
  await phone.waitForText('Current watch face');
  await phone.page.getByRole('tab', { name: 'style' }).click();
  await phone.page.getByRole('radio', { name: '#182E5D' }).click();
  await phone.tap('BACK');
  await phone.tap('YES');
  // The watch must still show the old colour here, which proves that saving alone sends nothing.
  expect(await getWatchDisplay()).toContain('#FB471F');
  await phone.tap('More: Custom');
  await phone.tap('Set to current watch face');
  await phone.tap('YES');
  await phone.waitForText('Apply successful');
  expect(await getWatchDisplay()).toContain('#182E5D');
}

/**
 * Drags the handle with this name vertically. A positive distance moves it down the screen.
 */
type Drag = (name: string, distance: number) => Promise<void>;

async function getCenter(name: string): Promise<{ x: number; y: number }> {
  const box = await phone.page.getByRole('slider', { name }).boundingBox();
  // Playwright returns null for an element that isn't visible.
  if (!box) throw new Error(`There is no "${name}".`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

const dragByMouse: Drag = async (name, distance) => {
  const { mouse } = phone.page;
  const { x, y } = await getCenter(name);
  await mouse.move(x, y);
  await mouse.down();
  // The steps make the browser report ten moves on the way instead of a single jump.
  await mouse.move(x, y + distance, { steps: 10 });
  await mouse.up();
};

/**
 * Playwright's mouse creates no touch events, so they are sent through the DevTools protocol,
 * which only Chromium offers.
 */
const dragByTouch: Drag = async (name, distance) => {
  const devTools = await phone.page.context().newCDPSession(phone.page);
  const { x, y } = await getCenter(name);
  // Without an offset, the list of touch points is empty, as the end of a touch requires.
  const sendTouch = (type: 'touchStart' | 'touchMove' | 'touchEnd', offsetY?: number) =>
    devTools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: offsetY === undefined ? [] : [{ x, y: y + offsetY }],
    });
  await sendTouch('touchStart', 0);
  // A finger can't move as fast as a script.
  await phone.page.waitForTimeout(50);
  // A distance of 150 gives the offsets 15, 30 and so on up to 150.
  for (let step = 1; step <= 10; step++) await sendTouch('touchMove', (distance * step) / 10);
  await sendTouch('touchEnd');
};

/** Returns the names of the watch faces on the screen in their order. The current one ends in "*". */
const getShownFaces = async () => {
  const tiles = phone.page.getByRole('button', { name: /^(Hours|Pilot|Digits|Rings|Custom)/ });
  const names = await tiles.evaluateAll((elements) =>
    elements.map((tile) => tile.getAttribute('aria-label')),
  );
  // "Pilot Lake, Current watch face" becomes "Pilot Lake *", so one list can check both the order
  // and the selection.
  return names.map((name) => name?.replace(', Current watch face', ' *'));
};

const waitForFaces = (...names: string[]) =>
  waitUntilPasses(() => expect(getShownFaces()).resolves.toEqual(names));

async function reloadFaceStore(): Promise<void> {
  await phone.page.reload();
  await phone.waitForText('CONNECTED');
  await openFaceStore();
}

it('installs, sorts and deletes faces of the round watch, and creates one from a photo', async () => {
  await openPhoneWithWatch('Watch Kesto 2_e5f4');
  await openFaceStore();
  await installFace('Pilot Lake');
  await phone.tap('More: Mine');
  await waitForFaces('Hours Night', 'Pilot Paper', 'Digits Lake', 'Rings Moss', 'Pilot Lake *');

  await phone.tap('Edit');
  // Leaving Rings Moss aside, the order goes from Hours, Pilot, Digits to Pilot, Digits, Hours
  // after the first drag, and to Digits, Pilot, Hours after the second. One drag uses the mouse
  // and the other a finger, so both kinds of input are covered.
  for (const [drag, name, distance] of [
    [dragByMouse, 'Hours Night', 300],
    [dragByTouch, 'Pilot Paper', 150],
  ] as const) {
    await drag(name, distance);
    await phone.waitForText('Setting successful');
    // The message has to go first, or the next round would take it for its own.
    await phone.page.getByText('Setting successful').waitFor({ state: 'detached' });
  }
  await phone.tap('Delete: Rings Moss');
  await phone.tap('YES');
  await phone.waitForText('Deleted successfully');
  await phone.tap('CONFIRM');
  await waitForFaces('Digits Lake', 'Pilot Paper', 'Hours Night', 'Pilot Lake *');

  await phone.tap('BACK');
  await createCustomFace();
  // After the reload, the list can't come from the memory of the page any more.
  await reloadFaceStore();
  await phone.tap('More: Mine');
  await waitForFaces('Digits Lake', 'Pilot Paper', 'Hours Night', 'Pilot Lake', 'Custom *');
  expect(phone.errors).toEqual([]);
});

it('installs a face on the upright watch, selects a built-in one, and sends a saved draft', async () => {
  // An iPhone passes the photo on as a URI.
  await openPhoneWithWatch('QIV Watch Kesto_d4e3', { urlParams: { phone: 'ios' } });
  await openFaceStore();
  await installFace('Pilot Lake');
  await phone.tap('More: Default');
  await waitForCurrentFace('Pilot Lake');
  await phone.tap('Widgets');
  await phone.tap('Change watch face');
  await waitForCurrentFace('Widgets');
  await phone.tap('BACK');

  await createCustomFace();
  await saveAndSendDraft();
  await reloadFaceStore();
  await phone.tap('More: Default');
  await waitForCurrentFace('Custom');
  // Found by its plain name, so it is still installed but no longer the current face.
  await findFace('Pilot Lake').waitFor();
  expect(phone.errors).toEqual([]);
});

it('shows the faces of a watch even if the cloud does not know one of them', async () => {
  const faceDetailsUrl = /\/dial\/region\/batch/;
  await openPhoneWithWatch('QIV Watch Kesto_d4e3');
  // Removes one entry from the request, so that the cloud answers without its details. This is set
  // up before the switch, so that it covers the first request for the other watch too.
  await phone.page.route(faceDetailsUrl, (route) =>
    route.continue({ url: route.request().url().replace('201,', '') }),
  );
  await phone.tap('Switch');
  await phone.page.getByRole('radio', { name: 'Watch Kesto 2_e5f4' }).click();
  await phone.page.getByRole('button', { name: /RECONNECT/ }).click();
  for (const name of ['Pilot Paper', 'Digits Lake', 'Rings Moss']) await phone.waitForText(name);

  await phone.tap('Dial gallery: More');
  await phone.waitForText('Operation failed. Please try again.');
  // Restore the normal requests before the tap on the error message, which loads the store again.
  await phone.page.unroute(faceDetailsUrl);
  await phone.tap('Operation failed. Please try again.');
  await phone.waitForText('Classic');
});
