import { useState } from 'react';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { saveVoiceSwitch } from './voiceSwitch';

export interface ExerciseSetParams {
  userId: number;
  voiceSwitch: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseSet: ExerciseSetParams;
  }
}

/** The settings of workouts with the phone. */
export function ExerciseSetView({ navigation, screenProps }: ScreenInput<ExerciseSetParams>) {
  const { userId, voiceSwitch } = navigation.params;
  const [isOn, setIsOn] = useState(voiceSwitch);
  const change = (next: boolean) => {
    setIsOn(next);
    ConsoleLog._onConsoleLog('ExerciseSet', `voice announcements: ${next}`);
    saveVoiceSwitch(userId, next).catch(() =>
      ConsoleLog._onConsoleLog('ExerciseSet', 'the choice was not saved'),
    );
  };
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={screenProps.language.strings('Voice_Announcements')}
          isOn={isOn}
          onChange={change}
        />
      </ListCard>
    </Page>
  );
}

ExerciseSetView.navigationOptions = ({ screenProps }: ScreenInput<ExerciseSetParams>): ScreenOptions => ({
  title: screenProps.language.strings('settings'),
});
