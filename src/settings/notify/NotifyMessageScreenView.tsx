/*
 * Shows a main switch and, below it, one switch for each source that the watch has reported. The
 * main switch only mirrors `toggle`: tapping it makes the model start the pairing, read missing
 * switches again or open the tip dialog. The second card needs both `toggle` and `listData`, so it
 * stays hidden until the switches have arrived.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { type NotifyMessageParams, NotifyMessageScreen } from './NotifyMessageScreen';
import { getSourceTitle, noticeSources } from './noticeSources';

type Props = ScreenComponentProps<NotifyMessageParams>;

export function NotifyMessageScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new NotifyMessageScreen(navigation));
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  // The model finds the item to change by its index in `listData`, so the rows must be drawn from
  // the whole list in its own order. The third row passes 2; if an earlier row were filtered out
  // here, it would pass 1 and switch its neighbour.
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings('notice_remind')}
          subtitle={strings('managerTip')}
          isOn={state.toggle}
          onChange={model._onChangeNotificationValue}
        />
      </ListCard>
      {state.toggle && state.listData && (
        <ListCard>
          {state.listData.map(({ source, switchValue }, position) => (
            <SwitchRow
              key={source}
              icon={imageTheme[noticeSources[source].icon]}
              title={getSourceTitle(source)}
              isOn={switchValue}
              onChange={(isOn) => void model._onChangeNotificationItemValue(isOn, position)}
            />
          ))}
        </ListCard>
      )}
      <CommonDialog
        show={state.showTip}
        isSingleBut
        content={strings('notify_content_Tip')}
        leftTitle={strings('know_desc')}
        leftButFunc={model.closeTip}
      />
    </Page>
  );
}

NotifyMessageScreenView.navigationOptions = ({ screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('notice_remind').toUpperCase(),
});
