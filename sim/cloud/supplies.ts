import { invalidParameterFailure } from './responses';

/** What the cloud has to offer, by choice; the first of each is what it starts with. */
export const SUPPLIES = {
  /** "always newer" is newer than whatever the watch has, so that an update can be tried again and again. */
  firmware: ['newest release', 'always newer', 'none'],
  assistanceData: ['complete', 'cut off'],
  appInStore: ['this version', 'newer version'],
} as const;

export type Supplies = { [Name in keyof typeof SUPPLIES]: (typeof SUPPLIES)[Name][number] };

export function createDefaultSupplies(): Supplies {
  return { firmware: 'newest release', assistanceData: 'complete', appInStore: 'this version' };
}

export function readSupplies(input: Record<string, unknown>): Partial<Supplies> {
  for (const [name, option] of Object.entries(input)) {
    const options: readonly unknown[] = SUPPLIES[name as keyof Supplies] ?? [];
    if (!options.includes(option)) throw invalidParameterFailure(name);
  }
  return input as Partial<Supplies>;
}
