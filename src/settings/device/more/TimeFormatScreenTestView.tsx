/*
 * Shows one settings row that opens a sheet with a wheel offering 12 and 24. The sheet's
 * visibility is the only state. Dismissing the sheet and both callbacks of its buttons run the
 * same function, which just hides it.
 */
import { useState } from 'react';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { BottomDoubleButton } from '../../../app/widgets/BottomDoubleButton';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { Sheet } from '../../../app/widgets/Sheet';
import { Text } from '../../../app/widgets/Text';
import { WheelGroup } from '../../../app/widgets/WheelGroup';

/**
 * Declaration merging adds the route name to the shared Routes interface from here, so the
 * navigation types don't have to import this screen.
 */
declare module '../../../app/navigation/types' {
  interface Routes {
    timeFormatScreen: object;
  }
}

/**
 * Created once at module level, so a render while the sheet is open passes the same wheel object
 * again.
 */
const timeFormatWheel = { rows: ['12', '24'], initialValue: '12' };

/** Placeholder for a future screen. No other screen opens it, and the selection isn't saved. */
export function TimeFormatScreenTestView({ screenProps }: ScreenComponentProps) {
  const { language, theme } = screenProps;
  const title = language.strings('time_format');
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <Page>
      <ListCard>
        <ListRow title={title} value="12-hour" onPress={() => setOpen(true)} />
      </ListCard>
      <Sheet visible={isOpen} label={title} onDismiss={close} style={{ paddingHorizontal: 20, gap: 20 }}>
        <Text style={theme.theme.textTheme.dialogTextTitle1}>{title}</Text>
        <WheelGroup wheels={[timeFormatWheel]} rowHeight={56} onSelect={() => {}} />
        <BottomDoubleButton
          confirmText={language.strings('save')}
          onErrorBlock={close}
          onSuccessBlock={close}
        />
      </Sheet>
    </Page>
  );
}

// Runs outside the component, where its variables and hooks aren't available, so the title is
// looked up again from screenProps.
TimeFormatScreenTestView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('time_format'),
});
