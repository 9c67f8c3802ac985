import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { ChoiceRow } from '../../../app/widgets/ListRow';
import { PickerContent } from '../../../app/widgets/PickerSheet';
import { Sheet } from '../../../app/widgets/Sheet';
import { type Repeat, repeats } from './tasks';

interface RepeatChoiceProps {
  repeat: Repeat;
  onConfirm: (repeat: Repeat) => void;
  /** Asks for closing, also after a choice. */
  onCancel: () => void;
}

/** A sheet to choose how a task repeats. */
export function TaskRepeatView({ visible, ...choice }: RepeatChoiceProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={visible} label={strings('repeat')} onDismiss={choice.onCancel}>
      <RepeatChoice {...choice} />
    </Sheet>
  );
}

function RepeatChoice({ repeat, onConfirm, onCancel }: RepeatChoiceProps) {
  const { strings } = useDynamicsContext().language;
  const [chosen, setChosen] = useState(repeat);
  const confirm = () => {
    onCancel();
    onConfirm(chosen);
  };
  return (
    <PickerContent title={strings('repeat')} onCancel={onCancel} onConfirm={confirm}>
      <View accessibilityRole="radiogroup" accessibilityLabel={strings('repeat')}>
        {repeats.map((each) => (
          <ChoiceRow
            key={each}
            title={strings(each)}
            isChosen={each === chosen}
            onPress={() => setChosen(each)}
          />
        ))}
      </View>
    </PickerContent>
  );
}
