import { padTwoDigits } from '../../platform/dates/calendar';
import { convertPaceToUserUnit, convertSpeedToUserUnit } from '../../platform/distances';
import type { MovementType } from '../phoneSports';

/** The measurements that calories and step length depend on. Height and weight are 0 if they aren't known. */
export interface BodyMeasurements {
  /** 0 is male. */
  readonly gender: number;
  /** Height in centimetres. */
  readonly height: number;
  /** Weight in kilograms. */
  readonly weight: number;
}

export const UNKNOWN_BODY_MEASUREMENTS: BodyMeasurements = { gender: 0, height: 0, weight: 0 };

const DEFAULT_STEP_METRES = 0.6;
const DEFAULT_WEIGHT_KG = 50;
const SECONDS_PER_HOUR = 3600;

/** Shorter distances are too inaccurate to show a pace. They may even be caused by inaccurate GPS positions. */
export const MIN_DISTANCE_KM = 0.01;

export function getStepLengthCm({ gender, height }: BodyMeasurements): number {
  const [square, linear, constant] = gender === 0 ? [0.0000248, 0.00845, 1.132] : [0.0000243, 0.00795, 1.045];
  return (square * height ** 2 - linear * height + constant) * height;
}

const getStepLengthKm = (bodyMeasurements: BodyMeasurements) =>
  (bodyMeasurements.height === 0 ? DEFAULT_STEP_METRES : getStepLengthCm(bodyMeasurements) / 100) / 1000;

export const stepsToKm = (steps: number, bodyMeasurements: BodyMeasurements) =>
  steps * getStepLengthKm(bodyMeasurements);

/** Estimates the number of steps for a distance if there is no step counter. */
export const kmToSteps = (distanceKm: number, bodyMeasurements: BodyMeasurements) =>
  distanceKm / getStepLengthKm(bodyMeasurements);

/** Returns the kilocalories burned by this number of steps. */
export function stepsToCalories(steps: number, bodyMeasurements: BodyMeasurements): number {
  if (bodyMeasurements.weight === 0 || bodyMeasurements.height === 0)
    return (steps * DEFAULT_STEP_METRES * DEFAULT_WEIGHT_KG * 1.036) / 1000;
  return (0.8214 * ((steps * getStepLengthCm(bodyMeasurements)) / 100) * bodyMeasurements.weight) / 1000;
}

/** Returns the kilocalories burned by a bike ride. */
export function cyclingKmToCalories(distanceKm: number, { weight }: BodyMeasurements): number {
  return 0.6042 * distanceKm * (weight || DEFAULT_WEIGHT_KG);
}

/** Returns the pace in seconds per kilometre, or undefined without a distance or duration. */
export function getPace(distanceKm: number, seconds: number): number | undefined {
  return distanceKm > 0 && seconds > 0 ? seconds / distanceKm : undefined;
}

/** Formats the pace as 5'30", per kilometre or mile. */
export function formatPace(secondsPerKm: number | undefined): string {
  if (secondsPerKm === undefined) return '0';
  const pace = convertPaceToUserUnit(secondsPerKm);
  const minutes = Math.floor(pace / 60);
  return `${minutes}'${padTwoDigits(Math.floor(pace - minutes * 60))}"`;
}

/** Formats the speed in kilometres or miles per hour. */
export function formatSpeed(distanceKm: number, seconds: number): string {
  if (seconds === 0) return '0';
  return String(convertSpeedToUserUnit((distanceKm / (seconds / SECONDS_PER_HOUR)).toFixed(2)));
}

/** Formats the average pace for sports on foot, and the average speed for climbs and rides. */
export function formatAverageSpeed(movement: MovementType, distanceKm: number, seconds: number): string {
  if (movement !== 'walk') return formatSpeed(distanceKm, seconds);
  return formatPace(distanceKm < MIN_DISTANCE_KM ? undefined : getPace(distanceKm, seconds));
}

/**
 * Formats the speed or pace from the watch. It sends metres per hour for rides and climbs, and seconds per kilometre
 * for all other sports.
 */
export function formatWatchSpeed(value: number, isPace: boolean): string {
  if (value === 0) return '0';
  if (!isPace) return String(convertSpeedToUserUnit(value / 1000));
  const pace = convertPaceToUserUnit(value);
  return `${padTwoDigits(Math.floor(pace / 60))}'${padTwoDigits(pace % 60)}''`;
}

/** Formats a duration as 01:05:09. There can be more than 99 hours. */
export function formatDuration(seconds: number): string {
  const hours = Math.floor(seconds / SECONDS_PER_HOUR);
  const minutes = Math.floor((seconds % SECONDS_PER_HOUR) / 60);
  return [hours, minutes, seconds % 60].map(padTwoDigits).join(':');
}
