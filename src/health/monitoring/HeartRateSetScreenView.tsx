/*
 * Draws one switch and the dialog that asks before turning it on. The model decides when the
 * dialog is open, and both of its buttons lead back there, so the view keeps no state of its own.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonDialog } from '../../app/widgets/CommonDialog';
import { ListCard } from '../../app/widgets/ListCard';
import { SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { HealthFuctionType } from '../../device/enumerations';
import { type HeartRateSetParams, HeartRateSetScreen } from './HeartRateSetScreen';

export function HeartRateSetScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<HeartRateSetParams>) {
  const [screenModel, state] = useScreenModel(() => new HeartRateSetScreen(navigation));
  const { strings } = screenProps.language;
  // Only two sets of texts exist, so a type other than heart rate gets the ones for blood oxygen.
  const isHeartRate = navigation.params.type === HealthFuctionType.heart_rate_detect;
  const title = strings(isHeartRate ? 'allday_heart_rate' : 'allday_blood_oxygen');
  return (
    <Page>
      <ListCard>
        <SwitchRow title={title} isOn={state.healthFunctionToggle} onChange={screenModel.onSwitchChange} />
      </ListCard>
      <CommonDialog
        show={state.modalShow}
        title={title}
        content={strings(isHeartRate ? 'turn_on_heart_rate' : 'turn_on_blood_oxygen')}
        leftTitle={strings('cancel')}
        rightTitle={strings('confirm')}
        leftButFunc={screenModel.cancel}
        rightButFunc={screenModel.confirm}
      />
    </Page>
  );
}

// The header shows the title passed by the previous screen, whereas the row and the dialog derive
// theirs from the type.
HeartRateSetScreenView.navigationOptions = ({
  navigation,
}: ScreenComponentProps<HeartRateSetParams>): ScreenOptions => ({
  title: navigation.params.title,
});
