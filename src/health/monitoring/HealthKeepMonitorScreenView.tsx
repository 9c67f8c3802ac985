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

type MonitorIcon =
  `deviceHealthMonitor${'HeartRate' | 'BloodOxy' | 'PressureDetection' | 'WaterRemind' | 'SedentaryRemind'}Icon`;

const rows: readonly { type: HealthMonitorType; title: TranslationKey; icon: MonitorIcon }[] = [
  {
    type: HealthMonitorType.heartRate,
    title: 'allday_heart_rate',
    icon: 'deviceHealthMonitorHeartRateIcon',
  },
  {
    type: HealthMonitorType.bloodOxygen,
    title: 'allday_blood_oxygen',
    icon: 'deviceHealthMonitorBloodOxyIcon',
  },
  {
    type: HealthMonitorType.preessureDetection,
    title: 'automatic_pressure_detection',
    icon: 'deviceHealthMonitorPressureDetectionIcon',
  },
  {
    type: HealthMonitorType.waterRemind,
    title: 'waterReminder',
    icon: 'deviceHealthMonitorWaterRemindIcon',
  },
  {
    type: HealthMonitorType.sedentaryRemind,
    title: 'sedentaryReminder',
    icon: 'deviceHealthMonitorSedentaryRemindIcon',
  },
];

/** Whether the text of a title is in upper case. Titles of reminders aren't. */
const isUpperCaseTitle = (title: TranslationKey) => !title.endsWith('Reminder');

export function HealthKeepMonitorScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<HealthKeepMonitorParams>) {
  const [screenModel, { isOpen }] = useScreenModel(() => new HealthKeepMonitorScreen(navigation));
  const { strings, languageId } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  return (
    <Page>
      {rows.map(({ type, title, icon }) => (
        <ListCard key={type}>
          <ListRow
            title={isUpperCaseTitle(title) ? toListTitle(strings(title), languageId) : strings(title)}
            subtitle={isOpen[type] === undefined ? undefined : strings(isOpen[type] ? 'opened' : 'unopened')}
            rightElement={<Image source={imageTheme[icon]} style={styles.icon} />}
            onPress={() => screenModel.openRow(type)}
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
