import type { FastifyInstance } from 'fastify';
import { createTownStyle, type TownTheme } from '../town/style';

const themes: readonly TownTheme[] = ['light', 'dark'];

/** Stands for the provider of maps. */
export function addMapRoutes(app: FastifyInstance): void {
  for (const theme of themes) {
    app.get(`/map/${theme}.json`, async () => createTownStyle(theme));
  }
}
