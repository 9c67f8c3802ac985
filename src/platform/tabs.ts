import { randomUuid } from './randomUuid';

/** A phone runs the app once. In a browser several tabs may do so, which share all that is stored. */
export const thisTab = randomUuid();

export const isTabOpen = async (tab: string): Promise<boolean> => tab === thisTab;

/** Does the work while no other tab does any by that name. */
export const inOneTab = <Result>(_name: string, work: () => Promise<Result>): Promise<Result> => work();
