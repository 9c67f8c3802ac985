import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import {
  type ContinuousMonitorParams,
  ContinuousMonitorScreen,
  MONITORS,
  type Monitor,
} from './ContinuousMonitorScreen';
import type { Alert } from './thresholds';

type Input = ScreenComponentProps<ContinuousMonitorParams>;

const formatThreshold = (value: number, unit: Alert['unit']) =>
  unit === '%' ? `${value}%` : `${value} ${Strings('times_min')}`;

/** The screen for all three measurements. */
function ContinuousMonitorPage({ navigation, screenProps, monitor }: Input & { monitor: Monitor }) {
  const [screenModel, state] = useScreenModel(() => new ContinuousMonitorScreen(navigation, monitor));
  const { isOpen, thresholds, pendingThresholds, editedAlert } = state;
  const { strings } = screenProps.language;
  const offLabel = strings('shut_off');
  /** Returns undefined if the alert is off. */
  const getThreshold = ({ field, offValue }: Alert) => {
    const value = pendingThresholds[field] ?? thresholds?.[field];
    return value === offValue ? undefined : value;
  };
  const valueLabels = editedAlert?.values.map((value) => formatThreshold(value, editedAlert.unit)) ?? [];
  const currentThreshold = editedAlert && getThreshold(editedAlert);
  const selectThreshold = (label: string) => {
    const value = editedAlert?.values[valueLabels.indexOf(label)];
    if (editedAlert && (value !== undefined || label === offLabel))
      screenModel._onChangeValue(editedAlert, value);
  };
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(monitor.title)}
          subtitle={strings(monitor.detail)}
          isOn={isOpen}
          onChange={screenModel._onToggleChange}
        />
      </ListCard>
      {isOpen &&
        monitor.alerts.map((alert) => {
          const value = getThreshold(alert);
          const isLoaded = (pendingThresholds[alert.field] ?? thresholds) !== undefined;
          const emptyLabel = isLoaded ? offLabel : undefined;
          const describedValue = isLoaded ? value : alert.defaultValue;
          const hasDetail = alert.defaultValue === undefined || describedValue !== undefined;
          return (
            <ListCard key={alert.field}>
              <ListRow
                title={strings(alert.title)}
                subtitle={hasDetail ? StringsWithParams(alert.detail, { s: describedValue }) : undefined}
                value={value === undefined ? emptyLabel : formatThreshold(value, alert.unit)}
                onPress={() => screenModel.openPicker(alert)}
              />
            </ListCard>
          );
        })}
      <WheelSheet
        visible={editedAlert !== undefined}
        title={editedAlert && strings(editedAlert.title)}
        wheels={[
          {
            rows: [offLabel, ...valueLabels],
            initialValue:
              editedAlert && currentThreshold
                ? formatThreshold(currentThreshold, editedAlert.unit)
                : offLabel,
          },
        ]}
        onConfirm={selectThreshold}
        onCancel={screenModel.closePicker}
      />
    </Page>
  );
}

const createNavigationOptions =
  ({ title }: Monitor) =>
  ({ screenProps }: Input): ScreenOptions => ({ title: screenProps.language.strings(title) });

export const HeartRateKeepMonitorScreenView = (input: Input) => (
  <ContinuousMonitorPage {...input} monitor={MONITORS.heartRate} />
);
HeartRateKeepMonitorScreenView.navigationOptions = createNavigationOptions(MONITORS.heartRate);

export const BloodOxyKeepMonitorScreenView = (input: Input) => (
  <ContinuousMonitorPage {...input} monitor={MONITORS.bloodOxygen} />
);
BloodOxyKeepMonitorScreenView.navigationOptions = createNavigationOptions(MONITORS.bloodOxygen);

export const AutoPressureDetectionScreenView = (input: Input) => (
  <ContinuousMonitorPage {...input} monitor={MONITORS.stress} />
);
AutoPressureDetectionScreenView.navigationOptions = createNavigationOptions(MONITORS.stress);
