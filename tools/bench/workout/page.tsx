import { createRoot } from 'react-dom/client';
import { getPositionAfter } from '../../../sim/watch/route';
import { DynamicsProvider, useDynamicsContext } from '../../../src/app/context/dynamics';
import { OverlayHost } from '../../../src/app/widgets/overlay/OverlayHost';
import type { LoginInfo } from '../../../src/cloud/loginInfo';
import { appEvents } from '../../../src/platform/events';
import { Iot } from '../../../src/platform/native/Iot';
import { SafeArea } from '../../../src/root/SafeArea';
import { ExerciseDurationView } from '../../../src/workout/run/ExerciseDurationView';
import type { ExerciseDurationParams } from '../../../src/workout/run/WorkoutModel';
import { SetTargetType } from '../../../src/workout/SetTargetType';
import { createFakeNavigation } from '../createFakeNavigation';

const METRES_PER_SECOND = 2.8;

const params: ExerciseDurationParams = {
  selectSport: { title: 'Outdoor run', key: '02' },
  topSelectIndex: 1,
  sceneSelectType: 0,
  isIndoor: 'outdoor',
  loginInfo: { userVO: { userId: 1 } } as LoginInfo,
  findVoice: false,
  voiceBroadcast: false,
  topSelectType: SetTargetType.distanceTarget,
  distanceValue: '10.0',
  timValue: '5.0',
  caloryValue: '1,000',
};
const navigation = createFakeNavigation(params);

function Workout() {
  const { language, theme, config } = useDynamicsContext();
  const windowSize = { width: 390, height: 844, scale: 1, fontScale: 1 };
  const size = { screen: windowSize, window: windowSize, statusHeight: 0, bottomHeight: 0 };
  return <ExerciseDurationView navigation={navigation} screenProps={{ language, theme, config, size }} />;
}

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

const hasWorkoutStarted = () => document.body.textContent.includes('00:00:01');

/** Resolves when React has finished its pending work. */
const waitForReact = () =>
  new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => resolve();
    port2.postMessage(null);
  });

const referenceNumbers = Float64Array.from({ length: 1000 }, (_, index) => Math.sin(index));
const sortedNumbers = new Float64Array(referenceNumbers.length);

/**
 * Returns the milliseconds for a fixed amount of work. It takes about as long as the app's work for one second of a
 * workout, and only depends on the machine.
 */
function measureReferenceWork(): number {
  const start = performance.now();
  for (let round = 0; round < 25; round++) {
    sortedNumbers.set(referenceNumbers);
    sortedNumbers.sort();
  }
  return performance.now() - start;
}

/** Times for one second of the workout, in milliseconds. */
interface WorkMeasurement {
  appMs: number;
  referenceMs: number;
}

/** Simulates a run. Returns how long the app works for each second of it. */
async function runWorkout(seconds: number): Promise<WorkMeasurement[]> {
  // Turn off the locations of the simulated phone, because this run has its own.
  Iot.appManager.startOrStop = async () => undefined;
  createRoot(document.getElementById('root') as HTMLElement).render(
    <SafeArea>
      <DynamicsProvider>
        <OverlayHost>
          <Workout />
        </OverlayHost>
      </DynamicsProvider>
    </SafeArea>,
  );
  while (!hasWorkoutStarted() || !document.querySelector('.maplibregl-canvas')) await wait(100);
  // Don't draw the map. Without a graphics card, this would take longer than everything that is measured.
  globalThis.requestAnimationFrame = () => 0;
  const measurements: WorkMeasurement[] = [];
  for (let second = 1; second <= seconds; second++) {
    const { latitude, longitude } = getPositionAfter(second * METRES_PER_SECOND);
    const location = { mLatitude: latitude, mLongitude: longitude, timeStamp: second, mAccuracy: 6 };
    const start = performance.now();
    const steps = Math.round(second * 2.7);
    appEvents.emit('LocationEvent', { location: JSON.stringify(location), sportTimes: second, steps });
    await waitForReact();
    const appMs = performance.now() - start;
    measurements.push({ appMs, referenceMs: measureReferenceWork() });
  }
  return measurements;
}

export type RunWorkout = typeof runWorkout;
Object.assign(globalThis, { runWorkout });
