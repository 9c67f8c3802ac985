import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { FootButton } from '../../src/app/widgets/FootButton';
import { ListCard } from '../../src/app/widgets/ListCard';
import { ChoiceRow, ListRow, SwitchRow } from '../../src/app/widgets/ListRow';
import { Page } from '../../src/app/widgets/Page';
import { toastShort } from '../../src/app/widgets/toast';

const reminders = ['one_time', 'daily', 'weekly'] as const;
const days = ['monday', 'tuesday', 'wednesday'] as const;

/** A settings screen with every kind of row. */
export function PageStory() {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  const { strings } = language;
  const [isOn, setOn] = useState(true);
  const [reminder, setReminder] = useState<string>('daily');
  const [chosenDays, setChosenDays] = useState<readonly string[]>(['monday']);
  const open = () => toastShort(strings('more'));
  const toggle = (day: string) =>
    setChosenDays(
      chosenDays.includes(day) ? chosenDays.filter((other) => other !== day) : [...chosenDays, day],
    );
  return (
    <View style={StyleSheet.absoluteFill}>
      <Page
        hasHeader={false}
        foot={<FootButton text={strings('confirm')} disabled={chosenDays.length === 0} onPress={open} />}
      >
        <ListCard>
          <SwitchRow
            icon={imageTheme.deviceNoticeRemindIcon}
            title={strings('notice_remind')}
            subtitle={strings('managerTip')}
            isOn={isOn}
            onChange={setOn}
          />
          {isOn && <ListRow title={strings('reminder_interval')} value="2 hr" onPress={open} />}
          <ListRow title={strings('about_device')} onPress={open} disabled />
          <SwitchRow title={strings('timeFormat')} isOn={isOn} onChange={setOn} disabled />
        </ListCard>
        <ListCard heading={strings('repeat')} accessibilityRole="radiogroup">
          {reminders.map((key) => (
            <ChoiceRow
              key={key}
              title={strings(key)}
              isChosen={key === reminder}
              onPress={() => setReminder(key)}
            />
          ))}
        </ListCard>
        <ListCard heading={strings('custom')}>
          {days.map((day) => (
            <ChoiceRow
              key={day}
              isOneOfSeveral
              title={strings(day)}
              isChosen={chosenDays.includes(day)}
              onPress={() => toggle(day)}
            />
          ))}
        </ListCard>
        <ListCard>
          <ListRow
            title="Benachrichtigungseinstellungen für verbundene Geräte"
            value="Nur wenn das Telefon gesperrt ist"
            onPress={open}
          />
          <ListRow title={strings('version')} value="1.0.0" />
        </ListCard>
      </Page>
    </View>
  );
}
