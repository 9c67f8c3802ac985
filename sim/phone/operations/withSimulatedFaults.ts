import { FAILURE_CODES_BY_MODE, type FailureMode, OperationFailure } from '../failures';
import type { Simulation } from '../Simulation';

type Operation = (...args: never[]) => unknown;

function failOperation(name: string, mode: FailureMode): Promise<never> {
  const code = FAILURE_CODES_BY_MODE[mode];
  if (code) throw new OperationFailure(code, `${name} failed`);
  return new Promise(() => undefined);
}

/**
 * Wraps the operations of a native module. They wait until the state of the simulation is loaded, and the panel can
 * delay them or make them fail.
 */
export function withSimulatedFaults<Module extends object>(
  simulation: Simulation,
  operations: Module,
): Module {
  const wrapOperation = (name: string, operation: Operation) => {
    return async (...args: never[]) => {
      await simulation.whenReady;
      const { delayMs, failureModes } = simulation.faults;
      if (delayMs > 0)
        await new Promise<void>((resolve) => simulation.environment.clock.setTimeout(resolve, delayMs));
      const failureMode = failureModes.get(name);
      if (failureMode) await failOperation(name, failureMode);
      return simulation.toSelectedFormat(name, await operation(...args));
    };
  };
  return Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [
      name,
      wrapOperation(name, operation as Operation),
    ]),
  ) as Module;
}
