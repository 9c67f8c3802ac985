import { useState } from 'react';
import { View } from 'react-native';
import { OptionRow } from './ListRow';
import { PickerContent } from './PickerSheet';
import { Sheet } from './Sheet';

interface OptionListProps<Value extends string | number> {
  title: string;
  options: readonly { value: Value; title: string }[];
  /** Value that is selected initially. If no option has it, none is selected. */
  value: Value;
  onConfirm: (value: Value) => void;
  /**
   * Called when the sheet should be closed. If the user confirms, it's called before `onConfirm`, which may open the
   * next sheet.
   */
  onCancel: () => void;
}

/** Shows a sheet for selecting one of a few options. */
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
