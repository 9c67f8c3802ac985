/*
 * Draws the screens on which the user picks a product, a suggestion topic or an issue for the
 * feedback. Each view creates its model through useScreenModel, turns the state that comes with it
 * into rows, and reports presses back to the model. The views keep no selection or expansion state
 * of their own, so a press shows up only once the model supplies new state. The two views that
 * load data also show a retry element and a loading indicator, driven by hasFailed and loading.
 */
import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenComponentProps, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import { ListRow, OptionRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import type { TranslationKey } from '../../i18n/registers';
import { FeedbackSelectCategoryScreen, type SelectCategoryParams } from './FeedbackSelectCategoryScreen';
import { FeedbackSelectDeviceScreen, type SelectDeviceParams } from './FeedbackSelectDeviceScreen';
import { FeedbackSelectSuggestScreen, type SelectSuggestParams } from './FeedbackSelectSuggestScreen';

/**
 * Returns a function instead of finished options, because the language is only available in the
 * screenProps passed to it. The assignments to navigationOptions call this while the module is
 * loading, so the const has to stay above them.
 */
const createNavigationOptions =
  (titleKey: TranslationKey) =>
  ({ screenProps }: Pick<ScreenComponentProps, 'screenProps'>): ScreenOptions => ({
    title: screenProps.language.strings(titleKey).toUpperCase(),
  });

function LoadingError({ onRetry }: { onRetry: () => void }) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  return <EmptyList image={imageTheme.flatListSearchEmptyIcon} title="" onRetry={onRetry} />;
}

export function FeedbackSelectDeviceScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<SelectDeviceParams>) {
  const [model, { devices, loading, hasFailed }] = useScreenModel(
    () => new FeedbackSelectDeviceScreen(navigation),
  );
  // The three parts have separate conditions, so a list that is already present stays visible
  // while loading or after a failure. The explicit "> 0" matters: a bare length of 0 would itself
  // be rendered, and React Native doesn't allow a number outside a text element. loadDevices is
  // passed without its model, so it must work when called as a plain function.
  return (
    <Page>
      {hasFailed && <LoadingError onRetry={model.loadDevices} />}
      {devices.length > 0 && (
        <ListCard accessibilityRole="radiogroup">
          {devices.map((device) => (
            <OptionRow
              key={device.id}
              title={device.deviceName}
              isSelected={device.isSelected}
              onPress={() => model.selectDevice(device)}
            />
          ))}
        </ListCard>
      )}
      <CommonLoadingView show={loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}
FeedbackSelectDeviceScreenView.navigationOptions = createNavigationOptions('feedback_your_device');

export function FeedbackSelectSuggestScreenView({ navigation }: ScreenComponentProps<SelectSuggestParams>) {
  const [model, { suggestions }] = useScreenModel(() => new FeedbackSelectSuggestScreen(navigation));
  // The suggestType is a sufficient key because getSuggestions gives its three options different
  // types.
  return (
    <Page>
      <ListCard accessibilityRole="radiogroup">
        {suggestions.map((suggestion) => (
          <OptionRow
            key={suggestion.suggestType}
            title={suggestion.suggestValue}
            isSelected={suggestion.isSelected}
            onPress={() => model.selectSuggestion(suggestion)}
          />
        ))}
      </ListCard>
    </Page>
  );
}
FeedbackSelectSuggestScreenView.navigationOptions = createNavigationOptions('feedback_category');

export function FeedbackSelectCategoryScreenView({
  navigation,
  screenProps,
}: ScreenComponentProps<SelectCategoryParams>) {
  const { strings, languageId } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  const [model, { sections, loading, hasFailed }] = useScreenModel(
    () => new FeedbackSelectCategoryScreen(navigation, languageId),
  );
  // Rows are drawn from section.data alone, while isShow only sets the arrow and the expanded
  // state. The model must therefore change both together: a section with isShow false but two
  // items in data would show a collapsed arrow above two visible rows. Item IDs restart at 0 in
  // each group made by _onParseCategory, so selectItem needs the section as well as the item.
  return (
    <Page>
      {hasFailed && <LoadingError onRetry={model.loadCategories} />}
      {sections.map((section) => (
        <ListCard key={section.key}>
          <ListRow
            title={section.title}
            isExpanded={section.isShow}
            rightElement={
              <Image
                source={section.isShow ? imageTheme.userFeedbackUp : imageTheme.userFeedbackDown}
                style={styles.arrow}
              />
            }
            onPress={() => model.toggleSection(section)}
          />
          {section.data.map((item) => (
            <OptionRow
              key={item.id}
              title={item.categoryItemName}
              isSelected={item.isSelected}
              onPress={() => model.selectItem(section, item)}
            />
          ))}
        </ListCard>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}
FeedbackSelectCategoryScreenView.navigationOptions = createNavigationOptions('feedback_category');

const styles = StyleSheet.create({ arrow: { width: 24, height: 24 } });
