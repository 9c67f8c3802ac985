/*
 * Draws the pages of three monitors from the state of a KeepMonitorScreen: a switch, a row for
 * each alert while the switch is on, and one wheel sheet that serves whichever alert is being
 * chosen. A tap on a row puts its alert into the state, which opens the sheet. The confirmed row
 * comes back as text, is turned into a number again and goes to the model.
 */
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, SwitchRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { WheelSheet } from '../../app/widgets/WheelSheet';
import { Strings, StringsWithParams } from '../../i18n/lookup';
import { type KeepMonitorParams, KeepMonitorScreen, MONITORS, type Monitor } from './KeepMonitorScreen';
import type { Alert } from './thresholds';

type Input = ScreenInput<KeepMonitorParams>;

/**
 * The text also serves as the key by which a confirmed row is traced back to its value, so the
 * rows and the start of the wheel have to be named here as well.
 */
const nameOf = (value: number, unit: Alert['unit']) =>
  unit === '%' ? `${value}%` : `${value} ${Strings('times_min')}`;

/** The page of a monitor: all of them are alike. */
function KeepMonitorPage({ navigation, screenProps, monitor }: Input & { monitor: Monitor }) {
  const [model, state] = useScreenModel(() => new KeepMonitorScreen(navigation, monitor));
  const { isOpen, thresholds, choices, chosen } = state;
  const { strings } = screenProps.language;
  const off = strings('shut_off');
  /** Nothing for an alert that is off. */
  const thresholdOf = ({ field, off: noAlert }: Alert) => {
    // The user's choice goes first, so the row keeps it while the watch is still being asked. 0
    // counts as a value here, since it can mean "off".
    const value = choices[field] ?? thresholds?.[field];
    return value === noAlert ? undefined : value;
  };
  const names = chosen?.values.map((value) => nameOf(value, chosen.unit)) ?? [];
  const start = chosen && thresholdOf(chosen);
  const choose = (name: string) => {
    // "Off" isn't among the names, so its index is -1 and the value undefined. Another unknown
    // name gives undefined too, and the next line drops it, or it would switch the alert off.
    const value = chosen?.values[names.indexOf(name)];
    if (chosen && (value !== undefined || name === off)) model._onChangeValue(chosen, value);
  };
  return (
    <Page>
      <ListCard>
        <SwitchRow
          title={strings(monitor.title)}
          subtitle={strings(monitor.detail)}
          isOn={isOpen}
          onChange={model._onToggleChange}
        />
      </ListCard>
      {isOpen &&
        monitor.alerts.map((alert) => {
          const value = thresholdOf(alert);
          // Until the watch has answered or the user has chosen, the row shows no value, rather
          // than an "off" that may be wrong.
          const isKnown = (choices[alert.field] ?? thresholds) !== undefined;
          const noValue = isKnown ? off : undefined;
          // The detail names the usual value for as long as the real one is unknown. Once the
          // alert is known to be off there is no number to name, and a detail that needs one is
          // left out.
          const named = isKnown ? value : alert.usual;
          const hasDetail = alert.usual === undefined || named !== undefined;
          return (
            <ListCard key={alert.field}>
              <ListRow
                title={strings(alert.title)}
                subtitle={hasDetail ? StringsWithParams(alert.detail, { s: named }) : undefined}
                value={value === undefined ? noValue : nameOf(value, alert.unit)}
                onPress={() => model.openPicker(alert)}
              />
            </ListCard>
          );
        })}
      <WheelSheet
        visible={chosen !== undefined}
        title={chosen && strings(chosen.title)}
        wheels={[{ rows: [off, ...names], start: chosen && start ? nameOf(start, chosen.unit) : off }]}
        onConfirm={choose}
        onCancel={model.closePicker}
      />
    </Page>
  );
}

/**
 * Takes the monitor first and the screen's input later, so the title is looked up in the language
 * that is passed in with each call.
 */
const titled =
  ({ title }: Monitor) =>
  ({ screenProps }: Input): ScreenOptions => ({ title: screenProps.language.strings(title) });

export const HeartRateKeepMonitorScreenView = (input: Input) => (
  <KeepMonitorPage {...input} monitor={MONITORS.heartRate} />
);
HeartRateKeepMonitorScreenView.navigationOptions = titled(MONITORS.heartRate);

export const BloodOxyKeepMonitorScreenView = (input: Input) => (
  <KeepMonitorPage {...input} monitor={MONITORS.bloodOxygen} />
);
BloodOxyKeepMonitorScreenView.navigationOptions = titled(MONITORS.bloodOxygen);

export const AutoPressureDetectionScreenView = (input: Input) => (
  <KeepMonitorPage {...input} monitor={MONITORS.stress} />
);
AutoPressureDetectionScreenView.navigationOptions = titled(MONITORS.stress);
