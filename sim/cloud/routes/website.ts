import { randomUUID } from 'node:crypto';
import type { FastifyInstance } from 'fastify';
import appConfig from '../../../app.json';
import type { Cloud } from '../cloud';
import { readString } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import { renderPage } from './renderPage';

/**
 * Shared by the guides of two watches, so an edit shows on both pages.
 */
const GUIDE = `
<h2>First steps</h2>
<p>Charge the watch, switch it on and keep it close to the phone. In the app, open the Device tab, add a device and
confirm on the watch.</p>
<h2>Wearing it</h2>
<p>Wear the watch a finger's width above the wrist bone, tight enough that it does not slide.</p>
<h2>Care</h2>
<p>Rinse the strap with water after a workout and dry it.</p>`;

/**
 * The keys are the paths under which the pages are registered. An entry added here needs no
 * further code.
 */
const PAGES: Readonly<Record<string, [title: string, body: string]>> = {
  '/pages/privacy-policy': [
    'Privacy policy',
    `<p>This is the page of the local cloud. It keeps everything on this machine.</p>
    <h2>What is kept</h2>
    <p>Your e-mail address, the profile that you enter and the records of your watches.</p>
    <h2>What for</h2>
    <p>To show your statistics on every phone on which you sign in. Nobody else receives them.</p>
    <h2>Your rights</h2>
    <p>Deleting the data folder of the local cloud deletes everything about you.</p>`,
  ],
  '/pages/user-agreement': [
    'User agreement',
    `<p>This is the page of the local cloud, for trying the app on one machine.</p>
    <h2>Health</h2>
    <p>The figures are for general fitness. They are no medical advice.</p>
    <h2>Account</h2>
    <p>Keep your password to yourself. One phone at a time can be signed in.</p>`,
  ],
  '/pages/contact': ['Contact', '<p>Send us a message with the feedback form of the app.</p>'],
  '/pages/delete-account': [
    'Delete your account',
    '<p>Accounts of the local cloud live in its data folder. Delete the folder and they are gone.</p>',
  ],
  '/pages/watch-kesto-2-user-guide': ['Watch Kesto 2: user guide', GUIDE],
  '/product-help/watch-kesto': ['Watch Kesto: user guide', GUIDE],
  '/store/ios': ['QIV Watch', '<p>The app store would open here.</p>'],
  '/store/android': ['QIV Watch', '<p>The app store would open here.</p>'],
};

/** Adds what the app uses outside the cloud itself: web pages, the app store, and the login with Google or Apple. */
export function addWebsiteRoutes(app: FastifyInstance, cloud: Cloud): void {
  for (const [path, [title, body]] of Object.entries(PAGES)) {
    // Rendered once at registration, not per request, so the pages can't depend on who asks.
    const html = renderPage(title, body);
    app.get(path, async (_request, reply) => reply.type('text/html').send(html));
  }

  app.get('/store/lookup', async () => {
    const currentVersion = appConfig.expo.version;
    const hasNewerVersion = cloud.supplies.appInStore === 'newer version';
    // Raises the major version, so the result is newer whatever the other parts are: "1.4.2"
    // becomes "2.0.0".
    const version = hasNewerVersion ? `${Number.parseInt(currentVersion, 10) + 1}.0.0` : currentVersion;
    return { resultCount: 1, results: [{ version }] };
  });

  // Stands in for the login page of Google or Apple.
  app.post('/identity/:provider', async (request) => {
    const provider = readString(request.params, 'provider');
    if (provider !== 'google' && provider !== 'apple') throw invalidParameterFailure('provider');
    const token = randomUUID();
    cloud.accounts.addIdentityToken(token, provider, readString(request.body, 'email').trim().toLowerCase());
    return successResponse({ token });
  });
}
