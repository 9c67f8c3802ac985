import type { Finding } from './checkTexts';

export const describeFinding = ({
  language,
  width,
  os,
  screen,
  text,
  problem,
  translationKeys,
}: Finding): string =>
  [`${language} ${width} ${os}`, screen, `"${text}"`, problem, translationKeys.join(', ')]
    .filter(Boolean)
    .join(' | ');

/** Returns one line for each translation key, with the languages and the screens in which its text doesn't fit. */
export function summarizeFindings(findings: readonly Finding[]): string[] {
  const groups = new Map<string, Finding[]>();
  for (const finding of findings) {
    const name = finding.translationKeys.join(', ') || `"${finding.text}"`;
    groups.set(name, [...(groups.get(name) ?? []), finding]);
  }
  const listValues = (group: readonly Finding[], key: 'language' | 'screen') =>
    [...new Set(group.map((finding) => finding[key]))].sort();
  return [...groups]
    .map(([name, group]) => ({
      name,
      languages: listValues(group, 'language'),
      screens: listValues(group, 'screen'),
    }))
    .sort((first, second) => second.languages.length - first.languages.length)
    .map(({ name, languages, screens }) => `${name} | ${languages.join(' ')} | ${screens.join(', ')}`);
}
