import type { Color } from './colors';
import { type GlyphOptions, glyph, type Picture } from './picture';

/** Glyphs of rows and cards. */
export const icon = (name: string, color: Color = 'foreground'): Picture => glyph(name, { size: 24, color });

/** Buttons of the screen header: a large touch area around a glyph of 24. */
export const headerButton = (name: string, color: Color = 'foreground'): Picture =>
  glyph(name, { size: 56, glyphSize: 24, color });

/** A sign on a filled disc, as notification sources and permission guides show it. */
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

/** Round buttons of the running workout. */
export const workoutButton = (name: string, color: Color, background: Color): Picture =>
  glyph(name, { size: 96, glyphSize: 48, color, background: { color: background } });
