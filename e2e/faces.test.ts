/*
 * Tests how watch faces are found, applied, sorted, deleted and made from a photo, on watches of
 * both shapes. Each test connects a watch, opens the gallery, and then works through helpers that
 * leave the phone on a screen from which the next one can start. Results are read from the names
 * of the face tiles, where the current face carries a suffix, and from the picture that the
 * simulated watch displays. Reloading the page shows which changes last.
 */
import { join } from 'node:path';
import { eventually } from './eventually';
import { openDemoAccount } from './openDemoAccount';
import type { OpenPhone, PhoneWishes } from './openPhone';

let phone: OpenPhone;

afterEach(() => phone.close());

const photo = join(__dirname, '..', 'res', 'readme', 'qiv-watch.png');
/**
 * The match is exact, so `Pilot Lake` doesn't find a tile named `Pilot Lake, Current watch face`.
 * Finding a face by its bare name thus also shows that it isn't the current one.
 */
const face = (name: string) => phone.page.getByRole('button', { name, exact: true }).last();
const current = (name: string) => face(`${name}, Current watch face`).waitFor();

async function openMarket(): Promise<void> {
  await phone.page.getByRole('tab', { name: 'Device' }).click();
  await phone.tap('Dial gallery: More');
  await phone.see('Classic');
}

async function connect(watch: string, wishes?: PhoneWishes): Promise<void> {
  phone = await openDemoAccount(wishes);
  // The app asks sooner or later.
  await phone.page.addLocatorHandler(phone.page.getByText('needs SMS permission'), () =>
    phone.tap('CONFIRM'),
  );
  await phone.page.getByRole('tab', { name: 'Device' }).click();
  // `QIV Watch Kesto_d4e3` doesn't start with `Watch` and skips this part, because the demo
  // account starts with it connected. Any other watch has to be chosen and then connected by a tap
  // on its card.
  if (watch.startsWith('Watch')) {
    await phone.tap('Switch');
    await phone.page.getByRole('radio', { name: watch }).click();
    await phone.page.getByRole('button', { name: /RECONNECT/ }).click();
  }
}

/** Finds a face by its name, and puts it on the watch. */
async function take(name: string): Promise<void> {
  await phone.tap('Search watch faces');
  await phone.page.getByRole('textbox').fill(name);
  await phone.page.keyboard.press('Enter');
  await phone.tap(name);
  await phone.tap('Download and apply');
  await phone.tap('YES');
  await phone.see('Sending file… Please wait.');
  await phone.see('Apply successful');
  await phone.see('Current watch face');
  // One step leaves the face and the other the search, which leads back to the gallery.
  await phone.tap('BACK');
  await phone.tap('BACK');
}

/** What the wearer sees, as an SVG picture. */
const display = () =>
  phone.page.evaluate(() => {
    const controls = globalThis.simulationPanel?.flatMap((section) => section.controls) ?? [];
    const watch = controls.find((control) => control.kind === 'watch');
    // Without a watch on the panel the picture is empty, so the checks for a colour in it fail.
    return watch?.kind === 'watch' ? watch.look().face : '';
  });

async function makeOwnFace(): Promise<void> {
  await phone.tap('More: Custom');
  await phone.tap('Background');
  // The wait starts before the tap that opens the file chooser, and is awaited only after it, so
  // the event can't be missed.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap('Album');
  await (await chooser).setFiles(photo);
  await phone.page.getByTestId('crop').waitFor();
  await phone.tap('OK');
  await phone.page.getByRole('tab', { name: 'style' }).click();
  for (const choice of ['#FB471F', 'style 3', 'Position 3'])
    await phone.page.getByRole('radio', { name: choice }).click();
  await phone.tap('Set to current watch face');
  await phone.tap('YES');
  await phone.see('Apply successful');
  // The picture must contain the photo and, after it, the chosen colour. The `s` flag lets the dot
  // match line breaks in the SVG.
  expect(await display()).toMatch(/<image .*#FB471F/s);
}

/** Another look for it, which the watch gets only when the user comes back. */
async function sendDraft(): Promise<void> {
  await phone.tap('More: Custom');
  await phone.see('Current watch face');
  await phone.page.getByRole('tab', { name: 'style' }).click();
  await phone.page.getByRole('radio', { name: '#182E5D' }).click();
  await phone.tap('BACK');
  await phone.tap('YES');
  // Leaving the screen keeps the draft in the app only, so the watch still shows the old colour
  // until the draft is applied below.
  expect(await display()).toContain('#FB471F');
  await phone.tap('More: Custom');
  await phone.tap('Set to current watch face');
  await phone.tap('YES');
  await phone.see('Apply successful');
  expect(await display()).toContain('#182E5D');
}

/**
 * Distances are in pixels, and positive ones go down. Mouse and touch share this type, so that a
 * test can use them interchangeably.
 */
type Drag = (name: string, distance: number) => Promise<void>;

async function middleOf(name: string): Promise<{ x: number; y: number }> {
  const box = await phone.page.getByRole('slider', { name }).boundingBox();
  // An element that isn't visible has no box. Failing here names the missing handle, which an
  // error in the later arithmetic wouldn't.
  if (!box) throw new Error(`There is no "${name}".`);
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 };
}

const dragByMouse: Drag = async (name, distance) => {
  const { mouse } = phone.page;
  const { x, y } = await middleOf(name);
  await mouse.move(x, y);
  await mouse.down();
  // Intermediate steps give the page a series of moves, as in a real drag, instead of one jump.
  await mouse.move(x, y + distance, { steps: 10 });
  await mouse.up();
};

const dragByTouch: Drag = async (name, distance) => {
  // Playwright's own touchscreen can only tap, so the drag is sent as single touch events through
  // the DevTools protocol, which requires a Chromium browser.
  const finger = await phone.page.context().newCDPSession(phone.page);
  const { x, y } = await middleOf(name);
  // Without `down` the list of touch points is empty, as the end of a touch demands. The
  // comparison is with undefined because 0 is a valid distance, namely that of the first touch.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', down?: number) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: down === undefined ? [] : [{ x, y: y + down }],
    });
  await touch('touchStart', 0);
  // No finger is as fast as a script.
  await phone.page.waitForTimeout(50);
  // A distance of 150 becomes moves to 15, 30 and so on up to 150, each measured from the starting
  // point.
  for (let step = 1; step <= 10; step++) await touch('touchMove', (distance * step) / 10);
  await touch('touchEnd');
};

/** The faces that the screen shows, in its order. */
const shown = async () => {
  const tiles = phone.page.getByRole('button', { name: /^(Hours|Pilot|Digits|Rings|Custom)/ });
  const names = await tiles.evaluateAll((all) => all.map((tile) => tile.getAttribute('aria-label')));
  // `Pilot Lake, Current watch face` becomes `Pilot Lake *`, which keeps the expected lists short.
  return names.map((name) => name?.replace(', Current watch face', ' *'));
};

/**
 * Compares the complete list including its order, and repeats this until it fits, because the
 * tiles change some time after a tap.
 */
const seeFaces = (...names: string[]) => eventually(() => expect(shown()).resolves.toEqual(names));

async function reload(): Promise<void> {
  await phone.page.reload();
  await phone.see('CONNECTED');
  await openMarket();
}

it('finds a face for the round watch, sorts and deletes its faces, and makes one of a photo', async () => {
  await connect('Watch Kesto 2_e5f4');
  await openMarket();
  await take('Pilot Lake');
  await phone.tap('More: Mine');
  await seeFaces('Hours Night', 'Pilot Paper', 'Digits Lake', 'Rings Moss', 'Pilot Lake *');

  await phone.tap('Edit');
  // Hours Night moves down beyond Pilot Paper and Digits Lake. Pilot Paper then passes Digits
  // Lake, but not Hours Night. Without Rings Moss, that leaves Digits Lake, Pilot Paper, Hours
  // Night.
  for (const [drag, name, distance] of [
    [dragByMouse, 'Hours Night', 300],
    [dragByTouch, 'Pilot Paper', 150],
  ] as const) {
    await drag(name, distance);
    await phone.see('Setting successful');
    // The message has to go away before the next drag, or the old one would be taken for the
    // confirmation of the new order.
    await phone.page.getByText('Setting successful').waitFor({ state: 'detached' });
  }
  await phone.tap('Delete: Rings Moss');
  await phone.tap('YES');
  await phone.see('Deleted successfully');
  await phone.tap('CONFIRM');
  await seeFaces('Digits Lake', 'Pilot Paper', 'Hours Night', 'Pilot Lake *');

  await phone.tap('BACK');
  await makeOwnFace();
  await reload();
  await phone.tap('More: Mine');
  // The new face is added at the end and becomes the current one, so Pilot Lake loses its mark but
  // stays on the watch.
  await seeFaces('Digits Lake', 'Pilot Paper', 'Hours Night', 'Pilot Lake', 'Custom *');
  expect(phone.errors).toEqual([]);
});

it('finds a face for the upright watch, goes back to one of its own, and sends a draft of a photo', async () => {
  // An iPhone hands the photo on by its address.
  await connect('QIV Watch Kesto_d4e3', { phone: { phone: 'ios' } });
  await openMarket();
  await take('Pilot Lake');
  await phone.tap('More: Default');
  await current('Pilot Lake');
  await phone.tap('Widgets');
  // This makes a face current that was on the watch already, so no file is sent, unlike in take().
  await phone.tap('Change watch face');
  await current('Widgets');
  await phone.tap('BACK');

  await makeOwnFace();
  await sendDraft();
  await reload();
  await phone.tap('More: Default');
  await current('Custom');
  // The bare name shows that Pilot Lake is still there, but no longer current.
  await face('Pilot Lake').waitFor();
  expect(phone.errors).toEqual([]);
});

it('shows the faces of a watch also when the cloud does not know one of them', async () => {
  const batch = /\/dial\/region\/batch/;
  await connect('QIV Watch Kesto_d4e3');
  // Cuts `201,` out of the address before the request goes on, so the cloud is never asked for
  // that face and its answer lacks it. The route is set before switching watches, because the
  // switch makes the app load the faces.
  await phone.page.route(batch, (route) =>
    route.continue({ url: route.request().url().replace('201,', '') }),
  );
  await phone.tap('Switch');
  await phone.page.getByRole('radio', { name: 'Watch Kesto 2_e5f4' }).click();
  await phone.page.getByRole('button', { name: /RECONNECT/ }).click();
  // These three must appear despite the gap. Hours Night, the other face that this watch starts
  // with, isn't expected here.
  for (const name of ['Pilot Paper', 'Digits Lake', 'Rings Moss']) await phone.see(name);

  await phone.tap('Dial gallery: More');
  await phone.see('Operation failed. Please try again.');
  // The gallery has failed while the route was active. It is removed before the tap on the
  // message, so that the new attempt gets a complete answer.
  await phone.page.unroute(batch);
  await phone.tap('Operation failed. Please try again.');
  await phone.see('Classic');
});
