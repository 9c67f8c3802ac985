/*
 * Lists the all-day measurements and reminders as rows with an icon, and passes a tap to
 * `HealthKeepMonitorScreen`, which opens the matching settings. The rows are there from the start;
 * their subtitles appear one after the other as the watch answers, and change again when a
 * settings screen reports back.
 */
import { Image, StyleSheet } from 'react-native';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import { HealthMonitorType } from '../../device/enumerations';
import type { TranslationKey } from '../../i18n/registers';
import { toListTitle } from '../../platform/texts';
import { type HealthKeepMonitorParams, HealthKeepMonitorScreen } from './HealthKeepMonitorScreen';

/**
 * Built from the five possible names, so a misspelled icon key in the rows below fails to compile.
 */
type MonitorIconKey =
  `deviceHealthMonitor${'HeartRate' | 'BloodOxy' | 'PressureDetection' | 'WaterRemind' | 'SedentaryRemind'}Icon`;

/**
 * The type links a row to its state and to the screen behind it, and is also its React key, so it
 * must not occur twice. The ending of the title key matters, too: it decides whether the title
 * goes through `toListTitle`.
 */
const monitorRows: readonly { type: HealthMonitorType; titleKey: TranslationKey; iconKey: MonitorIconKey }[] =
  [
    {
      type: HealthMonitorType.heartRate,
      titleKey: 'allday_heart_rate',
      iconKey: 'deviceHealthMonitorHeartRateIcon',
    },
    {
      type: HealthMonitorType.bloodOxygen,
      titleKey: 'allday_blood_oxygen',
      iconKey: 'deviceHealthMonitorBloodOxyIcon',
    },
    {
      type: HealthMonitorType.preessureDetection,
      titleKey: 'automatic_pressure_detection',
      iconKey: 'deviceHealthMonitorPressureDetectionIcon',
    },
    {
      type: HealthMonitorType.waterRemind,
      titleKey: 'waterReminder',
      iconKey: 'deviceHealthMonitorWaterRemindIcon',
    },
    {
      type: HealthMonitorType.sedentaryRemind,
      titleKey: 'sedentaryReminder',
      iconKey: 'deviceHealthMonitorSedentaryRemindIcon',
    },
  ];

/** Whether the text of a title is in upper case. Titles of reminders aren't. */
const isUpperCaseTitle = (titleKey: TranslationKey) => !titleKey.endsWith('Reminder');

/**
 * A row without a subtitle is one whose state isn't known, as opposed to one that is off. It can
 * be tapped all the same: a measurement's screen then reads the state itself, while a reminder's
 * screen starts as off.
 */
export function HealthKeepMonitorScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<HealthKeepMonitorParams>) {
  const [screenModel, { isOpen }] = useScreenModel(() => new HealthKeepMonitorScreen(navigation));
  const { strings, languageId } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  return (
    <Page>
      {monitorRows.map(({ type, titleKey, iconKey }) => (
        <ListCard key={type}>
          <ListRow
            title={
              isUpperCaseTitle(titleKey) ? toListTitle(strings(titleKey), languageId) : strings(titleKey)
            }
            subtitle={isOpen[type] === undefined ? undefined : strings(isOpen[type] ? 'opened' : 'unopened')}
            rightElement={<Image source={imageTheme[iconKey]} style={styles.icon} />}
            onPress={() => screenModel.openSettingScreen(type)}
          />
        </ListCard>
      ))}
    </Page>
  );
}

HealthKeepMonitorScreenView.navigationOptions = ({
  screenProps,
}: ScreenComponentProps<HealthKeepMonitorParams>): ScreenOptions => ({
  title: screenProps.language.strings('health_monitor'),
});

const styles = StyleSheet.create({ icon: { width: 24, height: 24 } });
