import type { FastifyInstance } from 'fastify';
import { createTownStyle, type TownTheme } from '../town/style';

const themes: readonly TownTheme[] = ['light', 'dark'];

/** Adds the endpoints that stand in for a map provider. */
export function addMapRoutes(app: FastifyInstance): void {
  for (const theme of themes) {
    app.get(`/map/${theme}.json`, async () => createTownStyle(theme));
  }
}
