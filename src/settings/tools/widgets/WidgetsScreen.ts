import type { ImageSourcePropType as Picture } from 'react-native';
import type { ScreenNavigation } from '../../../app/navigation/types';
import { TouchFilter } from '../../../app/widgets/TouchFilter';
import { toastShort } from '../../../app/widgets/toast';
import type { LoginInfo } from '../../../cloud/loginInfo';
import { Strings } from '../../../i18n/lookup';
import { BaseView } from '../../../platform/BaseView';
import {
  i_widget_activity,
  i_widget_call,
  i_widget_rate,
  i_widget_sleep,
  i_widget_weather,
} from '../../../platform/images.generated';
import { _onCapitalizeWords } from '../../../platform/texts';
import { WidgetsPresenter, type WidgetsView } from './WidgetsPresenter';

export interface WidgetsParams {
  mac: string;
  pid: string;
  loginInfo: LoginInfo;
  /** Set by this screen, and called by the button in its header. */
  sureSettingClick?: () => void;
}

declare module '../../../app/navigation/types' {
  interface Routes {
    widgetsScreen: WidgetsParams;
  }
}

export interface WidgetEntry {
  name: string;
  icon: Picture;
  /** ID of the widget on the watch. */
  value: number;
}

export interface WidgetsState {
  /** Widgets that the watch shows, in its order. */
  addedWidgets: readonly WidgetEntry[];
  /** Widgets that the user can add. */
  normalWidgets: readonly WidgetEntry[];
  showLoadingDialog: boolean;
}

const MIN_WIDGETS = 3;
const MAX_WIDGETS = 6;
/** Means "no widget". The watch requires it at the start of its list. */
const NO_WIDGET = '0';

/** Lets the user select the widgets of the watch, and their order. */
export class WidgetsScreen extends BaseView<WidgetsState, WidgetsPresenter> implements WidgetsView {
  private readonly allWidgets: Readonly<Record<string, WidgetEntry>> = {
    1: { name: Strings('activity'), icon: i_widget_activity(), value: 1 },
    2: { name: capitalizeWords(Strings('heart_rate')), icon: i_widget_rate(), value: 2 },
    3: { name: Strings('weather'), icon: i_widget_weather(), value: 3 },
    4: { name: capitalizeWords(Strings('sleep')), icon: i_widget_sleep(), value: 4 },
    5: { name: Strings('call'), icon: i_widget_call(), value: 5 },
  };

  constructor(private readonly navigation: ScreenNavigation<WidgetsParams>) {
    super({ addedWidgets: [], normalWidgets: [], showLoadingDialog: false });
  }

  protected override initPresenter(): WidgetsPresenter {
    return new WidgetsPresenter(this);
  }

  override onMount(): void {
    this.navigation.setParams({ sureSettingClick: this._onSaveFicheClick });
    this._onGetPresenter()._onGetCardInfo(this.navigation.params.mac);
  }

  _onShowOrHiddenLoadingDialog(showLoadingDialog: boolean, then?: () => void): void {
    this.setState({ showLoadingDialog });
    then?.();
  }

  _onSetCardListDataIds(ids: readonly string[]): void {
    this.setState({
      // Create new objects, because a watch may have the same widget twice.
      addedWidgets: ids.flatMap((id) => (this.allWidgets[id] ? [{ ...this.allWidgets[id] }] : [])),
      normalWidgets: Object.values(this.allWidgets).filter(({ value }) => !ids.includes(String(value))),
    });
  }

  _onNavBack(): void {
    this.navigation.pop();
  }

  /**
   * Ignores the second tap of a double tap, because another widget moves to the same position. `addWidget` does so,
   * too.
   */
  removeWidget = (widget: WidgetEntry): void => {
    if (!TouchFilter.filter()) return;
    const { addedWidgets, normalWidgets } = this.state;
    if (addedWidgets.length <= MIN_WIDGETS) {
      toastShort(Strings('widget_remove_limit'));
      return;
    }
    this.setState({
      addedWidgets: addedWidgets.filter((shownWidget) => shownWidget !== widget),
      normalWidgets: [...normalWidgets, widget],
    });
  };

  addWidget = (widget: WidgetEntry): void => {
    if (!TouchFilter.filter()) return;
    const { addedWidgets, normalWidgets } = this.state;
    if (addedWidgets.length >= MAX_WIDGETS) {
      toastShort(Strings('widget_add_limit'));
      return;
    }
    const isAdded = addedWidgets.some(({ value }) => value === widget.value);
    this.setState({
      addedWidgets: isAdded ? addedWidgets : [...addedWidgets, widget],
      normalWidgets: normalWidgets.filter((otherWidget) => otherWidget !== widget),
    });
  };

  reorderWidgets = (addedWidgets: readonly WidgetEntry[]): void => this.setState({ addedWidgets });

  /** Sends the widgets to the watch, unless they couldn't be read. */
  private readonly _onSaveFicheClick = (): void => {
    const { addedWidgets, normalWidgets } = this.state;
    if (addedWidgets.length + normalWidgets.length === 0) return;
    const ids = [NO_WIDGET, ...addedWidgets.map(({ value }) => value)];
    this._onGetPresenter()._onSetCardInfo(this.navigation.params.mac, ids.join(','), true, ids.length);
  };
}

const capitalizeWords = (text: string) => _onCapitalizeWords(text.toLowerCase());
