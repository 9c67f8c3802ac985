import { buildSettings } from '../../src/platform/buildSettings';
import { getCloudUrl } from '../../src/platform/cloudUrls';
import { firstSupplies, SUPPLIES, type Supplies } from '../cloud/supplies';
import { addEndpointPanel } from './endpointPanel';
import { addPanelSection, type PanelControl } from './panel';

interface Mail {
  email: string;
  kind: 'code' | 'reset';
  /** Six digits, or the address of a page. */
  content: string;
}

interface Ticket {
  inquiry: string;
  requester: { name: string; email: string };
  comment: { body: string };
}

interface CloudState {
  /** What somebody wrote to the helpdesk last. */
  ticket?: Ticket;
  faults: { delay: number; failure: string };
  supplies: Supplies;
  mails: Mail[];
}

const REFRESH_TIME = 1500;
const DELAYS: Readonly<Record<string, number>> = { 'at once': 0, 'after 3 s': 3000, 'after 20 s': 20_000 };
const FAILURES: Readonly<Record<string, string>> = {
  works: 'none',
  'sends error pages': 'error page',
  'cannot be reached': 'unreachable',
};

function nameOf(values: Readonly<Record<string, unknown>>, wanted: unknown): string {
  return Object.keys(values).find((name) => values[name] === wanted) ?? '';
}

const describeTicket = (ticket: Ticket | undefined) =>
  ticket
    ? `${ticket.requester.name} (${ticket.requester.email}), ${ticket.inquiry}: ${ticket.comment.body}`
    : 'none yet';

const describeMail = ({ content }: Mail) => ({ text: content });

/** The mailbox and the troubles of the local cloud. */
export function addCloudPanel(): void {
  const address = getCloudUrl(buildSettings.cloudHost);
  let state: CloudState = {
    faults: { delay: 0, failure: 'none' },
    supplies: firstSupplies(),
    mails: [],
  };
  let refreshedAt = 0;
  let knowsEndpoints = false;

  const send = (method: string, path: string, body: object) =>
    fetch(`${address}/simulation/${path}`, {
      method,
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  const refresh = async () => {
    refreshedAt = performance.now();
    const reply = (await (await fetch(`${address}/simulation`)).json()) as { data: CloudState };
    state = reply.data;
  };
  /** Only a panel that somebody looks at asks for news. A cloud that isn't running has none. */
  const look = () => {
    if (performance.now() - refreshedAt > REFRESH_TIME) {
      refresh().catch(() => undefined);
      if (!knowsEndpoints) addEndpoints().catch(() => undefined);
    }
    return state;
  };
  const addEndpoints = async () => {
    const reply = (await (await fetch(`${address}/simulation/endpoints`)).json()) as { data: string[] };
    if (!knowsEndpoints) addEndpointPanel(reply.data, (fault) => send('PUT', 'faults', fault));
    knowsEndpoints = true;
  };
  const change = async (what: 'faults' | 'supplies', wish: object) => {
    await send('PUT', what, wish);
    await refresh();
  };
  const supplyChoice = (label: string, name: keyof Supplies): PanelControl => ({
    kind: 'choice',
    label,
    options: SUPPLIES[name],
    current: () => look().supplies[name],
    choose: (option) => change('supplies', { [name]: option }),
  });
  const openResetPage = () => {
    const mail = state.mails.find(({ kind }) => kind === 'reset');
    if (mail) window.open(mail.content, '_blank');
  };

  const codes = () => look().mails.filter(({ kind }) => kind === 'code');
  addPanelSection(
    'Mail',
    [
      { kind: 'button', label: 'Open the reset mail', press: openResetPage },
      { kind: 'list', label: 'Mailed code', lines: () => codes().slice(0, 1).map(describeMail) },
    ],
    'top',
  );
  addPanelSection('Cloud', [
    {
      kind: 'choice',
      label: 'Answers',
      options: Object.keys(DELAYS),
      current: () => nameOf(DELAYS, state.faults.delay),
      choose: (name) => change('faults', { delay: DELAYS[name] }),
    },
    {
      kind: 'choice',
      label: 'State',
      options: Object.keys(FAILURES),
      current: () => nameOf(FAILURES, state.faults.failure),
      choose: (name) => change('faults', { failure: FAILURES[name] }),
    },
    { kind: 'note', label: 'Last ticket', text: () => describeTicket(look().ticket) },
    supplyChoice('Firmware', 'firmware'),
    supplyChoice('GPS assistance data', 'assistanceData'),
    supplyChoice('App in the store', 'appInStore'),
    { kind: 'button', label: 'Sign in on another phone', press: () => send('POST', 'other-phone', {}) },
  ]);
}
