export interface GpsPosition {
  latitude: number;
  longitude: number;
}

/** Phones and watches report 0/0 while they don't know their position. This is a place in the Atlantic. */
export const isKnownPosition = ({ latitude, longitude }: GpsPosition) => latitude !== 0 || longitude !== 0;

const EARTH_RADIUS_METRES = 6_371_008.8;

const toRadians = (degrees: number) => (degrees * Math.PI) / 180;

/** Converts positions and measures distances. */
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
}
