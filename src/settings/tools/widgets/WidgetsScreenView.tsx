/*
 * Renders two cards, one with the added widgets, which can be dragged and removed, and one with
 * those that can be added. Taps and drags call methods of the `WidgetsScreen` model, and the state
 * that results from them is rendered here. The confirm button lies in the header, outside the
 * component, and reaches the model through a navigation param.
 */
import { Image } from 'react-native';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { DragHandle } from '../../../app/widgets/dragList/DragHandle';
import { DragList } from '../../../app/widgets/dragList/DragList';
import { ListCard } from '../../../app/widgets/ListCard';
import { ListRow } from '../../../app/widgets/ListRow';
import { Page } from '../../../app/widgets/Page';
import { type WidgetEntry, type WidgetsParams, WidgetsScreen } from './WidgetsScreen';

type Props = ScreenComponentProps<WidgetsParams>;

export function WidgetsScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new WidgetsScreen(navigation));
  const { addedWidgets, normalWidgets, showLoadingDialog } = state;
  const { imageTheme } = screenProps.theme.theme;
  const { strings } = screenProps.language;
  /** Returns a unique key, because a watch may have the same widget twice. */
  const getKey = (widget: WidgetEntry) => {
    // Tells copies apart by identity, so the model must keep each one a separate object. If the
    // watch has widget 1 twice, the keys are "1/0" and "1/1"; with one shared object, both would
    // be "1/0".
    const sameWidgets = addedWidgets.filter(({ value }) => value === widget.value);
    return `${widget.value}/${sameWidgets.indexOf(widget)}`;
  };
  // Both lists are empty until the watch has answered, so neither card appears before that.
  return (
    <Page>
      {addedWidgets.length > 0 && (
        <ListCard heading={strings('added')}>
          <DragList
            items={addedWidgets}
            getKey={getKey}
            onMove={model.reorderWidgets}
            isInCard
            renderItem={(widget) => (
              <ListRow
                icon={widget.icon}
                iconSize={32}
                title={widget.name}
                onPress={() => model.removeWidget(widget)}
                rightElement={<Image source={imageTheme.flatListItemRightDelIcon} style={iconStyle} />}
                dragHandle={<DragHandle label={widget.name} />}
              />
            )}
          />
        </ListCard>
      )}
      {normalWidgets.length > 0 && (
        <ListCard heading={strings('not_added')}>
          {normalWidgets.map((widget) => (
            <ListRow
              key={widget.value}
              icon={widget.icon}
              iconSize={32}
              title={widget.name}
              onPress={() => model.addWidget(widget)}
              rightElement={<Image source={imageTheme.flatListItemRightAddIcon} style={iconStyle} />}
            />
          ))}
        </ListCard>
      )}
      <CommonLoadingView show={showLoadingDialog} loadindText={strings('loading')} />
    </Page>
  );
}

// The header has no access to the model, so it calls the function that the model stores in the
// params when it is mounted. While the param is missing, a tap does nothing.
WidgetsScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('widgets').toUpperCase(),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navConfirmIcon}
      label={screenProps.language.strings('confirm')}
      onPress={() => navigation.params.sureSettingClick?.()}
    />
  ),
});

const iconStyle = { width: 24, height: 24 };
