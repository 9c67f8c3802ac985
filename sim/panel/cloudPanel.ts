/*
 * Keeps a local copy of the cloud's simulation state and builds the panel's controls on it.
 * Reading most values hands out the copy at once and, when it is old enough, starts a request
 * whose answer shows up in a later read. Changing a choice sends a PUT with just the changed field
 * and then fetches the whole state again, so the panel shows what the cloud reports and not what
 * was clicked. The section for failing endpoints is added later, once the cloud has sent the list
 * it needs.
 */
import { buildSettings } from '../../src/platform/buildSettings';
import { hostToUrl } from '../../src/platform/cloudUrls';
import { createDefaultSupplies, SUPPLY_OPTIONS, type Supplies } from '../cloud/supplies';
import { addEndpointPanel, type EndpointFault } from './endpointPanel';
import { addPanelSection, type PanelControl } from './panel';

interface Mail {
  email: string;
  kind: 'code' | 'reset';
  /** The verification code, or the URL of the page for resetting the password. */
  content: string;
}

interface Ticket {
  inquiry: string;
  requester: { name: string; email: string };
  comment: { body: string };
}

interface CloudState {
  /** The latest message to the helpdesk. */
  ticket?: Ticket;
  /**
   * The delay is in milliseconds and the failure is one of the values in FAILURES, not the label
   * shown on the panel.
   */
  faults: { delay: number; failure: string };
  supplies: Supplies;
  mails: Mail[];
}

const REFRESH_INTERVAL_MS = 1500;
/**
 * Maps the seconds offered on the panel to milliseconds. Object.keys returns such integer keys in
 * ascending order, so the options appear as 0, 3, 20.
 */
const DELAYS_MS: Readonly<Record<string, number>> = { 0: 0, 3: 3000, 20: 20_000 };
const FAILURES: Readonly<Record<string, string>> = {
  works: 'none',
  'sends error pages': 'error page',
  'cannot be reached': 'unreachable',
};

/**
 * Translates a value from the cloud back into its label, by strict equality: 3000 in DELAYS_MS
 * gives "3". A value without an entry, such as 5000, gets the fallback.
 */
function findKey(values: Readonly<Record<string, unknown>>, value: unknown): string {
  return Object.keys(values).find((name) => values[name] === value) ?? '';
}

const describeTicket = (ticket: Ticket | undefined) =>
  ticket
    ? `${ticket.requester.name} (${ticket.requester.email}), ${ticket.inquiry}: ${ticket.comment.body}`
    : 'none yet';

const createMailLine = ({ content }: Mail) => ({ text: content });

/** Adds the mailbox, the simulated faults and other options of the local cloud to the panel. */
export function addCloudPanel(): void {
  const cloudUrl = hostToUrl(buildSettings.cloudHost);
  let state: CloudState = {
    faults: { delay: 0, failure: 'none' },
    supplies: createDefaultSupplies(),
    mails: [],
  };
  // performance.now() counts from the loading of the page, so the first refresh by a read happens
  // when the page is more than 1.5 s old.
  let lastRefreshTime = 0;
  let hasEndpointPanel = false;

  const sendRequest = (method: string, path: string, body: object) =>
    fetch(`${cloudUrl}/simulation/${path}`, {
      method,
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  const refreshState = async () => {
    // Set before the request, not after it. Otherwise the reads that happen while the answer is
    // pending would each start another request. A failed request also waits for the full interval
    // before the next try.
    lastRefreshTime = performance.now();
    const response = (await (await fetch(`${cloudUrl}/simulation`)).json()) as { data: CloudState };
    state = response.data;
  };
  /**
   * Returns the latest known state. If it is outdated, also requests the new one, and the list of endpoints if that is
   * still missing. The controls call this only while the panel is visible. If the cloud isn't running, the state stays
   * the same.
   */
  const getStateAndRefresh = () => {
    if (performance.now() - lastRefreshTime > REFRESH_INTERVAL_MS) {
      refreshState().catch(() => undefined);
      // Tried again with each refresh until the list has arrived, so the cloud may be started
      // after the page.
      if (!hasEndpointPanel) loadEndpointPanel().catch(() => undefined);
    }
    return state;
  };
  const loadEndpointPanel = async () => {
    const response = await (await fetch(`${cloudUrl}/simulation/endpoints`)).json();
    const { endpoints, failing } = response.data as { endpoints: string[]; failing?: EndpointFault };
    // Checked again after the waiting, because a slow answer can overlap with the next try. The
    // first answer wins, and a later one can't reset the choices made in the section since then.
    if (!hasEndpointPanel)
      addEndpointPanel(endpoints, failing, (fault) => sendRequest('PUT', 'faults', fault));
    hasEndpointPanel = true;
  };
  const updateCloud = async (setting: 'faults' | 'supplies', changes: object) => {
    await sendRequest('PUT', setting, changes);
    // Skips the refresh interval, so the new choice is visible as soon as this resolves. If the
    // PUT can't be sent, the error goes to the caller and nothing is fetched.
    await refreshState();
  };
  const createSupplyChoice = (label: string, name: keyof Supplies): PanelControl => ({
    kind: 'choice',
    label,
    options: SUPPLY_OPTIONS[name],
    current: () => getStateAndRefresh().supplies[name],
    choose: (option) => updateCloud('supplies', { [name]: option }),
  });
  const openPasswordResetPage = () => {
    // Takes the first reset mail in the cloud's order from the copy, without a refresh. Nothing
    // opens if there is none.
    const mail = state.mails.find(({ kind }) => kind === 'reset');
    if (mail) window.open(mail.content, '_blank');
  };

  const getCodeMails = () => getStateAndRefresh().mails.filter(({ kind }) => kind === 'code');
  addPanelSection(
    'Mail',
    [
      { kind: 'button', label: 'Open password reset page', press: openPasswordResetPage },
      {
        kind: 'list',
        label: 'Verification code',
        // Shows at most one code. Without a code mail this is an empty array and not undefined, so
        // the list stays visible.
        lines: () => getCodeMails().slice(0, 1).map(createMailLine),
      },
    ],
    'top',
  );
  addPanelSection('Cloud', [
    {
      kind: 'choice',
      label: 'Response delay (s)',
      options: Object.keys(DELAYS_MS),
      // Reads the copy without asking for a newer one. The note and the supply choices of the same
      // section do that for it.
      current: () => findKey(DELAYS_MS, state.faults.delay),
      choose: (option) => updateCloud('faults', { delay: DELAYS_MS[option] }),
    },
    {
      kind: 'choice',
      label: 'State',
      options: Object.keys(FAILURES),
      current: () => findKey(FAILURES, state.faults.failure),
      choose: (option) => updateCloud('faults', { failure: FAILURES[option] }),
    },
    { kind: 'note', label: 'Last support request', text: () => describeTicket(getStateAndRefresh().ticket) },
    createSupplyChoice('Firmware', 'firmware'),
    createSupplyChoice('GPS assistance data', 'assistanceData'),
    createSupplyChoice('App in the store', 'appInStore'),
    {
      kind: 'button',
      label: 'Sign in on another phone',
      press: () => sendRequest('POST', 'other-phone', {}),
    },
  ]);
}
