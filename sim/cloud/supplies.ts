import { invalidParameterFailure } from './responses';

/** Options on the panel for what the cloud offers to the app. The first option of each list is the default. */
export const SUPPLY_OPTIONS = {
  /** "always newer" offers a newer version than the installed one each time, so that updates can be repeated. */
  firmware: ['newest release', 'always newer', 'none'],
  assistanceData: ['complete', 'cut off'],
  appInStore: ['this version', 'newer version'],
} as const;

export type Supplies = { [Name in keyof typeof SUPPLY_OPTIONS]: (typeof SUPPLY_OPTIONS)[Name][number] };

export function createDefaultSupplies(): Supplies {
  return { firmware: 'newest release', assistanceData: 'complete', appInStore: 'this version' };
}

export function readSupplies(input: Record<string, unknown>): Partial<Supplies> {
  for (const [name, option] of Object.entries(input)) {
    const options: readonly unknown[] = SUPPLY_OPTIONS[name as keyof Supplies] ?? [];
    if (!options.includes(option)) throw invalidParameterFailure(name);
  }
  return input as Partial<Supplies>;
}
