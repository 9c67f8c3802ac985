/*
 * Builds a complete settings page from cards with switches, single and multiple choice, plain rows
 * and a footer button. The selections live in the state of the story and nothing is saved. They
 * also affect other parts of the page: the first switch shows or hides a row, and the selected
 * days enable the footer button.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { FooterButton } from '../../src/app/widgets/FooterButton';
import { ListCard } from '../../src/app/widgets/ListCard';
import { ListRow, OptionRow, SwitchRow } from '../../src/app/widgets/ListRow';
import { Page } from '../../src/app/widgets/Page';
import { toastShort } from '../../src/app/widgets/toast';

/**
 * These are keys of the app's strings as well as the values in the state. "as const" keeps their
 * literal types, which a plain string array would lose.
 */
const repeatOptions = ['one_time', 'daily', 'weekly'] as const;
const days = ['monday', 'tuesday', 'wednesday'] as const;

/** A settings screen with all types of rows. */
export function PageStory() {
  const { theme, language } = useDynamicsContext();
  const { imageTheme } = theme.theme;
  const { strings } = language;
  // Both switch rows show this value, so the disabled one follows the first, and the row with the
  // interval disappears when it is false.
  const [isOn, setOn] = useState(true);
  // Holds a single key, so selecting an option deselects the previous one.
  const [selectedRepeat, setSelectedRepeat] = useState<string>('daily');
  const [selectedDays, setSelectedDays] = useState<readonly string[]>(['monday']);
  const showToast = () => toastShort(strings('more'));
  // Creates a new array in both cases, because React skips the update if it gets the same array
  // again. With "monday" selected, a tap on "tuesday" gives both days, and a further tap on
  // "monday" leaves "tuesday". Without any day, the footer button is disabled.
  const toggleDay = (day: string) =>
    setSelectedDays(
      selectedDays.includes(day) ? selectedDays.filter((other) => other !== day) : [...selectedDays, day],
    );
  return (
    <View style={StyleSheet.absoluteFill}>
      <Page
        hasHeader={false}
        footer={
          <FooterButton text={strings('confirm')} disabled={selectedDays.length === 0} onPress={showToast} />
        }
      >
        <ListCard>
          <SwitchRow
            icon={imageTheme.deviceNoticeRemindIcon}
            title={strings('notice_remind')}
            subtitle={strings('managerTip')}
            isOn={isOn}
            onChange={setOn}
          />
          {isOn && <ListRow title={strings('reminder_interval')} value="2 hr" onPress={showToast} />}
          <ListRow title={strings('about_device')} onPress={showToast} disabled />
          <SwitchRow title={strings('timeFormat')} isOn={isOn} onChange={setOn} disabled />
        </ListCard>
        <ListCard heading={strings('repeat')} accessibilityRole="radiogroup">
          {repeatOptions.map((key) => (
            <OptionRow
              key={key}
              title={strings(key)}
              isSelected={key === selectedRepeat}
              onPress={() => setSelectedRepeat(key)}
            />
          ))}
        </ListCard>
        <ListCard heading={strings('custom')}>
          {days.map((day) => (
            <OptionRow
              key={day}
              isMultiSelect
              title={strings(day)}
              isSelected={selectedDays.includes(day)}
              onPress={() => toggleDay(day)}
            />
          ))}
        </ListCard>
        <ListCard>
          <ListRow
            title="Benachrichtigungseinstellungen für verbundene Geräte"
            value="Nur wenn das Telefon gesperrt ist"
            onPress={showToast}
          />
          <ListRow title={strings('version')} value="1.0.0" />
        </ListCard>
      </Page>
    </View>
  );
}
