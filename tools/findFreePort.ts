import { createServer } from 'node:net';

/** The first port from that one on at which nobody on this machine listens. */
export async function findFreePort(firstPort: number): Promise<number> {
  const addresses = ['127.0.0.1', '::1'];
  for (let port = firstPort; ; port++) {
    const results = await Promise.all(addresses.map((address) => canListen(port, address)));
    if (!results.includes(false)) return port;
  }
}

function canListen(port: number, address: string): Promise<boolean> {
  return new Promise((resolve) => {
    const server = createServer();
    // A machine without that kind of address has nobody there either.
    server.once('error', ({ code }: NodeJS.ErrnoException) => resolve(code !== 'EADDRINUSE'));
    server.listen(port, address, () => server.close(() => resolve(true)));
  });
}
