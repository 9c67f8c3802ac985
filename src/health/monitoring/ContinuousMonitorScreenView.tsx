/*
 * Shows the switch of one all-day measurement and, while it's on, a row for each of its alerts
 * with a wheel to select the value. One page serves three routes, which differ only in the
 * `Monitor` they pass. Taps go to `ContinuousMonitorScreen`, whose state comes back with both the
 * values read from the watch and the ones still waiting for its answer.
 */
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
import type { HealthAlert } from './thresholds';

type Props = ScreenComponentProps<ContinuousMonitorParams>;

/**
 * The wheel works with these labels instead of numbers, so the selectable values of an alert need
 * distinct labels to be told apart.
 */
const formatThreshold = (value: number, unit: HealthAlert['unit']) =>
  unit === '%' ? `${value}%` : `${value} ${Strings('times_min')}`;

/** The screen for all three measurements. */
function ContinuousMonitorPage({ navigation, screenProps, monitor }: Props & { monitor: Monitor }) {
  const [screenModel, state] = useScreenModel(() => new ContinuousMonitorScreen(navigation, monitor));
  const { isOpen, thresholds, pendingThresholds, editedAlert } = state;
  const { strings } = screenProps.language;
  const offLabel = strings('shut_off');
  /** Returns undefined if the alert is off. */
  const getThreshold = ({ field, offValue }: HealthAlert) => {
    // A value that was just selected comes first, so the row shows it while the watch is still
    // being asked. `??` keeps a 0, which matters if that is the value for off.
    const value = pendingThresholds[field] ?? thresholds?.[field];
    return value === offValue ? undefined : value;
  };
  // Empty while no picker is open, which leaves only the label for off on the wheel.
  const valueLabels =
    editedAlert?.selectableValues.map((value) => formatThreshold(value, editedAlert.unit)) ?? [];
  const currentThreshold = editedAlert && getThreshold(editedAlert);
  const selectThreshold = (label: string) => {
    // Finds the number behind a label by its position: with the values 100 and 110, the second
    // label gives 110. The label for off isn't in the list, so its index is -1 and the value
    // undefined.
    const value = editedAlert?.selectableValues[valueLabels.indexOf(label)];
    // Undefined is passed on only for the label that means off. Any other unknown label is
    // ignored, or it would turn the alert off.
    if (editedAlert && (value !== undefined || label === offLabel))
      screenModel._onChangeValue(editedAlert, value);
  };
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(monitor.titleKey)}
          subtitle={strings(monitor.detailKey)}
          isOn={isOpen}
          onChange={screenModel._onToggleChange}
        />
      </ListCard>
      {isOpen &&
        monitor.alerts.map((alert) => (
          <ListCard key={alert.field}>
            <AlertRow
              alert={alert}
              threshold={getThreshold(alert)}
              isLoaded={(pendingThresholds[alert.field] ?? thresholds) !== undefined}
              onPress={() => screenModel.openPicker(alert)}
            />
          </ListCard>
        ))}
      <WheelSheet
        visible={editedAlert !== undefined}
        title={editedAlert && strings(editedAlert.titleKey)}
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

interface AlertRowProps {
  alert: HealthAlert;
  /** Undefined if the alert is off, or until it's loaded. */
  threshold: number | undefined;
  /**
   * Tells an alert that is off from one that hasn't been read yet, since the threshold is
   * undefined in both cases. A pending value counts as loaded.
   */
  isLoaded: boolean;
  onPress: () => void;
}

function AlertRow({ alert, threshold, isLoaded, onPress }: AlertRowProps) {
  const { titleKey, detailKey, defaultValue, unit } = alert;
  const fallbackLabel = isLoaded ? Strings('shut_off') : undefined;
  // Until the values arrive, the detail text uses the default. With a default of 120, the row
  // first explains 120 but shows no value at its side; a loaded 130 then appears in both places.
  const detailValue = isLoaded ? threshold : defaultValue;
  // An alert without a default keeps its detail text in every state. One with a default loses it
  // when the alert is off, as there is no number to fill in.
  const hasDetail = defaultValue === undefined || detailValue !== undefined;
  return (
    <ListRow
      title={Strings(titleKey)}
      subtitle={hasDetail ? StringsWithParams(detailKey, { s: detailValue }) : undefined}
      value={threshold === undefined ? fallbackLabel : formatThreshold(threshold, unit)}
      onPress={onPress}
    />
  );
}

/**
 * Returns a function rather than a fixed title, so the text is looked up in the language of the
 * props it's given.
 */
const createNavigationOptions =
  ({ titleKey }: Monitor) =>
  ({ screenProps }: Props): ScreenOptions => ({ title: screenProps.language.strings(titleKey) });

/**
 * The route's parameters don't say which measurement is meant, so each route has its own component
 * that fixes it.
 */
export const HeartRateKeepMonitorScreenView = (props: Props) => (
  <ContinuousMonitorPage {...props} monitor={MONITORS.heartRate} />
);
HeartRateKeepMonitorScreenView.navigationOptions = createNavigationOptions(MONITORS.heartRate);

export const BloodOxyKeepMonitorScreenView = (props: Props) => (
  <ContinuousMonitorPage {...props} monitor={MONITORS.bloodOxygen} />
);
BloodOxyKeepMonitorScreenView.navigationOptions = createNavigationOptions(MONITORS.bloodOxygen);

export const AutoPressureDetectionScreenView = (props: Props) => (
  <ContinuousMonitorPage {...props} monitor={MONITORS.stress} />
);
AutoPressureDetectionScreenView.navigationOptions = createNavigationOptions(MONITORS.stress);
