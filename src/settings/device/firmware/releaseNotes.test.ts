/*
 * Checks that each language gets only its own notes, and that untagged text counts as English.
 */
import { getReleaseNotes } from './releaseNotes';

/**
 * The ampersands and the line break show that the text isn't parsed as XML.
 */
const bothLanguages = '<en-US>Faster & longer</en-US>\n<zh-CN>更快 & 更长</zh-CN>';

it.each([
  ['both languages', bothLanguages, 'Faster & longer', '更快 & 更长'],
  ['one language', '<en-US>Faster</en-US>', 'Faster', ''],
  ['no language tags', 'Faster & longer', 'Faster & longer', ''],
  ['no notes', null, '', ''],
])('reads release notes with %s', (_, description, english, chinese) => {
  expect([getReleaseNotes('english', description), getReleaseNotes('chinese', description)]).toEqual([
    english,
    chinese,
  ]);
});
