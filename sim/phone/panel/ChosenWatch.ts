import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import type { Services } from '../services';

/** The watch that the panel is about: the one that asks, or was picked, or was connected last. */
export class ChosenWatch {
  private picked = '';
  private connected = '';

  constructor(private readonly services: Services) {}

  get current(): SimulatedWatch {
    const { simulation, binder } = this.services;
    this.followLinks();
    const mac = binder.asking ?? (this.picked || this.connected);
    return simulation.watchNamed(mac) ?? (simulation.watches[0] as SimulatedWatch);
  }

  pick(mac: string): void {
    this.followLinks();
    this.picked = mac;
  }

  /** Who takes a watch away wants to bring the same one back: a link that ends changes nothing. */
  private followLinks(): void {
    const [mac] = this.services.simulation.links.macs;
    if (!mac || mac === this.connected) return;
    this.connected = mac;
    this.picked = '';
  }
}
