import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';

export const languageTypeOf = (languageId: string) =>
  languageId.startsWith('zh') ? LanguageType.Chinese : LanguageType.English;

/** How a card writes the day of what it shows. */
export function cardDate(milliseconds: number, languageId: string): string {
  return DateTimeChangeTool.instance._onGetHomeCardTimeDisplayText(milliseconds, languageTypeOf(languageId));
}
