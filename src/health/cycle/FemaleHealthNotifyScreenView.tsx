import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import {
  events,
  type FemaleHealthNotifyParams,
  FemaleHealthNotifyScreen,
  type ReminderEvent,
  type ReminderSide,
} from './FemaleHealthNotifyScreen';

const choices = ['1', '2', '3', '4', '5'];

export function FemaleHealthNotifyScreenView({
  navigation,
  screenProps,
}: ScreenInput<FemaleHealthNotifyParams>) {
  const [model, { phone, watch, edited }] = useScreenModel(() => new FemaleHealthNotifyScreen(navigation));
  const { strings } = screenProps.language;
  const daysOf = (side: ReminderSide, event: ReminderEvent) =>
    String(side === 'phone' ? phone[event.phone] : watch[event.watch]);
  const rows = (side: ReminderSide) =>
    events.map((event) => (
      <ListRow
        key={event.title}
        title={strings(event.title)}
        value={`${daysOf(side, event)} ${strings('days_before')}`}
        onPress={() => model._onSettingItemClick(side, event)}
      />
    ));
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('phone_cycles_notify_title')}
          isOn={phone.isPhoneNotifyOpen}
          onChange={model._onPhoneSwitchChange}
        />
        {phone.isPhoneNotifyOpen && rows('phone')}
      </ListCard>
      <ListCard>
        <SwitchRow
          title={strings('watch_cycles_notify_title')}
          isOn={watch.notifySwitch}
          onChange={model._onWatchSwitchChange}
        />
        {watch.notifySwitch && rows('watch')}
      </ListCard>
      <WheelSheet
        visible={edited !== undefined}
        title={edited && strings(edited.event.title)}
        isTitlePlain
        wheels={[
          { rows: choices, start: edited && daysOf(edited.side, edited.event), unit: strings('days_before') },
        ]}
        onConfirm={model._onChangeValue}
        onCancel={model.closePicker}
      />
    </Page>
  );
}

FemaleHealthNotifyScreenView.navigationOptions = ({
  screenProps,
}: ScreenInput<FemaleHealthNotifyParams>): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind'),
});
