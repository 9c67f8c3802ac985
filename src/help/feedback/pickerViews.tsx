/*
 * Connects the feedback pickers for products, suggestion topics and issues to their models. State
 * flows from the model through useScreenModel into the rows, and a press passes the pressed object
 * back to the model. Products and suggestions are flat radio groups, whereas issues are grouped
 * into sections that expand and collapse. Failure and loading are shown only for products and
 * issues, whose models report them.
 */
import { Image, StyleSheet } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { useScreenModel } from '../../app/context/useScreenModel';
import type { ScreenInput, ScreenOptions } from '../../app/navigation/types';
import { CommonLoadingView } from '../../app/widgets/CommonLoadingView';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import { ChoiceRow, ListRow } from '../../app/widgets/ListRow';
import { Page } from '../../app/widgets/Page';
import type { TranslationKey } from '../../i18n/registers';
import { FeedbackSelectCategoryScreen, type SelectCategoryParams } from './FeedbackSelectCategoryScreen';
import { FeedbackSelectDeviceScreen, type SelectDeviceParams } from './FeedbackSelectDeviceScreen';
import { FeedbackSelectSuggestScreen, type SelectSuggestParams } from './FeedbackSelectSuggestScreen';

/**
 * Takes the key first and the screenProps later, so that the title is looked up when the options
 * are requested and not when the module loads. Being a const, it must be defined before the
 * navigationOptions assignments that call it.
 */
const titled =
  (key: TranslationKey) =>
  ({ screenProps }: Pick<ScreenInput, 'screenProps'>): ScreenOptions => ({
    title: screenProps.language.strings(key).toUpperCase(),
  });

/**
 * Shared by the product and issue pickers. It reads the theme from the context, so its callers
 * only have to supply the retry function.
 */
function Refused({ onRetry }: { onRetry: () => void }) {
  const { imageTheme } = useDynamicsContext().theme.theme;
  return <EmptyList picture={imageTheme.flatListSearchEmptyIcon} title="" onRetry={onRetry} />;
}

export function FeedbackSelectDeviceScreenView({ navigation, screenProps }: ScreenInput<SelectDeviceParams>) {
  const [model, { devices, loading, hasFailed }] = useScreenModel(
    () => new FeedbackSelectDeviceScreen(navigation),
  );
  // An empty product list draws no card, so the radio group never appears without rows. The key is
  // the product's position in the response, as set by _onParseDeviceList: it identifies a product
  // within one list, but can belong to another product after a reload. load is handed over as a
  // bare function, so it can't rely on being called on the model.
  return (
    <Page>
      {hasFailed && <Refused onRetry={model.load} />}
      {devices.length > 0 && (
        <ListCard accessibilityRole="radiogroup">
          {devices.map((device) => (
            <ChoiceRow
              key={device.id}
              title={device.deviceName}
              isChosen={device.isSelected}
              onPress={() => model.choose(device)}
            />
          ))}
        </ListCard>
      )}
      <CommonLoadingView show={loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}
FeedbackSelectDeviceScreenView.navigationOptions = titled('feedback_your_device');

export function FeedbackSelectSuggestScreenView({ navigation }: ScreenInput<SelectSuggestParams>) {
  const [model, { suggestions }] = useScreenModel(() => new FeedbackSelectSuggestScreen(navigation));
  // There is no failure or loading element here, because the suggestions are the only state that
  // this view reads.
  return (
    <Page>
      <ListCard accessibilityRole="radiogroup">
        {suggestions.map((suggestion) => (
          <ChoiceRow
            key={suggestion.suggestType}
            title={suggestion.suggestValue}
            isChosen={suggestion.isSelected}
            onPress={() => model.choose(suggestion)}
          />
        ))}
      </ListCard>
    </Page>
  );
}
FeedbackSelectSuggestScreenView.navigationOptions = titled('feedback_category');

export function FeedbackSelectCategoryScreenView({
  navigation,
  screenProps,
}: ScreenInput<SelectCategoryParams>) {
  const { strings, languageId } = screenProps.language;
  const { imageTheme } = screenProps.theme.theme;
  // The issue model receives languageId as well as navigation, unlike the other two models. The
  // function captures the value from the render in which it was created.
  const [model, { sections, loading, hasFailed }] = useScreenModel(
    () => new FeedbackSelectCategoryScreen(navigation, languageId),
  );
  // A collapsed section has empty data, so it shows only its title row without a check of isShow.
  // Keys need to be unique only within one card: sections with two and three issues have the item
  // IDs 0, 1 and 0, 1, 2. For the same reason, choose receives the section together with the item.
  return (
    <Page>
      {hasFailed && <Refused onRetry={model.load} />}
      {sections.map((section) => (
        <ListCard key={section.key}>
          <ListRow
            title={section.title}
            isExpanded={section.isShow}
            right={
              <Image
                source={section.isShow ? imageTheme.userFeedbackUp : imageTheme.userFeedbackDown}
                style={styles.arrow}
              />
            }
            onPress={() => model.toggle(section)}
          />
          {section.data.map((item) => (
            <ChoiceRow
              key={item.id}
              title={item.categoryItemName}
              isChosen={item.isSelected}
              onPress={() => model.choose(section, item)}
            />
          ))}
        </ListCard>
      ))}
      <CommonLoadingView show={loading} loadindText={strings('loading')} />
    </Page>
  );
}
FeedbackSelectCategoryScreenView.navigationOptions = titled('feedback_category');

const styles = StyleSheet.create({ arrow: { width: 24, height: 24 } });
