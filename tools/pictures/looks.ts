import { type GlyphLook, glyph, type Picture } from './picture';
import type { Colour } from './tones';

/** Glyphs of rows and cards. */
export const icon = (name: string, colour: Colour = 'ink'): Picture => glyph(name, { size: 24, colour });

/** Buttons of the screen header: a large touch area around a glyph of 24. */
export const headerButton = (name: string, colour: Colour = 'ink'): Picture =>
  glyph(name, { size: 56, glyph: 24, colour });

/** A sign on a filled disc, as notification sources and permission guides show it. */
export const disc = (name: string, plate: Colour, look: Partial<GlyphLook> = {}): Picture => {
  const size = look.size ?? 32;
  return glyph(name, { size, fit: size * 0.56, colour: 'white', plate: { colour: plate }, ...look });
};

/** Round buttons of the running workout. */
export const workoutButton = (name: string, colour: Colour, plate: Colour): Picture =>
  glyph(name, { size: 96, glyph: 48, colour, plate: { colour: plate } });
