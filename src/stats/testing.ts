import { systemServices } from '../platform/systemServices';

/** Whether the screen has faded values, because they still belong to the previous day or period. */
export const isFaded = () => document.querySelector('[style*="opacity: 0.3"]') !== null;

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
