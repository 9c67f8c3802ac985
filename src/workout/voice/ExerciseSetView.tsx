/*
 * Draws a settings page with a single switch and registers its route and parameters with the
 * navigation types. The switch starts from the route's parameter, and a change goes to the state
 * first and then to storage.
 */
import { useState } from 'react';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { saveVoiceSetting } from './voiceSetting';

export interface ExerciseSetParams {
  /**
   * Selects the stored record: user 7 has the key `VOICEBROADCAST7`.
   */
  userId: number;
  voiceSwitch: boolean;
}

declare module '../../app/navigation/types' {
  interface Routes {
    exerciseSet: ExerciseSetParams;
  }
}

/** Shows the settings for workouts with the phone. There is only one: voice announcements. */
export function ExerciseSetView({ navigation, screenProps }: ScreenComponentProps<ExerciseSetParams>) {
  const { userId, voiceSwitch } = navigation.params;
  // The parameter counts only for the first render; later changes live in this state.
  const [isVoiceEnabled, setIsVoiceEnabled] = useState(voiceSwitch);
  const changeVoiceSetting = (isEnabled: boolean) => {
    setIsVoiceEnabled(isEnabled);
    ConsoleLog._onConsoleLog('ExerciseSet', `voice announcements: ${isEnabled}`);
    // Nobody waits for the save. If it fails, that is only logged, and the switch keeps showing
    // the new value.
    saveVoiceSetting(userId, isEnabled).catch(() =>
      ConsoleLog._onConsoleLog('ExerciseSet', 'the voice setting could not be saved'),
    );
  };
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={screenProps.language.strings('Voice_Announcements')}
          isOn={isVoiceEnabled}
          onChange={changeVoiceSetting}
        />
      </ListCard>
    </Page>
  );
}

ExerciseSetView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<ExerciseSetParams>): ScreenOptions => ({
  title: screenProps.language.strings('settings'),
});
