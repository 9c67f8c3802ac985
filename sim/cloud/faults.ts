import type { FastifyInstance } from 'fastify';
import { wrongParameter } from './envelope';

const FAILURES = ['none', 'error page', 'unreachable'] as const;
type Failure = (typeof FAILURES)[number];

export interface Faults {
  /** Milliseconds before every answer. */
  delay: number;
  failure: Failure;
}

export function readFaults({ delay, failure }: Record<string, unknown>): Partial<Faults> {
  const faults: Partial<Faults> = {};
  if (delay !== undefined) {
    if (typeof delay !== 'number' || !(delay >= 0 && delay <= 60_000)) throw wrongParameter('delay');
    faults.delay = delay;
  }
  if (failure !== undefined) {
    const known = FAILURES.find((one) => one === failure);
    if (!known) throw wrongParameter('failure');
    faults.failure = known;
  }
  return faults;
}

const CLOUD = /^\/(vm|quorvan|qiv|feedback|feedback-watch|activation|identity)\b/;
/** Stand for a time server and for others' sign-in services: they fail only when nothing can be reached. */
const SERVICES_OF_OTHERS = /^\/(vm\/v4\/watch\/user\/currentTime|identity\/\w+)$/;

/** Makes the cloud slow, broken or gone for the app, but not for the panel and the app's own files. */
export function applyFaults(app: FastifyInstance, faults: Faults): void {
  app.addHook('onRequest', async (request, reply) => {
    if (!CLOUD.test(request.url) || request.method === 'OPTIONS') return;
    if (SERVICES_OF_OTHERS.test(request.url) && faults.failure !== 'unreachable') return;
    if (faults.delay > 0) await new Promise((resolve) => setTimeout(resolve, faults.delay));
    if (faults.failure === 'unreachable') {
      reply.hijack();
      request.raw.socket.destroy();
    } else if (faults.failure === 'error page') {
      await reply.status(502).type('text/html').send('<h1>502 Bad gateway</h1>');
    }
  });
}
