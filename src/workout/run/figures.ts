import { padTwoDigits } from '../../platform/dates/calendar';
import { convertPace, convertSpeed } from '../../platform/distances';
import type { Movement } from '../outdoorSports';

/** What the figures of a workout depend on. A height or weight of 0 is not known. */
export interface Body {
  /** 0 male. */
  readonly gender: number;
  /** Centimetres. */
  readonly height: number;
  /** Kilograms. */
  readonly weight: number;
}

export const UNKNOWN_BODY: Body = { gender: 0, height: 0, weight: 0 };

const USUAL_STEP_METRES = 0.6;
const USUAL_WEIGHT = 50;
const SECONDS_AN_HOUR = 3600;

/** Centimetres of one step. */
export function stride({ gender, height }: Body): number {
  const [square, linear, constant] = gender === 0 ? [0.0000248, 0.00845, 1.132] : [0.0000243, 0.00795, 1.045];
  return (square * height ** 2 - linear * height + constant) * height;
}

const stepInKm = (body: Body) => (body.height === 0 ? USUAL_STEP_METRES : stride(body) / 100) / 1000;

export const stepsToKm = (steps: number, body: Body) => steps * stepInKm(body);

/** How many steps such a way takes, where nobody has counted them. */
export const kmToSteps = (distanceKm: number, body: Body) => distanceKm / stepInKm(body);

/** Kilocalories of those steps. */
export function stepsToCalories(steps: number, body: Body): number {
  if (body.weight === 0 || body.height === 0)
    return (steps * USUAL_STEP_METRES * USUAL_WEIGHT * 1.036) / 1000;
  return (0.8214 * ((steps * stride(body)) / 100) * body.weight) / 1000;
}

/** Kilocalories of a ride. */
export function rideToCalories(distanceKm: number, { weight }: Body): number {
  return 0.6042 * distanceKm * (weight || USUAL_WEIGHT);
}

/** Seconds a kilometre; none without a way or a time. */
export function paceOf(distanceKm: number, seconds: number): number | undefined {
  return distanceKm > 0 && seconds > 0 ? seconds / distanceKm : undefined;
}

/** As 5'30", for a kilometre or a mile. */
export function paceText(secondsAKm: number | undefined): string {
  if (secondsAKm === undefined) return '0';
  const pace = convertPace(secondsAKm);
  const minutes = Math.floor(pace / 60);
  return `${minutes}'${padTwoDigits(Math.floor(pace - minutes * 60))}"`;
}

/** Kilometres or miles an hour. */
export function speedText(distanceKm: number, seconds: number): string {
  if (seconds === 0) return '0';
  return String(convertSpeed((distanceKm / (seconds / SECONDS_AN_HOUR)).toFixed(2)));
}

/** Pace or speed since the start, as the sport is measured. */
export const averageSpeed = (movement: Movement, distanceKm: number, seconds: number) =>
  movement === 'walk' ? paceText(paceOf(distanceKm, seconds)) : speedText(distanceKm, seconds);

/** The linked watch tells metres an hour of a ride or climb, and seconds a kilometre of everything else. */
export function watchSpeedText(value: number, isPace: boolean): string {
  if (value === 0) return '0';
  if (!isPace) return String(convertSpeed(value / 1000));
  const pace = convertPace(value);
  return `${padTwoDigits(Math.floor(pace / 60))}'${padTwoDigits(pace % 60)}''`;
}

/** As 01:05:09; hours are never cut. */
export function durationText(seconds: number): string {
  const hours = Math.floor(seconds / SECONDS_AN_HOUR);
  const minutes = Math.floor((seconds % SECONDS_AN_HOUR) / 60);
  return [hours, minutes, seconds % 60].map(padTwoDigits).join(':');
}
