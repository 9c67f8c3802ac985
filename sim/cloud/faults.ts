import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { readOptionalString } from './readInput';
import { invalidParameterFailure } from './responses';

const FAILURES = ['none', 'error page', 'unreachable'] as const;

export interface Fault {
  /** Delay of the response in milliseconds. */
  delay: number;
  /** A number is a response code that is sent without data. 2000 is a success without data. */
  failure: (typeof FAILURES)[number] | number;
  /** Whether the fault ends after one request. */
  once?: boolean;
}

const NO_FAULT: Fault = { delay: 0, failure: 'none' };

function readFault({ delay, failure, once }: Record<string, unknown>): Partial<Fault> {
  const fault: Partial<Fault> = { once: once === true };
  if (delay !== undefined) {
    if (typeof delay !== 'number' || !(delay >= 0 && delay <= 60_000)) throw invalidParameterFailure('delay');
    fault.delay = delay;
  }
  if (failure !== undefined) {
    const parsedFailure = Number.isSafeInteger(failure)
      ? Number(failure)
      : FAILURES.find((name) => name === failure);
    if (parsedFailure === undefined) throw invalidParameterFailure('failure');
    fault.failure = parsedFailure;
  }
  return fault;
}

const CLOUD_URL_PATTERN = /^\/(vm|quorvan|qiv|feedback|feedback-watch|image-store|activation|identity)\b/;
const HELPDESK_URL_PATTERN = /^\/(qiv|feedback|feedback-watch)\b/;
/**
 * These stand in for external services: a time server, and the login with Google and Apple. If the whole cloud has a
 * fault, they are affected only if it is unreachable.
 */
const EXTERNAL_SERVICE_URL_PATTERN = /^\/(vm\/v4\/watch\/user\/currentTime|identity\/\w+)$/;

function matchesEndpoint(endpoint: string, path: string): boolean {
  const pathSegments = path.split('/');
  const endpointSegments = endpoint.split('/');
  return (
    endpointSegments.length === pathSegments.length &&
    endpointSegments.every((segment, i) => segment === pathSegments[i] || segment.startsWith(':'))
  );
}

const WHOLE_CLOUD = '';

/** The simulated faults of the whole cloud and of single endpoints. */
export class Faults {
  /** All endpoints that can have a fault of their own. The app sends no HEAD requests. */
  readonly endpoints: string[] = [];
  private readonly faultsByEndpoint = new Map<string, Fault>();

  get wholeCloudFault(): Fault {
    return this.faultsByEndpoint.get(WHOLE_CLOUD) ?? NO_FAULT;
  }

  /** The first endpoint that has a fault of its own. The panel shows it. */
  get endpointFault(): (Fault & { endpoint: string }) | undefined {
    const [firstEntry] = [...this.faultsByEndpoint].filter(([endpoint]) => endpoint !== WHOLE_CLOUD);
    return firstEntry && { endpoint: firstEntry[0], ...firstEntry[1] };
  }

  /**
   * Changes the fault of the whole cloud, or of one endpoint. An endpoint is a method and a path, with the names of its
   * parameters or with their values: "GET /vm/v4/watch/user/dial/:id" or "GET /vm/v4/watch/user/dial/101".
   */
  setFault(input: Record<string, unknown>): void {
    const endpoint = readOptionalString(input, 'endpoint');
    const isKnown =
      endpoint === WHOLE_CLOUD ||
      this.endpoints.some((knownEndpoint) => matchesEndpoint(knownEndpoint, endpoint));
    if (!isKnown) throw invalidParameterFailure('endpoint');
    const fault = { ...(this.faultsByEndpoint.get(endpoint) ?? NO_FAULT), ...readFault(input) };
    if (fault.delay === 0 && fault.failure === 'none') this.faultsByEndpoint.delete(endpoint);
    else this.faultsByEndpoint.set(endpoint, fault);
  }

  /**
   * Returns the fault for a request. A fault of the endpoint takes precedence over one of the whole cloud. If the fault
   * is for one request only, it is removed.
   */
  takeFault({ method, url, routeOptions }: FastifyRequest): Fault {
    const path = url.split('?')[0] ?? '';
    const possibleEndpoints = [`${method} ${path}`, `${method} ${routeOptions.url}`, WHOLE_CLOUD];
    const endpoint = possibleEndpoints.find((endpoint) => this.faultsByEndpoint.has(endpoint)) ?? WHOLE_CLOUD;
    const fault = this.faultsByEndpoint.get(endpoint) ?? NO_FAULT;
    const isExternalService = endpoint === WHOLE_CLOUD && EXTERNAL_SERVICE_URL_PATTERN.test(path);
    if (isExternalService && fault.failure !== 'unreachable') return NO_FAULT;
    if (fault.once) this.faultsByEndpoint.delete(endpoint);
    return fault;
  }
}

async function sendFailure(
  failure: Fault['failure'],
  request: FastifyRequest,
  response: FastifyReply,
): Promise<void> {
  if (failure === 'unreachable') {
    response.hijack();
    request.raw.socket.destroy();
  } else if (failure === 'error page') {
    await response.status(502).type('text/html').send('<h1>502 Bad gateway</h1>');
  } else if (failure !== 'none') {
    const code = HELPDESK_URL_PATTERN.test(request.url) ? String(failure) : failure;
    await response.send({ code, message: 'as the panel wishes' });
  }
}

/** Applies the simulated faults to the app's requests, but not to those of the panel or for the app's own files. */
export function addFaultHooks(app: FastifyInstance): Faults {
  const faults = new Faults();
  app.addHook('onRoute', ({ method: methods, url }) => {
    if (!CLOUD_URL_PATTERN.test(url)) return;
    for (const method of [methods].flat()) if (method !== 'HEAD') faults.endpoints.push(`${method} ${url}`);
  });
  app.addHook('onRequest', async (request, reply) => {
    if (!CLOUD_URL_PATTERN.test(request.url) || request.method === 'OPTIONS') return;
    const { delay, failure } = faults.takeFault(request);
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    await sendFailure(failure, request, reply);
  });
  return faults;
}
