/*
 * Describes the tabs as data: each has a name, a label, an icon and the routes of its own stack.
 * `as const satisfies` checks the list against `Tab` but keeps the route names as literal types,
 * from which the screen test derives its keys.
 */
import type { ScreenRoute } from '../app/navigation/ScreenStack';
import { HomeScreenView } from '../home/HomeScreenView';
import type { TranslationKey } from '../i18n/registers';
import { MineScreenView } from '../profile/tab/MineScreenView';
import { DeviceScreenView } from '../settings/device/tab/DeviceScreenView';
import { ExerciseMainScreenView } from '../workout/start/ExerciseMainScreenView';
import { DeviceIcon, ExeciseIcon, HomeIcon, SettingIcon, type TabIcon } from './TabIcons';

export interface Tab {
  /**
   * Names the tab, not its screen: the tab 'Device' holds the route 'deviceScreen'. Only
   * 'exerciseMainScreen' is used for both.
   */
  name: string;
  /** Read by screen readers, because the tab shows only an icon. */
  labelKey: TranslationKey;
  icon: TabIcon;
  routes: readonly ScreenRoute[];
}

/** The tabs from left to right. The stack of each tab has one screen. */
export const tabs = [
  {
    name: 'Home',
    labelKey: 'today',
    icon: HomeIcon,
    routes: [{ name: 'home', getComponent: () => HomeScreenView }],
  },
  {
    name: 'exerciseMainScreen',
    labelKey: 'execise',
    icon: ExeciseIcon,
    routes: [{ name: 'exerciseMainScreen', getComponent: () => ExerciseMainScreenView }],
  },
  {
    name: 'Device',
    labelKey: 'device',
    icon: DeviceIcon,
    routes: [{ name: 'deviceScreen', getComponent: () => DeviceScreenView }],
  },
  {
    name: 'Mine',
    labelKey: 'mine_tab',
    icon: SettingIcon,
    routes: [{ name: 'mineScreen', getComponent: () => MineScreenView }],
  },
] as const satisfies readonly Tab[];
