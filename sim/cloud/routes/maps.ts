import type { FastifyInstance } from 'fastify';
import { type TownTheme, townStyle } from '../town/style';

const themes: readonly TownTheme[] = ['light', 'dark'];

/** Stands for the provider of maps. */
export function addMaps(app: FastifyInstance): void {
  for (const theme of themes) {
    app.get(`/map/${theme}.json`, async () => townStyle(theme));
  }
}
