import { addPanelSection } from './panel';

const NONE = 'nothing';

/** How a single answer of the cloud can go wrong. */
const WAYS = {
  'with an error': { failure: 2001 },
  'as if signed out': { failure: 401 },
  'without its data': { failure: 2000 },
  'after 20 s': { delay: 20_000 },
  'without an answer': { failure: 'unreachable' },
} as const;
type Way = keyof typeof WAYS;

const ways = Object.keys(WAYS) as Way[];

/** Lets the cloud fail at one thing. What it can be asked for, it tells itself. */
export function addEndpointPanel(
  endpoints: readonly string[],
  setFault: (fault: { endpoint: string; failure?: number | string; delay?: number }) => Promise<unknown>,
): void {
  let failing = NONE;
  let way: Way = 'with an error';
  const apply = async (endpoint: string) => {
    if (failing !== NONE) await setFault({ endpoint: failing, failure: 'none', delay: 0 });
    failing = endpoint;
    if (failing !== NONE) await setFault({ endpoint, ...WAYS[way] });
  };
  addPanelSection('One answer of the cloud', [
    {
      kind: 'choice',
      label: 'Fails',
      options: [NONE, ...endpoints],
      current: () => failing,
      choose: apply,
    },
    {
      kind: 'choice',
      label: 'It fails',
      options: ways,
      current: () => way,
      choose: (option) => {
        way = option as Way;
        return apply(failing);
      },
    },
  ]);
}
