/*
 * Shows the seven weekdays in a sheet and returns the selection as a mask. The mask is parsed into
 * day numbers once, edited in local state, and encoded again only on confirmation, so cancelling
 * leaves the caller's value alone.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { OptionRow } from '../../app/widgets/ListRow';
import { PickerContent } from '../../app/widgets/PickerSheet';
import { Sheet } from '../../app/widgets/Sheet';
import { WINDOW_HEIGHT } from '../../platform/windowSize';
import { encodeWeekdays, getWeekdayName, parseWeekdays } from './weekdays';

interface WeekdayPickerProps {
  title?: string;
  /** Weekdays in the format of the watch (see `weekdays.ts`). */
  weekdayMask: string;
  onConfirm: (weekdayMask: string) => void;
  /** Called when the sheet should close, even after a selection. */
  onCancel: () => void;
}

/** Lets the user select days of the week. */
export function WeekdaySheet({ visible, ...pickerProps }: WeekdayPickerProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={visible} label={pickerProps.title ?? strings('repeat')} onDismiss={pickerProps.onCancel}>
      <WeekdayPicker {...pickerProps} />
    </Sheet>
  );
}

function WeekdayPicker({ title, weekdayMask, onConfirm, onCancel }: WeekdayPickerProps) {
  // The initializer runs only when the picker mounts. A new `weekdayMask` doesn't change the
  // selection of a picker that is already mounted.
  const [selectedDays, setSelectedDays] = useState(() => parseWeekdays(weekdayMask));
  // A newly selected day goes to the end, so the list follows the order of the taps: 5 and then 1
  // gives [5, 1], not [1, 5].
  const toggleDay = (day: number) =>
    setSelectedDays(
      selectedDays.includes(day)
        ? selectedDays.filter((otherDay) => otherDay !== day)
        : [...selectedDays, day],
    );
  const confirm = () => {
    // The caller gets the mask first and the request to close second, so its `onCancel` must not
    // undo what `onConfirm` has stored.
    onConfirm(encodeWeekdays(selectedDays));
    onCancel();
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <ScrollView style={styles.days}>
        {[0, 1, 2, 3, 4, 5, 6].map((day) => (
          <OptionRow
            key={day}
            isMultiSelect
            title={getWeekdayName(day)}
            isSelected={selectedDays.includes(day)}
            onPress={() => toggleDay(day)}
          />
        ))}
      </ScrollView>
    </PickerContent>
  );
}

const styles = StyleSheet.create({ days: { maxHeight: 0.64 * WINDOW_HEIGHT } });
