import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';
import { wrongParameter } from './envelope';
import { optionalText } from './input';

const FAILURES = ['none', 'error page', 'unreachable'] as const;

export interface Fault {
  /** Milliseconds before the answer. */
  delay: number;
  /** A number is the code that is answered, without any data: 2000 is a success that brings nothing. */
  failure: (typeof FAILURES)[number] | number;
  /** Over after one request. */
  once?: boolean;
}

const HEALTHY: Fault = { delay: 0, failure: 'none' };

function readFault({ delay, failure, once }: Record<string, unknown>): Partial<Fault> {
  const fault: Partial<Fault> = { once: once === true };
  if (delay !== undefined) {
    if (typeof delay !== 'number' || !(delay >= 0 && delay <= 60_000)) throw wrongParameter('delay');
    fault.delay = delay;
  }
  if (failure !== undefined) {
    const known = Number.isSafeInteger(failure) ? Number(failure) : FAILURES.find((one) => one === failure);
    if (known === undefined) throw wrongParameter('failure');
    fault.failure = known;
  }
  return fault;
}

const CLOUD = /^\/(vm|quorvan|qiv|feedback|feedback-watch|image-store|activation|identity)\b/;
const HELPDESK = /^\/(qiv|feedback|feedback-watch)\b/;
/** Stand for a time server and for others' sign-in services: they fail only when nothing can be reached. */
const SERVICES_OF_OTHERS = /^\/(vm\/v4\/watch\/user\/currentTime|identity\/\w+)$/;

function isAddressOf(endpoint: string, address: string): boolean {
  const parts = address.split('/');
  const wanted = endpoint.split('/');
  return (
    wanted.length === parts.length && wanted.every((part, i) => part === parts[i] || part.startsWith(':'))
  );
}

const EVERYWHERE = '';

/** What is wrong with the whole cloud, and with single endpoints. */
export class Faults {
  /** All that can fail by itself. */
  readonly endpoints: string[] = [];
  private readonly faults = new Map<string, Fault>();

  get everywhere(): Fault {
    return this.faults.get(EVERYWHERE) ?? HEALTHY;
  }

  /**
   * Changes what is wrong with the cloud, or with one endpoint by its method and path, as in
   * "GET /vm/v4/watch/user/dial/:id" or "GET /vm/v4/watch/user/dial/101".
   */
  change(wish: Record<string, unknown>): void {
    const endpoint = optionalText(wish, 'endpoint');
    const isKnown = endpoint === EVERYWHERE || this.endpoints.some((known) => isAddressOf(known, endpoint));
    if (!isKnown) throw wrongParameter('endpoint');
    const fault = { ...(this.faults.get(endpoint) ?? HEALTHY), ...readFault(wish) };
    if (fault.delay === 0 && fault.failure === 'none') this.faults.delete(endpoint);
    else this.faults.set(endpoint, fault);
  }

  /** What is wrong for this request; the endpoint's own trouble comes first. */
  of({ method, url, routeOptions }: FastifyRequest): Fault {
    const address = url.split('?')[0] ?? '';
    const names = [`${method} ${address}`, `${method} ${routeOptions.url}`, EVERYWHERE];
    const name = names.find((each) => this.faults.has(each)) ?? EVERYWHERE;
    const fault = this.faults.get(name) ?? HEALTHY;
    const isSpared = name === EVERYWHERE && SERVICES_OF_OTHERS.test(address);
    if (isSpared && fault.failure !== 'unreachable') return HEALTHY;
    if (fault.once) this.faults.delete(name);
    return fault;
  }
}

async function fail(failure: Fault['failure'], request: FastifyRequest, reply: FastifyReply): Promise<void> {
  if (failure === 'unreachable') {
    reply.hijack();
    request.raw.socket.destroy();
  } else if (failure === 'error page') {
    await reply.status(502).type('text/html').send('<h1>502 Bad gateway</h1>');
  } else if (failure !== 'none') {
    const code = HELPDESK.test(request.url) ? String(failure) : failure;
    await reply.send({ code, message: 'as the panel wishes' });
  }
}

/** Makes the cloud slow, broken or gone for the app, but not for the panel and the app's own files. */
export function applyFaults(app: FastifyInstance): Faults {
  const faults = new Faults();
  app.addHook('onRoute', ({ method, url }) => {
    if (!CLOUD.test(url)) return;
    for (const each of [method].flat()) faults.endpoints.push(`${each} ${url}`);
  });
  app.addHook('onRequest', async (request, reply) => {
    if (!CLOUD.test(request.url) || request.method === 'OPTIONS') return;
    const { delay, failure } = faults.of(request);
    if (delay > 0) await new Promise((resolve) => setTimeout(resolve, delay));
    await fail(failure, request, reply);
  });
  return faults;
}
