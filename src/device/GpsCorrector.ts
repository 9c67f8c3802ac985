export interface GpsPosition {
  latitude: number;
  longitude: number;
}

/** Phones and watches report 0/0 while they don't know their position. This is a place in the Atlantic. */
export const isKnownPosition = ({ latitude, longitude }: GpsPosition) => latitude !== 0 || longitude !== 0;

const EARTH_RADIUS_METRES = 6_371_008.8;
/**
 * A single position is an error of the GPS receiver if it causes a detour of at least this length. The detour must also
 * be at least `MIN_OUTLIER_DETOUR_RATIO` times as long as the direct distance.
 */
const MIN_OUTLIER_DETOUR_METRES = 1000;
const MIN_OUTLIER_DETOUR_RATIO = 5;

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Removes GPS errors from a track and measures distances. */
export class GpsCorrector {
  private static instance: GpsCorrector | undefined;

  static getInstance(): GpsCorrector {
    GpsCorrector.instance ??= new GpsCorrector();
    return GpsCorrector.instance;
  }

  /** Returns the coordinates unchanged, because the maps use the same system. */
  _onTransForm(latitude: number, longitude: number): { lat: number; lon: number } {
    return { lat: latitude, lon: longitude };
  }

  /** Returns the distance in metres. */
  _onGetDistance(latitude1: number, longitude1: number, latitude2: number, longitude2: number): number {
    const latitudeTerm = Math.sin(toRadians(latitude2 - latitude1) / 2) ** 2;
    const longitudeTerm = Math.sin(toRadians(longitude2 - longitude1) / 2) ** 2;
    const haversine =
      latitudeTerm + Math.cos(toRadians(latitude1)) * Math.cos(toRadians(latitude2)) * longitudeTerm;
    return 2 * EARTH_RADIUS_METRES * Math.asin(Math.min(1, Math.sqrt(haversine)));
  }

  /**
   * Removes single positions that are far from both of their neighbours. A corrected track stays the same if it's
   * corrected again.
   */
  _onCorrectLine<Position extends GpsPosition>(positions: readonly Position[]): Position[] {
    const correctedPositions: Position[] = [];
    for (const position of positions) this.addPosition(correctedPositions, position);
    return correctedPositions;
  }

  /**
   * Adds a position to a corrected track. Removes the previous positions if the new one shows that they were errors.
   */
  addPosition<Position extends GpsPosition>(correctedPositions: Position[], position: Position): void {
    while (this.isOutlier(correctedPositions.at(-2), correctedPositions.at(-1), position))
      correctedPositions.pop();
    correctedPositions.push(position);
  }

  private isOutlier(
    previous: GpsPosition | undefined,
    position: GpsPosition | undefined,
    next: GpsPosition,
  ): boolean {
    if (!previous || !position) return false;
    const detourMetres = this.getDistance(previous, position) + this.getDistance(position, next);
    return (
      detourMetres >= MIN_OUTLIER_DETOUR_METRES &&
      detourMetres >= MIN_OUTLIER_DETOUR_RATIO * this.getDistance(previous, next)
    );
  }

  private getDistance(from: GpsPosition, to: GpsPosition): number {
    return this._onGetDistance(from.latitude, from.longitude, to.latitude, to.longitude);
  }
}
