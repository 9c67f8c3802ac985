/*
 * Turns findings into plain text: one line for a single finding, and a summary grouped by place
 * and then by translation keys. The summary is sorted at each level, so it doesn't depend on the
 * order in which parallel pages add findings.
 */
import type { Finding } from './checkTexts';

const getPlace = ({ screen, control }: Finding) => (control ? `${screen} > ${control}` : screen);

export const describeFinding = (finding: Finding): string => {
  const { language, width, os, text, problem, translationKeys } = finding;
  const columns = [`${language} ${width} ${os}`, getPlace(finding), `"${text}"`, problem];
  // Without keys, the last column is dropped. An empty text stays, as `""`.
  return [...columns, translationKeys.join(', ')].filter(Boolean).join(' | ');
};

/** Lists the translations that don't fit on each screen, with their texts in all languages. */
export function summarizeFindings(findings: readonly Finding[]): string {
  const findingsByPlace = groupBy(findings, getPlace);
  const sections = Object.keys(findingsByPlace)
    .sort()
    .map((place) => {
      // Texts without a known key are grouped by the text itself.
      const findingsByKey = groupBy(
        findingsByPlace[place] ?? [],
        ({ translationKeys, text }) => translationKeys.join(', ') || text,
      );
      const lines = Object.entries(findingsByKey).map(([key, group]) => `  ${key}: ${listTexts(group)}`);
      return [place, ...lines.sort()].join('\n');
    });
  return sections.join('\n\n');
}

/** Lists each text once, even if it doesn't fit on several phones. */
function listTexts(findings: readonly Finding[]): string {
  const texts = findings.map(({ language, text, problem }) => {
    // For the problem `broken word: Alarm`, this lists `Alarm` instead of the whole text.
    const [, brokenWord] = problem.split('broken word: ');
    return `${language} "${brokenWord ?? text}"`;
  });
  return [...new Set(texts)].sort().join(', ');
}

function groupBy<Item>(items: readonly Item[], getKey: (item: Item) => string): Record<string, Item[]> {
  const groups: Record<string, Item[]> = {};
  for (const item of items) {
    const key = getKey(item);
    groups[key] ??= [];
    groups[key].push(item);
  }
  return groups;
}
