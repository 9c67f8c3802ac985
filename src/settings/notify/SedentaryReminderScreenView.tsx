/*
 * Renders the switch, the interval and the lunch break of one reminder, and the sheets for
 * changing them. The type in the navigation params selects the texts and decides whether there is
 * an interval row. A tap on a row sets `picker` in the model, which makes the matching sheet
 * visible; confirming a sheet hands its value to the model, and the updated reminder comes back as
 * state.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { TimeSheet } from '../../app/widgets/TimeSheet';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { reminderTypes } from '../../device/reminders';
import { StringsWithParams } from '../../i18n/lookup';
import { formatTimeForUser, usesTwelveHourClock } from '../../platform/userTimeFormat';
import { type SedentaryParams, SedentaryReminderScreen } from './SedentaryReminderScreen';

type Props = ScreenComponentProps<SedentaryParams>;

/**
 * In hours, as text: `_distancePickScroll` turns the selected row into minutes, so "1.5" becomes
 * 90.
 */
const intervalHours = ['0.5', '1', '1.5', '2', '2.5', '3'];

export function SedentaryReminderScreenView({ navigation, screenProps }: Props) {
  // `picker` is a single value, so at most one of the three sheets is visible at a time.
  const [model, { reminder, picker }] = useScreenModel(() => new SedentaryReminderScreen(navigation));
  const { strings } = screenProps.language;
  const { titleKey, detailKey, hasInterval } = reminderTypes[navigation.params.type];
  const { isOn, hasBreak, startTime, endTime } = reminder;
  // Written like the wheel rows, so that the wheel can start at the current interval: 90 minutes
  // give "1.50", which `Number` shortens to "1.5", and 60 give "1". An interval set elsewhere may
  // have no row, as 50 minutes give "0.83".
  const hours = String(Number((reminder.intervalMinutes / 60).toFixed(2)));
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(titleKey)}
          subtitle={strings(detailKey)}
          isOn={isOn}
          onChange={model._onToggleChange}
        />
      </ListCard>
      {isOn && hasInterval && (
        <ListCard>
          <ListRow
            title={strings('reminder_interval')}
            subtitle={getActiveHoursText()}
            value={`${hours}  ${strings('hour')}`}
            onPress={() => model.openPicker('interval')}
          />
        </ListCard>
      )}
      {isOn && (
        <ListCard>
          <SwitchRow
            title={strings('lunch_break_without_interruption')}
            isOn={hasBreak}
            onChange={model.setBreakEnabled}
          />
          {hasBreak && (
            <ListRow
              title={strings('start_time')}
              value={formatTimeForUser(startTime)}
              onPress={() => model.openPicker('startTime')}
            />
          )}
          {hasBreak && (
            <ListRow
              title={strings('end_time')}
              value={formatTimeForUser(endTime)}
              onPress={() => model.openPicker('endTime')}
            />
          )}
        </ListCard>
      )}
      <WheelSheet
        visible={picker === 'interval'}
        title={strings('reminder_interval')}
        wheels={[{ rows: intervalHours, initialValue: hours, unit: strings('hour') }]}
        buttonHeight={56}
        onConfirm={model._distancePickScroll}
        onCancel={model.closePicker}
      />
      {(['startTime', 'endTime'] as const).map((field) => (
        <TimeSheet
          key={field}
          visible={picker === field}
          title={strings(field === 'startTime' ? 'start_time' : 'end_time')}
          time={reminder[field]}
          onConfirm={(time) => model._onSelectStartEndTime(field, time)}
          onCancel={model.closePicker}
        />
      ))}
    </Page>
  );
}

// The previous screen supplies the title, as this one serves several reminder types.
SedentaryReminderScreenView.navigationOptions = ({ navigation }: Props): ScreenOptions => ({
  title: navigation.params.title,
});

/** Returns the text about the time of day in which the watch reminds the user. */
function getActiveHoursText(): string {
  // The hours are fixed and don't depend on the reminder or its break. Only their notation follows
  // the user's clock format.
  const [s1, s2] = usesTwelveHourClock()
    ? [StringsWithParams('am', { s: '08:00' }), StringsWithParams('pm', { s: '10:00' })]
    : ['08:00', '22:00'];
  // The text has two placeholders, `s1` for the start and `s2` for the end.
  return StringsWithParams('reminderEffect', { s1, s2 });
}
