/**
 * Returns the percentages that each group of rings shows, for example "50 100 25": the reached share of the goals for
 * calories, exercise time and standing up, which is the order of the rings from outside to inside.
 */
export function getRingPercentages(container: ParentNode = document): string[] {
  return [...container.querySelectorAll('svg')].flatMap((svg) => {
    const arcs = [...svg.querySelectorAll('path[stroke-width]')].map(parseArc);
    // The first three arcs are the tracks of the rings. A ring without progress has no other arc.
    const [tracks, reachedArcs] = [arcs.slice(0, 3), arcs.slice(3)];
    if (tracks.length < 3) return [];
    const percentages = tracks.map((track) => {
      const reachedArc = reachedArcs.find(({ radius }) => radius === track.radius);
      return Math.round(((reachedArc?.degrees ?? 0) / track.degrees) * 100);
    });
    return [percentages.join(' ')];
  });
}

/** Parses an arc that starts at the top. Its path is "M centerX top A radius radius 0 flag 1 endX endY". */
function parseArc(path: Element) {
  const numbers =
    path
      .getAttribute('d')
      ?.match(/[\d.]+/g)
      ?.map(Number) ?? [];
  const [centerX = 0, top = 0, radius = 0, , , , , endX = 0, endY = 0] = numbers;
  const degrees = (Math.atan2(endX - centerX, top + radius - endY) * 180) / Math.PI;
  return { radius, degrees: (degrees + 360) % 360 };
}
