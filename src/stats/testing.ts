import { systemServices } from '../platform/systemServices';

/** Mocks the network state. The returned function reports that the network has returned. */
export function mockNetwork(): () => void {
  const handlers = new Set<() => void>();
  jest.spyOn(systemServices, 'onBackOnline').mockImplementation((handler) => {
    handlers.add(handler);
    return { remove: () => handlers.delete(handler) };
  });
  return () => {
    for (const handler of handlers) handler();
  };
}
