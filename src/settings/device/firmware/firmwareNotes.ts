const languageTags = { english: 'en-US', chinese: 'zh-CN' };

/** The cloud sends the notes of a firmware in two languages, each between tags of its own. */
export function getFirmwareNotes(
  language: keyof typeof languageTags,
  description: string | null | undefined,
): string {
  if (!description) return '';
  const tag = languageTags[language];
  const notes = new RegExp(`<${tag}>([^]*?)</${tag}>`).exec(description)?.[1];
  const hasTags = Object.values(languageTags).some((anyTag) => description.includes(`<${anyTag}>`));
  return notes ?? (hasTags || language === 'chinese' ? '' : description);
}
