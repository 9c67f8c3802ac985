import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import type { Services } from '../services';

/**
 * The watch that the panel controls: the one that is waiting for a confirmation, or was selected, or was connected
 * last.
 */
export class SelectedWatch {
  private selectedMac = '';
  private lastConnectedMac = '';

  constructor(private readonly services: Services) {}

  get current(): SimulatedWatch {
    const { simulation, connector } = this.services;
    this.selectNewlyConnectedWatch();
    const mac = connector.macAwaitingConfirmation ?? (this.selectedMac || this.lastConnectedMac);
    return simulation.findWatch(mac) ?? (simulation.watches[0] as SimulatedWatch);
  }

  select(mac: string): void {
    this.selectNewlyConnectedWatch();
    this.selectedMac = mac;
  }

  /** Selects a watch when it connects. A watch that disconnects stays selected, so that the user can bring it back. */
  private selectNewlyConnectedWatch(): void {
    const [mac] = this.services.simulation.connections.connectedMacs;
    if (!mac || mac === this.lastConnectedMac) return;
    this.lastConnectedMac = mac;
    this.selectedMac = '';
  }
}
