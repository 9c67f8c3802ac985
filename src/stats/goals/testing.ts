/**
 * Returns the percentages of the goals for calories, exercise time and standing up that each group of rings shows. This
 * is the order of the rings from outside to inside.
 */
export function getRingPercentages(container: ParentNode = document): string[] {
  const groups = [...container.querySelectorAll('svg')].map((svg) => [
    ...svg.querySelectorAll('path[stroke-width]'),
  ]);
  return groups
    .filter((paths) => paths.length >= 3)
    .map((paths) => {
      const arcs = paths.map((path) => {
        const [centerX = 0, top = 0, radius = 0, , , , , x = 0, y = 0] = (path.getAttribute('d') ?? '')
          .split(' ')
          .map(Number)
          .filter((value) => !Number.isNaN(value));
        const degrees = (Math.atan2(x - centerX, top + radius - y) * 180) / Math.PI;
        return { radius, degrees: (degrees + 360) % 360 };
      });
      const [tracks, reachedArcs] = [arcs.slice(0, 3), arcs.slice(3)];
      return tracks
        .map((track) => {
          const reached = reachedArcs.find(({ radius }) => radius === track.radius)?.degrees ?? 0;
          return Math.round((reached / track.degrees) * 100);
        })
        .join(' ');
    });
}
