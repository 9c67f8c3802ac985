import type { Color } from './colors';
import { type GlyphOptions, glyph, type Picture } from './picture';

/** An icon on a list row or a card. */
export const icon = (name: string, color: Color = 'foreground'): Picture => glyph(name, { size: 24, color });

/** A button of the screen header: an icon of 24 points in a large touch area. */
export const headerButton = (name: string, color: Color = 'foreground'): Picture =>
  glyph(name, { size: 56, glyphSize: 24, color });

/** An icon on a filled circle, for example for an app that sends notifications. */
export const iconOnCircle = (
  name: string,
  background: Color,
  options: Partial<GlyphOptions> = {},
): Picture => {
  const size = options.size ?? 32;
  return glyph(name, {
    size,
    visibleSize: size * 0.56,
    color: 'white',
    background: { color: background },
    ...options,
  });
};

/** A round button on the screen of a running workout. */
export const workoutButton = (name: string, color: Color, background: Color): Picture =>
  glyph(name, { size: 96, glyphSize: 48, color, background: { color: background } });
