import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import { runExpo } from '../expo';

/**
 * Serves a page that shows the components of the screens. It isn't part of the app.
 *
 * Run `npx tsx tools/stories/start.ts` and open "/?story=widgets" (`index.tsx` lists the others). Add "&long=1" for
 * long texts. "&dark=1", "&locale=de" and "&width=320" work as for the simulated phone.
 */
const projectFolder = join(__dirname, '..', '..');
const outputFolder = process.env.STORIES_FOLDER ?? join(projectFolder, 'dist', 'stories');
const port = Number(process.env.PORT ?? 8790);

const html = `<!doctype html>
<meta charset="utf-8" />
<meta name="viewport" content="width=device-width, initial-scale=1" />
<title>Stories</title>
<style>html, body, #root { height: 100%; margin: 0; user-select: none } #root { display: flex }</style>
<div id="root"></div>
<script src="stories.js"></script>`;

function bundleStories(): void {
  mkdirSync(outputFolder, { recursive: true });
  const buildOptions = ['--platform', 'web', '--dev', 'false', '--assets-dest', outputFolder];
  const fileOptions = [
    '--entry-file',
    'tools/stories/index.tsx',
    '--bundle-output',
    join(outputFolder, 'stories.js'),
  ];
  runExpo(projectFolder, ['export:embed', ...buildOptions, ...fileOptions]);
  writeFileSync(join(outputFolder, 'index.html'), html);
}

console.log('Building…');
bundleStories();
const server = fastify();
server.register(fastifyStatic, { root: outputFolder });
void server.listen({ port }).then(() => console.log(`Stories: http://localhost:${port}`));
