const { systemClock, ...others } = jest.requireActual<typeof import('../clock')>('../clock');

const startNoTimer = () => 0;

/** As on a phone whose display is off, only the timers of `backgroundClock` run. */
module.exports = {
  ...others,
  backgroundClock: systemClock,
  systemClock: { ...systemClock, setTimeout: startNoTimer, setInterval: startNoTimer },
};
