import { FAILING, type Failing, Refusal } from '../failures';
import type { Simulation } from '../Simulation';

type Operation = (...args: never[]) => unknown;

function fail(name: string, way: Failing): Promise<never> {
  const code = FAILING[way];
  if (code) throw new Refusal(code, `${name} failed`);
  return new Promise(() => undefined);
}

/**
 * The operations of a module as the app calls them: they wait until the simulation has its state back, and
 * the panel can slow them down or make them fail. Those that give no result go straight through.
 */
export function answering<Module extends object>(simulation: Simulation, operations: Module): Module {
  const answer = (name: string, operation: Operation) => {
    return async (...args: never[]) => {
      await simulation.isReady;
      const { delay, failing } = simulation.faults;
      if (delay > 0) await new Promise<void>((done) => simulation.around.clock.setTimeout(done, delay));
      const way = failing.get(name);
      if (way) await fail(name, way);
      return simulation.say(name, await operation(...args));
    };
  };
  return Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [name, answer(name, operation as Operation)]),
  ) as Module;
}
