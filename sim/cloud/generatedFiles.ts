/*
 * Creates files from their names when they are requested, so they needn't be stored.
 * `generateFile` finds the first pattern that fits the name and passes the captured parts to its
 * generator. A name that fits no pattern, or that names an unknown colour, face or model, gives
 * undefined.
 */
import { isFirstModel } from '../watch/watchInfo';
import { createFaceFile, renderFacePng } from './faceFiles';
import { FACES } from './faces';
import { FIRMWARE } from './firmware';
import { renderPng } from './images/renderPng';
import { renderWatchSvg } from './images/renderWatchSvg';
import { WATCH_COLORS } from './routes/catalogue';
import type { StoredFile } from './store/files';

function createWatchImage(pid = '', colorCode = ''): StoredFile | undefined {
  const color = WATCH_COLORS[colorCode];
  if (!color) return undefined;
  const body = renderPng(`watch-${pid}-${colorCode}`, () => renderWatchSvg(!isFirstModel(pid), color));
  return { type: 'image/png', body };
}

function createFaceFileOrImage(id = '', suffix = ''): StoredFile | undefined {
  const face = FACES.find((candidate) => candidate.id === Number(id));
  if (!face) return undefined;
  if (suffix === '.bin') return { type: 'application/octet-stream', body: createFaceFile(face) };
  // The suffix is ".png" or "-dimmed.png" here, as the pattern allows no others.
  return { type: 'image/png', body: renderFacePng(face, suffix === '-dimmed.png') };
}

function createFirmwareFile(pid = ''): StoredFile | undefined {
  const size = FIRMWARE[pid]?.size;
  // The content is the model's ID, repeated until the size is reached.
  return size === undefined ? undefined : { type: 'application/octet-stream', body: Buffer.alloc(size, pid) };
}

/**
 * The groups of each pattern must stand in the order of the generator's parameters. The version in
 * a firmware name isn't captured, so every version gives the same file.
 */
const FILE_GENERATORS: readonly [RegExp, (...parts: (string | undefined)[]) => StoredFile | undefined][] = [
  [/^watch-(\d+)-(\w\w)\.png$/, createWatchImage],
  [/^face-(\d+)(\.png|-dimmed\.png|\.bin)$/, createFaceFileOrImage],
  [/^firmware-(\d+)-[\d.]+\.bin$/, createFirmwareFile],
];

/** Returns a file that the cloud generates: an image of a watch, a watch face or firmware. */
export function generateFile(name: string): StoredFile | undefined {
  for (const [pattern, createFile] of FILE_GENERATORS) {
    const match = pattern.exec(name);
    if (match) return createFile(...match.slice(1));
  }
  return undefined;
}
