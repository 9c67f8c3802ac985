/*
 * Makes a file from nothing but its name. The first pattern in KINDS that matches picks the
 * function, and the groups it captures become the arguments. An unknown colour, face or firmware
 * gives undefined, just like a name that matches no pattern.
 */
import { isFirstModel } from '../watch/models';
import { faceFile, facePng } from './faceFiles';
import { FACES } from './faces';
import { FIRMWARE } from './firmware';
import { png } from './pictures/render';
import { watchPicture } from './pictures/watch';
import { WATCH_COLORS } from './routes/catalogue';
import type { StoredFile } from './store/files';

function watch(pid = '', tag = ''): StoredFile | undefined {
  const colour = WATCH_COLORS[tag];
  if (!colour) return undefined;
  // The cache key contains both parts because the shape depends on the model and the colour on the
  // tag.
  const body = png(`watch-${pid}-${tag}`, () => watchPicture(!isFirstModel(pid), colour));
  return { type: 'image/png', body };
}

function face(id = '', kind = ''): StoredFile | undefined {
  const found = FACES.find((one) => one.id === Number(id));
  if (!found) return undefined;
  if (kind === '.bin') return { type: 'application/octet-stream', body: faceFile(found) };
  return { type: 'image/png', body: facePng(found, kind === '-dimmed.png') };
}

function firmware(pid = ''): StoredFile | undefined {
  const size = FIRMWARE[pid]?.size;
  // The buffer is filled by repeating the model's number: "12" at a size of 5 gives "12121". The
  // version in the name isn't captured, so it has no effect.
  return size === undefined ? undefined : { type: 'application/octet-stream', body: Buffer.alloc(size, pid) };
}

const KINDS: readonly [RegExp, (...parts: (string | undefined)[]) => StoredFile | undefined][] = [
  [/^watch-(\d+)-(\w\w)\.png$/, watch],
  [/^face-(\d+)(\.png|-dimmed\.png|\.bin)$/, face],
  [/^firmware-(\d+)-[\d.]+\.bin$/, firmware],
];

/** Files that nobody uploaded: the maker's own pictures, faces and firmware. */
export function madeFile(name: string): StoredFile | undefined {
  for (const [pattern, make] of KINDS) {
    const match = pattern.exec(name);
    // The full match is dropped: "face-7-dimmed.png" calls face('7', '-dimmed.png').
    if (match) return make(...match.slice(1));
  }
  return undefined;
}
