/*
 * Shows a main switch and, while it is on, a card with the lock-screen option, the built-in
 * sources and a row that opens the list of other apps. Each change goes to the model, which
 * updates the settings and then `state`. Rows are identified by `source`, not by position, so the
 * model can leave some out.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type NotifyMsgParams, NotifyMsgScreen } from './NotifyMsgScreen';
import { getSourceTitle, noticeSources } from './noticeSources';

export function NotifyMsgScreenView({ navigation, screenProps }: ScreenComponentProps<NotifyMsgParams>) {
  // The model starts with `totalToggle` off and `loading` on, so only the first card shows until
  // the settings are loaded. If loading them fails, that card remains, and tapping its switch
  // loads them again.
  const [model, state] = useScreenModel(() => new NotifyMsgScreen(navigation));
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // Turning the main switch off only hides the second card. The model keeps the switches of the
  // sources, so they reappear unchanged when it is turned on again.
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('notice_remind')}
          subtitle={strings('managerTip')}
          isOn={state.totalToggle}
          onChange={(isOn) => model._onSwitchValue('totalToggle', isOn)}
        />
      </ListCard>
      {state.totalToggle && (
        <ListCard>
          <SwitchRow
            title={strings('displayMessage')}
            isOn={state.screenOnOff}
            onChange={(isOn) => model._onSwitchValue('screenOnOff', isOn)}
          />
          {state.renderMsgList.map(({ source, switchValue }) => (
            <SwitchRow
              key={source}
              icon={imageTheme[noticeSources[source].icon]}
              title={getSourceTitle(source)}
              isOn={switchValue}
              onChange={(isOn) => model._onChangeNoticeSwitchValue(source, isOn)}
            />
          ))}
          <ListRow
            icon={imageTheme.deviceNotifyMoreIcon}
            title={strings('moreReminders')}
            onPress={model.openMoreApps}
          />
        </ListCard>
      )}
      <CommonLoadingView show={state.loading} />
    </Page>
  );
}

NotifyMsgScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<NotifyMsgParams>): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind').toUpperCase(),
});
