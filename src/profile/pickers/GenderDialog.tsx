import { useState } from 'react';
import { View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ChoiceRow } from '../../app/widgets/ListRow';
import { PickerContent } from '../../app/widgets/PickerSheet';
import { Sheet } from '../../app/widgets/Sheet';
import { Gender } from '../person/personalProfile';

interface GenderChoiceProps {
  gender: Gender;
  onConfirm: (gender: Gender) => void;
  onCancel: () => void;
}

/** A sheet with two answers; whoever gives neither stays without one. */
export function GenderDialog({ visible, ...choice }: GenderChoiceProps & { visible: boolean }) {
  const { strings } = useDynamicsContext().language;
  return (
    <Sheet visible={visible} label={strings('select_gender')} onDismiss={choice.onCancel}>
      <GenderChoice {...choice} />
    </Sheet>
  );
}

function GenderChoice({ gender, onConfirm, onCancel }: GenderChoiceProps) {
  const { strings } = useDynamicsContext().language;
  const [chosen, setChosen] = useState(gender);
  return (
    <PickerContent
      title={strings('select_gender')}
      onCancel={onCancel}
      onConfirm={() => {
        onConfirm(chosen);
        onCancel();
      }}
    >
      <View accessibilityRole="radiogroup">
        {([Gender.male, Gender.female] as const).map((answer) => (
          <ChoiceRow
            key={answer}
            title={strings(answer === Gender.male ? 'firstTime_page_male' : 'firstTime_page_female')}
            isChosen={answer === chosen}
            onPress={() => setChosen(answer)}
          />
        ))}
      </View>
    </PickerContent>
  );
}
