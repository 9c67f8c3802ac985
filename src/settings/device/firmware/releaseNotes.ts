const languageTags = { english: 'en-US', chinese: 'zh-CN' };

/** Returns the release notes in one language. The cloud sends two languages, each between its own tags. */
export function getReleaseNotes(
  language: keyof typeof languageTags,
  description: string | null | undefined,
): string {
  if (!description) return '';
  const tag = languageTags[language];
  const notes = new RegExp(`<${tag}>([^]*?)</${tag}>`).exec(description)?.[1];
  const hasTags = Object.values(languageTags).some((languageTag) => description.includes(`<${languageTag}>`));
  return notes ?? (hasTags || language === 'chinese' ? '' : description);
}
