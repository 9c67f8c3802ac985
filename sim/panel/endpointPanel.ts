/*
 * Lets the panel choose one endpoint and the way it fails, and passes the resulting fault to the
 * given callback. Both choices go through the same function, which clears the old fault before it
 * sets the new one.
 */
import { addPanelSection } from './panel';

const NO_ENDPOINT = 'none';

/** How a single response of the cloud can fail. */
const FAULTS_BY_MODE = {
  error: { failure: 2001 },
  'signed out': { failure: 401 },
  'no data': { failure: 2000 },
  'response after 20 s': { delay: 20_000 },
  'no response': { failure: 'unreachable' },
} as const;
type FailureMode = keyof typeof FAULTS_BY_MODE;

const failureModes = Object.keys(FAULTS_BY_MODE) as FailureMode[];

const findFailureMode = (fault: EndpointFault) =>
  failureModes.find((mode) => {
    // The defaults fill in what a mode leaves out. A fault with failure "none" and delay 20000
    // thus matches "response after 20 s".
    const { failure = 'none', delay = 0 }: Partial<EndpointFault> = FAULTS_BY_MODE[mode];
    return failure === fault.failure && delay === fault.delay;
  });

export interface EndpointFault {
  endpoint: string;
  failure?: number | string;
  delay?: number;
}

/**
 * Adds controls that make one endpoint fail. The list of endpoints comes from the cloud, and so does the fault that was
 * set before the page was reloaded.
 */
export function addEndpointPanel(
  endpoints: readonly string[],
  initialFault: EndpointFault | undefined,
  setFault: (fault: EndpointFault) => Promise<unknown>,
): void {
  let failingEndpoint = initialFault?.endpoint ?? NO_ENDPOINT;
  // Falls back to "error" without an initial fault, and also if its values match no mode.
  let failureMode = (initialFault && findFailureMode(initialFault)) ?? 'error';
  const applyFault = async (endpoint: string) => {
    // Clears both fields first, as the next fault may set just one of them. If this fails, the
    // earlier endpoint stays selected.
    if (failingEndpoint !== NO_ENDPOINT)
      await setFault({ endpoint: failingEndpoint, failure: 'none', delay: 0 });
    failingEndpoint = endpoint;
    if (endpoint !== NO_ENDPOINT) await setFault({ endpoint, ...FAULTS_BY_MODE[failureMode] });
  };
  addPanelSection('One cloud request', [
    {
      kind: 'choice',
      label: 'Request that fails',
      options: [NO_ENDPOINT, ...[...endpoints].sort()],
      current: () => failingEndpoint,
      choose: applyFault,
    },
    {
      kind: 'choice',
      label: 'Type of failure',
      options: failureModes,
      current: () => failureMode,
      choose: (option) => {
        // Must come before applyFault, which reads it. With no endpoint chosen, the mode is just
        // remembered.
        failureMode = option as FailureMode;
        return applyFault(failingEndpoint);
      },
    },
  ]);
}
