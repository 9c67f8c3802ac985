import { addPanelSection } from './panel';

const NO_ENDPOINT = 'nothing';

/** How a single response of the cloud can fail. */
const FAILURE_MODES = {
  'with an error': { failure: 2001 },
  'as if signed out': { failure: 401 },
  'without its data': { failure: 2000 },
  'after 20 s': { delay: 20_000 },
  'without an answer': { failure: 'unreachable' },
} as const;
type FailureMode = keyof typeof FAILURE_MODES;

const failureModes = Object.keys(FAILURE_MODES) as FailureMode[];

/** Adds controls that make one endpoint fail. The list of endpoints comes from the cloud. */
export function addEndpointPanel(
  endpoints: readonly string[],
  setFault: (fault: { endpoint: string; failure?: number | string; delay?: number }) => Promise<unknown>,
): void {
  let failingEndpoint = NO_ENDPOINT;
  let failureMode: FailureMode = 'with an error';
  const applyFault = async (endpoint: string) => {
    if (failingEndpoint !== NO_ENDPOINT)
      await setFault({ endpoint: failingEndpoint, failure: 'none', delay: 0 });
    failingEndpoint = endpoint;
    if (failingEndpoint !== NO_ENDPOINT) await setFault({ endpoint, ...FAILURE_MODES[failureMode] });
  };
  addPanelSection('One answer of the cloud', [
    {
      kind: 'choice',
      label: 'Fails',
      options: [NO_ENDPOINT, ...endpoints],
      current: () => failingEndpoint,
      choose: applyFault,
    },
    {
      kind: 'choice',
      label: 'It fails',
      options: failureModes,
      current: () => failureMode,
      choose: (option) => {
        failureMode = option as FailureMode;
        return applyFault(failingEndpoint);
      },
    },
  ]);
}
