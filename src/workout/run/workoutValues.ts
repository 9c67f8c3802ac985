import { padTwoDigits } from '../../platform/dates/calendar';
import { convertPace, convertSpeed } from '../../platform/distances';
import type { MovementType } from '../phoneSports';

/** What the figures of a workout depend on. A height or weight of 0 is not known. */
export interface BodyMeasurements {
  /** 0 male. */
  readonly gender: number;
  /** Centimetres. */
  readonly height: number;
  /** Kilograms. */
  readonly weight: number;
}

export const UNKNOWN_BODY: BodyMeasurements = { gender: 0, height: 0, weight: 0 };

const DEFAULT_STEP_METRES = 0.6;
const DEFAULT_WEIGHT_KG = 50;
const SECONDS_PER_HOUR = 3600;

/** Centimetres of one step. */
export function getStepLengthCm({ gender, height }: BodyMeasurements): number {
  const [square, linear, constant] = gender === 0 ? [0.0000248, 0.00845, 1.132] : [0.0000243, 0.00795, 1.045];
  return (square * height ** 2 - linear * height + constant) * height;
}

const getStepLengthKm = (body: BodyMeasurements) =>
  (body.height === 0 ? DEFAULT_STEP_METRES : getStepLengthCm(body) / 100) / 1000;

export const stepsToKm = (steps: number, body: BodyMeasurements) => steps * getStepLengthKm(body);

/** How many steps such a way takes, where nobody has counted them. */
export const kmToSteps = (distanceKm: number, body: BodyMeasurements) => distanceKm / getStepLengthKm(body);

/** Kilocalories of those steps. */
export function stepsToCalories(steps: number, body: BodyMeasurements): number {
  if (body.weight === 0 || body.height === 0)
    return (steps * DEFAULT_STEP_METRES * DEFAULT_WEIGHT_KG * 1.036) / 1000;
  return (0.8214 * ((steps * getStepLengthCm(body)) / 100) * body.weight) / 1000;
}

/** Kilocalories of a ride. */
export function cyclingKmToCalories(distanceKm: number, { weight }: BodyMeasurements): number {
  return 0.6042 * distanceKm * (weight || DEFAULT_WEIGHT_KG);
}

/** Seconds a kilometre; none without a way or a time. */
export function getPace(distanceKm: number, seconds: number): number | undefined {
  return distanceKm > 0 && seconds > 0 ? seconds / distanceKm : undefined;
}

/** As 5'30", for a kilometre or a mile. */
export function formatPace(secondsPerKm: number | undefined): string {
  if (secondsPerKm === undefined) return '0';
  const pace = convertPace(secondsPerKm);
  const minutes = Math.floor(pace / 60);
  return `${minutes}'${padTwoDigits(Math.floor(pace - minutes * 60))}"`;
}

/** Kilometres or miles an hour. */
export function formatSpeed(distanceKm: number, seconds: number): string {
  if (seconds === 0) return '0';
  return String(convertSpeed((distanceKm / (seconds / SECONDS_PER_HOUR)).toFixed(2)));
}

/** Pace or speed since the start, as the sport is measured. */
export const formatAverageSpeed = (movement: MovementType, distanceKm: number, seconds: number) =>
  movement === 'walk' ? formatPace(getPace(distanceKm, seconds)) : formatSpeed(distanceKm, seconds);

/** The linked watch tells metres an hour of a ride or climb, and seconds a kilometre of everything else. */
export function formatWatchSpeed(value: number, isPace: boolean): string {
  if (value === 0) return '0';
  if (!isPace) return String(convertSpeed(value / 1000));
  const pace = convertPace(value);
  return `${padTwoDigits(Math.floor(pace / 60))}'${padTwoDigits(pace % 60)}''`;
}

/** As 01:05:09; hours are never cut. */
export function formatDuration(seconds: number): string {
  const hours = Math.floor(seconds / SECONDS_PER_HOUR);
  const minutes = Math.floor((seconds % SECONDS_PER_HOUR) / 60);
  return [hours, minutes, seconds % 60].map(padTwoDigits).join(':');
}
