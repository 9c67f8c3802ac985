const { systemClock, ...others } = jest.requireActual<typeof import('../clock')>('../clock');

const startNoTimer = () => 0;

/** The timers of `systemClock` don't run, as on an Android phone whose display is off. */
module.exports = {
  ...others,
  backgroundClock: systemClock,
  systemClock: { ...systemClock, setTimeout: startNoTimer, setInterval: startNoTimer },
};
