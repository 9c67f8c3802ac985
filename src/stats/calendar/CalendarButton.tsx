import { useDynamicsContext } from '../../app/context/dynamics';
import { HeaderButton } from '../../app/navigation/ScreenHeader';
import type { ScreenNavigation } from '../../app/navigation/types';

/** Opens the calendar. Set by screens that have a calendar button in their header. */
export interface CalendarParams {
  editDateTime?: () => void;
}

export function CalendarButton({ navigation }: { navigation: ScreenNavigation<CalendarParams> }) {
  const { theme, language } = useDynamicsContext();
  return (
    <HeaderButton
      image={theme.theme.imageTheme.targetCalendarIcon}
      imageSize={24}
      label={language.strings('data_filter')}
      onPress={() => navigation.getParam('editDateTime')?.()}
    />
  );
}
