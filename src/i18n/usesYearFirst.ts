const yearFirstLanguages = ['zh', 'ja', 'ko'];

/** Whether dates in this language have the order year, month, day. */
export const usesYearFirst = (languageId: string) =>
  yearFirstLanguages.includes(languageId.split('-')[0] ?? '');
