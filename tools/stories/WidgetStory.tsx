/*
 * Puts small interactive examples of widgets into titled sections, followed by three variants of
 * the double button at the bottom. Most examples are components with their own state, which they
 * pass to the widget and update from its callback, so using one doesn't render the others again.
 */
import { useState } from 'react';
import { Image, Pressable, View } from 'react-native';
import { useDynamicsContext } from '../../src/app/context/dynamics';
import { BottomDoubleButton } from '../../src/app/widgets/BottomDoubleButton';
import { DragVerticalView } from '../../src/app/widgets/DragVerticalView';
import { PullToRefresh } from '../../src/app/widgets/PullToRefresh';
import { pickImage } from '../../src/app/widgets/pictures/pickImage';
import { RadioButtonAbout } from '../../src/app/widgets/RadioButtonAbout';
import { Switch } from '../../src/app/widgets/Switch';
import { Text } from '../../src/app/widgets/Text';
import { UserAgreementView } from '../../src/app/widgets/UserAgreementView';
import { WheelBand, WheelColumn } from '../../src/app/widgets/WheelColumn';
import { Section } from './Section';

/**
 * The index of a row equals its number: hours[7] is "07" and minutes[30] is "30". The wheels below
 * rely on this, because they store the selected index as the time.
 */
const hours = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'));
const minutes = Array.from({ length: 60 }, (_, minute) => String(minute).padStart(2, '0'));

export function WidgetStory() {
  return (
    <>
      <Section title="Switch">
        <Switches />
      </Section>
      <Section title="Tick mark">
        <TickMark />
      </Section>
      <Section title="Drag down">
        <DragExample />
      </Section>
      <Section title="Wheel">
        <TimeWheel />
      </Section>
      <Section title="Agreement">
        <UserAgreementView />
      </Section>
      <Section title="Pull to refresh">
        <RefreshExample />
      </Section>
      <Section title="Picture">
        <ImagePickerExample />
      </Section>
      <BottomDoubleButton />
      <BottomDoubleButton isSingle />
      <BottomDoubleButton cancelText="Benachrichtigungen ablehnen" confirmText="Einstellungen öffnen" />
    </>
  );
}

function Switches() {
  // Both switches show this one value, the second one inverted. Turning the second one on calls
  // setOn(false), which turns the first one off.
  const [isOn, setOn] = useState(true);
  return (
    <View style={{ flexDirection: 'row', gap: 20 }}>
      <Switch value={isOn} onValueChange={setOn} />
      <Switch value={!isOn} onValueChange={(value) => setOn(!value)} />
    </View>
  );
}

function TickMark() {
  // The second argument of onPress becomes the new state. The first one isn't needed, as there is
  // only one mark here.
  const [isChecked, setChecked] = useState(true);
  return (
    <RadioButtonAbout
      isChecked={isChecked}
      identifier="story"
      title="Only the mark takes taps"
      onPress={(_, checked) => setChecked(checked)}
    />
  );
}

function DragExample() {
  const { textTheme } = useDynamicsContext().theme.theme;
  // The widget's callback sets this directly. The state keeps fractions and only the text is
  // rounded, so 12.6 appears as 13.
  const [distance, setDistance] = useState(0);
  return (
    <DragVerticalView enableDrag starMoveCallback={setDistance}>
      <Text style={textTheme.flatListItemTitle}>{`Dragged down by ${Math.round(distance)}`}</Text>
    </DragVerticalView>
  );
}

function TimeWheel() {
  const { textTheme } = useDynamicsContext().theme.theme;
  // These values must match the initialIndex of the two columns. Otherwise, the text would differ
  // from the wheels until the user turns them. Each column replaces only its own field and starts
  // from the previous state, so two selections in quick succession don't undo each other.
  const [time, setTime] = useState({ hour: 7, minute: 30 });
  return (
    <>
      <WheelBand rowHeight={70}>
        <WheelColumn
          rows={hours}
          initialIndex={7}
          rowHeight={70}
          onSelect={(hour) => setTime((previous) => ({ ...previous, hour }))}
          style={{ flex: 1 }}
        />
        <WheelColumn
          rows={minutes}
          initialIndex={30}
          rowHeight={70}
          onSelect={(minute) => setTime((previous) => ({ ...previous, minute }))}
          style={{ flex: 1 }}
        />
      </WheelBand>
      <Text style={textTheme.textTitle1}>{`${hours[time.hour]}:${minutes[time.minute]}`}</Text>
    </>
  );
}

function RefreshExample() {
  const { textTheme } = useDynamicsContext().theme.theme;
  const [isRefreshing, setRefreshing] = useState(false);
  // Nothing is loaded here. The timer stands for the work and ends the refreshing state after 1.5
  // seconds.
  const refresh = () => {
    setRefreshing(true);
    setTimeout(() => setRefreshing(false), 1500);
  };
  // The fixed height is far too small for the 24 rows, so the list has something to scroll.
  return (
    <View style={{ height: 160 }}>
      <PullToRefresh isRefreshing={isRefreshing} onRefresh={refresh}>
        {hours.map((hour) => (
          <Text key={hour} style={textTheme.flatListItemTitle}>{`Row ${hour}`}</Text>
        ))}
      </PullToRefresh>
    </View>
  );
}

function ImagePickerExample() {
  const { textTheme } = useDynamicsContext().theme.theme;
  const [uri, setUri] = useState<string>();
  // A round picture needs a square of 410 by 410, while an upright one is 410 by 502. The old
  // picture stays until the promise resolves, and an undefined result would remove it.
  const selectPhoto = async (isRound: boolean) => {
    setUri(
      await pickImage({ usesCamera: false, size: { width: 410, height: isRound ? 410 : 502 }, isRound }),
    );
  };
  // The preview has about a fifth of the requested size: 410 / 5 is 82, and 502 / 5 is about 100.
  // With "contain", a square picture keeps its shape and fills 82 by 82 of it.
  return (
    <>
      {[false, true].map((isRound) => (
        <Pressable key={String(isRound)} onPress={() => selectPhoto(isRound)}>
          <Text style={textTheme.flatListItemTitle}>
            {isRound ? 'Pick a round one' : 'Pick an upright one'}
          </Text>
        </Pressable>
      ))}
      {uri && <Image source={{ uri }} style={{ width: 82, height: 100 }} resizeMode="contain" />}
    </>
  );
}
