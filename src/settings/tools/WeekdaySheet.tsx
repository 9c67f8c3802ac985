import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ChoiceRow } from '../../app/widgets/ListRow';
import { PickerContent } from '../../app/widgets/PickerSheet';
import { Sheet } from '../../app/widgets/Sheet';
import { height } from '../../platform/windowSize';
import { daysOf, repeatPriodOf, weekdayName } from './weekdays';

interface WeekdayChoiceProps {
  title?: string;
  /** As the watch writes weekdays, like the result. */
  repeatPriod: string;
  onConfirm: (repeatPriod: string) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

/** A sheet to tick days of the week. */
export function WeekdaySheet({ visible, ...choice }: WeekdayChoiceProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={visible} label={choice.title ?? strings('repeat')} onDismiss={choice.onCancel}>
      <WeekdayChoice {...choice} />
    </Sheet>
  );
}

function WeekdayChoice({ title, repeatPriod, onConfirm, onCancel }: WeekdayChoiceProps) {
  const [ticked, setTicked] = useState(() => daysOf(repeatPriod));
  const toggle = (day: number) =>
    setTicked(ticked.includes(day) ? ticked.filter((other) => other !== day) : [...ticked, day]);
  const confirm = () => {
    onConfirm(repeatPriodOf(ticked));
    onCancel();
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <ScrollView style={styles.days}>
        {[0, 1, 2, 3, 4, 5, 6].map((day) => (
          <ChoiceRow
            key={day}
            isOneOfSeveral
            title={weekdayName(day)}
            isChosen={ticked.includes(day)}
            onPress={() => toggle(day)}
          />
        ))}
      </ScrollView>
    </PickerContent>
  );
}

const styles = StyleSheet.create({ days: { maxHeight: 0.64 * height } });
