import { useDynamicsContext } from '../../app/context/dynamics';
import { useToday } from '../../app/context/useToday';
import { DateTimeChangeTool, LanguageType } from '../../platform/DateTimeChangeTool';

/** What a card calls the day of its value: "Today" is another word tomorrow. */
export function useDayLabel(timestamp: number | undefined): string | undefined {
  useToday();
  const { languageId } = useDynamicsContext().language;
  if (timestamp === undefined) return undefined;
  const languageType = languageId.startsWith('zh') ? LanguageType.Chinese : LanguageType.English;
  return DateTimeChangeTool.instance._onGetHomeCardTimeDisplayText(timestamp, languageType);
}
