/*
 * Draws the reminder settings as two cards, one for the phone and one for the watch, whose rows
 * appear only while the card's switch is on. Both cards share one wheel sheet: a tap on a row
 * stores the device and the event in `editedReminder`, which opens the sheet with the matching
 * title and value. The confirmed number goes to the screen model, which saves it for that device.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import {
  type FemaleHealthNotifyParams,
  FemaleHealthNotifyScreen,
  type ReminderDevice,
  type ReminderEvent,
  reminderEvents,
} from './FemaleHealthNotifyScreen';

/**
 * The wheel works with strings, so `getDaysBefore` returns one, too, and the screen model converts
 * the selected row back to a number.
 */
const dayRows = ['1', '2', '3', '4', '5'];

export function FemaleHealthNotifyScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<FemaleHealthNotifyParams>) {
  const [screenModel, { phone, watch, editedReminder }] = useScreenModel(
    () => new FemaleHealthNotifyScreen(navigation),
  );
  const { strings } = screenProps.language;
  // The phone and the watch store the same event under different names: the period reminder is
  // `daysBeforeCycle` on the phone and `cycleStartNotifyBefore` on the watch.
  const getDaysBefore = (device: ReminderDevice, event: ReminderEvent) =>
    String(device === 'phone' ? phone[event.phoneField] : watch[event.watchField]);
  const renderRows = (device: ReminderDevice) =>
    reminderEvents.map((event) => (
      <ListRow
        key={event.titleKey}
        title={strings(event.titleKey)}
        value={`${getDaysBefore(device, event)} ${strings('days_before')}`}
        onPress={() => screenModel._onSettingItemClick(device, event)}
      />
    ));
  // While no reminder is being edited, the sheet is still rendered, but hidden and without a title
  // or an initial value.
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('phone_cycles_notify_title')}
          isOn={phone.isPhoneNotifyOpen}
          onChange={screenModel._onPhoneSwitchChange}
        />
        {phone.isPhoneNotifyOpen && renderRows('phone')}
      </ListCard>
      <ListCard>
        <SwitchRow
          title={strings('watch_cycles_notify_title')}
          isOn={watch.notifySwitch}
          onChange={screenModel._onWatchSwitchChange}
        />
        {watch.notifySwitch && renderRows('watch')}
      </ListCard>
      <WheelSheet
        visible={editedReminder !== undefined}
        title={editedReminder && strings(editedReminder.event.titleKey)}
        keepsTitleCase
        wheels={[
          {
            rows: dayRows,
            initialValue: editedReminder && getDaysBefore(editedReminder.device, editedReminder.event),
            unit: strings('days_before'),
          },
        ]}
        onConfirm={screenModel._onChangeValue}
        onCancel={screenModel.closePicker}
      />
    </Page>
  );
}

FemaleHealthNotifyScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<FemaleHealthNotifyParams>): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind'),
});
