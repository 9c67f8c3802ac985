import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { usesYearFirst } from '../../i18n/usesYearFirst';
import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';

/** Returns the day of a card's value as text, e.g. "Today". It changes at midnight. */
export function useDayLabel(timestamp: number | undefined): string | undefined {
  useToday();
  const { languageId } = useDynamicsContext().language;
  if (timestamp === undefined) return undefined;
  const languageType = languageId.startsWith('zh') ? LanguageType.Chinese : LanguageType.English;
  return DateTimeChangeTool.instance._onGetHomeCardTimeDisplayText(
    timestamp,
    languageType,
    usesYearFirst(languageId),
  );
}
