import type { Finding } from './checkTexts';

const getPlace = ({ screen, control }: Pick<Finding, 'screen' | 'control'>) =>
  control ? `${screen} > ${control}` : screen;

export const describeFinding = ({
  language,
  width,
  os,
  screen,
  control,
  text,
  problem,
  translationKeys,
}: Finding): string =>
  [
    `${language} ${width} ${os}`,
    getPlace({ screen, control }),
    `"${text}"`,
    problem,
    translationKeys.join(', '),
  ]
    .filter(Boolean)
    .join(' | ');

/** Returns one line for each translation key, with the languages and the screens in which its text doesn't fit. */
export function summarizeFindings(findings: readonly Finding[]): string[] {
  const groups = new Map<string, Finding[]>();
  for (const finding of findings) {
    const name = finding.translationKeys.join(', ') || `"${finding.text}"`;
    groups.set(name, [...(groups.get(name) ?? []), finding]);
  }
  const listValues = (group: readonly Finding[], getValue: (finding: Finding) => string) =>
    [...new Set(group.map(getValue))].sort();
  return [...groups]
    .map(([name, group]) => ({
      name,
      languages: listValues(group, ({ language }) => language),
      screens: listValues(group, getPlace),
    }))
    .sort((first, second) => second.languages.length - first.languages.length)
    .map(({ name, languages, screens }) => `${name} | ${languages.join(' ')} | ${screens.join(', ')}`);
}
