const tags = { english: 'en-US', chinese: 'zh-CN' };

/** The cloud sends the notes of a firmware in two languages, each between tags of its own. */
export function notesIn(language: keyof typeof tags, description: string | null | undefined): string {
  if (!description) return '';
  const tag = tags[language];
  const notes = new RegExp(`<${tag}>([^]*?)</${tag}>`).exec(description)?.[1];
  const hasTags = Object.values(tags).some((known) => description.includes(`<${known}>`));
  return notes ?? (hasTags || language === 'chinese' ? '' : description);
}
