import { useState } from 'react';
import { View } from 'react-native';
import { OptionRow } from './ListRow';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface OptionListProps<Value extends string | number> {
  title: string;
  options: readonly { value: Value; title: string }[];
  /** Chosen at first; none when no choice has it. */
  value: Value;
  onConfirm: (value: Value) => void;
  /** Asks for closing, also before a choice is handed over: that may open the next sheet. */
  onCancel: () => void;
}

/** A sheet to choose one of a few. */
export function OptionSheet<Value extends string | number>(
  props: OptionListProps<Value> & { visible: boolean },
) {
  const { visible, ...listProps } = props;
  return (
    <Sheet visible={visible} label={listProps.title} onDismiss={listProps.onCancel}>
      <OptionList {...listProps} />
    </Sheet>
  );
}

function OptionList<Value extends string | number>(props: OptionListProps<Value>) {
  const { title, options, value, onConfirm, onCancel } = props;
  const [selectedValue, setSelectedValue] = useState(value);
  const confirm = () => {
    onCancel();
    onConfirm(selectedValue);
  };
  return (
    <PickerContent title={title} onCancel={onCancel} onConfirm={confirm}>
      <View accessibilityRole="radiogroup" accessibilityLabel={title}>
        {options.map((option) => (
          <OptionRow
            key={option.value}
            title={option.title}
            isSelected={option.value === selectedValue}
            onPress={() => setSelectedValue(option.value)}
          />
        ))}
      </View>
    </PickerContent>
  );
}
