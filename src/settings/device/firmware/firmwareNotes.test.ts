/*
 * Covers notes in both languages, in one, without tags and missing, with "&" and a line break that
 * must not disturb the split.
 */
import { notesIn } from './firmwareNotes';

const both = '<en-US>Faster & longer</en-US>\n<zh-CN>更快 & 更长</zh-CN>';

it.each([
  ['both blocks', both, 'Faster & longer', '更快 & 更长'],
  ['one block', '<en-US>Faster</en-US>', 'Faster', ''],
  ['no tags', 'Faster & longer', 'Faster & longer', ''],
  ['no notes', null, '', ''],
])('reads notes with %s', (_, description, english, chinese) => {
  expect([notesIn('english', description), notesIn('chinese', description)]).toEqual([english, chinese]);
});
