export interface GpsPosition {
  latitude: number;
  longitude: number;
}

const EARTH_RADIUS_METRES = 6_371_008.8;
/** A detour longer than this to a single position, and back to where the way goes on, is a slip of the receiver. */
const SLIP_METRES = 1000;
const SLIP_RATIO = 5;

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Makes raw positions fit to be drawn and measured. The maps draw them by their plain coordinates. */
export class GpsCorrector {
  private static instance: GpsCorrector | undefined;

  static getInstance(): GpsCorrector {
    GpsCorrector.instance ??= new GpsCorrector();
    return GpsCorrector.instance;
  }

  _onTransForm(latitude: number, longitude: number): { lat: number; lon: number } {
    return { lat: latitude, lon: longitude };
  }

  /** Metres along the ground. */
  _onGetDistance(latitude1: number, longitude1: number, latitude2: number, longitude2: number): number {
    const height = Math.sin(radians(latitude2 - latitude1) / 2) ** 2;
    const width = Math.sin(radians(longitude2 - longitude1) / 2) ** 2;
    const chord = height + Math.cos(radians(latitude1)) * Math.cos(radians(latitude2)) * width;
    return 2 * EARTH_RADIUS_METRES * Math.asin(Math.min(1, Math.sqrt(chord)));
  }

  /** The line without the positions to which it only jumps and at once returns. A corrected line stays as it is. */
  _onCorrectLine<Position extends GpsPosition>(line: readonly Position[]): Position[] {
    const corrected: Position[] = [];
    for (const position of line) this.extendLine(corrected, position);
    return corrected;
  }

  /** Leads a corrected line on to a position, which may tell that the ones before it were slips. */
  extendLine<Position extends GpsPosition>(line: Position[], position: Position): void {
    while (this.isSlip(line.at(-2), line.at(-1), position)) line.pop();
    line.push(position);
  }

  private isSlip(
    before: GpsPosition | undefined,
    position: GpsPosition | undefined,
    after: GpsPosition,
  ): boolean {
    if (!before || !position) return false;
    const detour = this.distance(before, position) + this.distance(position, after);
    return detour >= SLIP_METRES && detour >= SLIP_RATIO * this.distance(before, after);
  }

  private distance(from: GpsPosition, to: GpsPosition): number {
    return this._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
