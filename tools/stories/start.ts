import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import fastifyStatic from '@fastify/static';
import fastify from 'fastify';
import { runExpo } from '../expo';

/**
 * Serves a page for looking at what the screens are made of, which is no part of the app:
 * `npx tsx tools/stories/start.ts`, then "/?story=widgets" (index.tsx names the others), with "&long=1" for
 * long texts, and "&dark=1", "&locale=de" and "&width=320" as for the simulated phone.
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
  const options = ['--platform', 'web', '--dev', 'false', '--assets-dest', outputFolder];
  const files = [
    '--entry-file',
    'tools/stories/index.tsx',
    '--bundle-output',
    join(outputFolder, 'stories.js'),
  ];
  runExpo(projectFolder, ['export:embed', ...options, ...files]);
  writeFileSync(join(outputFolder, 'index.html'), html);
}

bundleStories();
const server = fastify();
server.register(fastifyStatic, { root: outputFolder });
void server.listen({ port }).then(() => console.log(`Stories: http://localhost:${port}`));
