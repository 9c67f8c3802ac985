/*
 * Builds the phone's services around one simulation and hands them out as a single object.
 * Services that work together get the same instance: `recordSync` writes through the shared
 * `pendingRecords`, `transfers` uses that `recordSync`, and `bluetooth` uses the connector that
 * callers see.
 */
import { AppLog } from './AppLog';
import { BluetoothAdapter } from './BluetoothAdapter';
import { FileTransfers } from './FileTransfers';
import { JoinedWorkout } from './JoinedWorkout';
import { PendingRecords } from './PendingRecords';
import { PhoneMotion } from './PhoneMotion';
import { PhoneUser } from './PhoneUser';
import { PushConnection } from './PushConnection';
import { RecordSync } from './RecordSync';
import { Scanner } from './Scanner';
import type { Simulation } from './Simulation';
import { WatchConnector } from './WatchConnector';
import { WorkoutOutput } from './WorkoutOutput';

/** Creates the services that the phone's operations and the panel use. */
export function createServices(simulation: Simulation) {
  // These three come first because others take them as arguments. A second instance would keep its
  // own state, apart from the one in the returned object.
  const pendingRecords = new PendingRecords(simulation);
  const recordSync = new RecordSync(simulation, pendingRecords);
  const connector = new WatchConnector(simulation);
  return {
    simulation,
    pendingRecords,
    recordSync,
    connector,
    scanner: new Scanner(simulation),
    transfers: new FileTransfers(simulation, recordSync),
    joinedWorkout: new JoinedWorkout(simulation),
    motion: new PhoneMotion(simulation),
    workoutOutput: new WorkoutOutput(simulation.environment.speech),
    pushConnection: new PushConnection(simulation),
    bluetooth: new BluetoothAdapter(simulation, connector),
    user: new PhoneUser(simulation),
    appLog: new AppLog(simulation),
    /** Called with the text of each QR code that the camera sees. */
    qrCodeListeners: new Set<(code: string) => void>(),
  };
}

/**
 * Follows the returned object, so a service added there is part of the type at once.
 */
export type Services = ReturnType<typeof createServices>;
