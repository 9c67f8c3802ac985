import { useState } from 'react';
import { View } from 'react-native';
import { ChoiceRow } from './ListRow';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface ChoiceProps<Value extends string | number> {
  title: string;
  choices: readonly { value: Value; title: string }[];
  /** Chosen at first; none when no choice has it. */
  value: Value;
  onConfirm: (value: Value) => void;
  /** Asks for closing, also before a choice is handed over: that may open the next sheet. */
  onCancel: () => void;
}

/** A sheet to choose one of a few. */
export function ChoiceSheet<Value extends string | number>(props: ChoiceProps<Value> & { visible: boolean }) {
  const { visible, ...choice } = props;
  return (
    <Sheet visible={visible} label={choice.title} onDismiss={choice.onCancel}>
      <Choice {...choice} />
    </Sheet>
  );
}

function Choice<Value extends string | number>(props: ChoiceProps<Value>) {
  const { title, choices, value, onConfirm, onCancel } = props;
  const [chosen, setChosen] = useState(value);
  const confirm = () => {
    onCancel();
    onConfirm(chosen);
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <View accessibilityRole="radiogroup" accessibilityLabel={title}>
        {choices.map((each) => (
          <ChoiceRow
            key={each.value}
            title={each.title}
            isChosen={each.value === chosen}
            onPress={() => setChosen(each.value)}
          />
        ))}
      </View>
    </PickerContent>
  );
}
