import { createServer } from 'node:net';

/** Returns the first port that no program on this machine uses, starting with the given one. */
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
    // Other errors mean that the machine doesn't have this address, so nothing can use the port there.
    server.once('error', ({ code }: NodeJS.ErrnoException) => resolve(code !== 'EADDRINUSE'));
    server.listen(port, address, () => server.close(() => resolve(true)));
  });
}
