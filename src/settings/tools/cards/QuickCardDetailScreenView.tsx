import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenInput, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { Page } from '../../../app/widgets/Page';
import { ScrollArea } from '../../../app/widgets/ScrollArea';
import { SideScroll } from '../../../app/widgets/SideScroll';
import { Text } from '../../../app/widgets/Text';
import { CardPreview, widthOf } from './CardPreview';
import type { QuickCardCatalogueSection } from './catalogue';
import { describeCard } from './describeCard';
import { isEmpty, type QuickCardSlot } from './pages';
import { type QuickCardDetailParams, QuickCardDetailScreen } from './QuickCardDetailScreen';

type Input = ScreenInput<QuickCardDetailParams>;

const SIZE = { height: 80, imageSize: 17, fontSize: 10 };

export function QuickCardDetailScreenView({ navigation, screenProps }: Input) {
  const [model, state] = useScreenModel(() => new QuickCardDetailScreen(navigation));
  return (
    <Page isScrolled={false}>
      <Places slots={state.selectedDataList} onPress={model._onClickDeleteSelect} />
      <ScrollArea showsVerticalScrollIndicator={false} contentContainerStyle={styles.sections}>
        {state.detailDataList.map((section) => (
          <Section key={section.key} section={section} model={model} />
        ))}
      </ScrollArea>
      <CommonLoadingView show={state.loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}

QuickCardDetailScreenView.navigationOptions = ({ navigation, screenProps }: Input): ScreenOptions => ({
  title: screenProps.language.strings('widgets').toUpperCase(),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navConfirmIcon}
      label={screenProps.language.strings('confirm')}
      onPress={() => navigation.params.save?.()}
    />
  ),
});

interface PlacesProps {
  slots: readonly QuickCardSlot[];
  onPress: (place: number) => void;
}

/** The page itself. A tap on a card takes it away. */
function Places({ slots, onPress }: PlacesProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  return (
    <View style={[styles.places, { borderColor: colorTheme.quickCardBorderColor }]}>
      {slots.map((slot, place) => {
        // biome-ignore-start lint/suspicious/noArrayIndexKey: a place is known by its number only
        if (!slot.isShow) return null;
        if (isEmpty(slot)) return <CardPreview key={place} card={slot} size={SIZE} />;
        return (
          <Pressable
            key={place}
            accessibilityRole="button"
            accessibilityLabel={`${language.strings('delete')}: ${describeCard(slot)}`}
            onPress={() => onPress(place)}
          >
            <CardPreview card={slot} size={SIZE} />
            <Image source={imageTheme.deviceDialWatchImageCloseIcon} style={styles.cross} />
          </Pressable>
        );
        // biome-ignore-end lint/suspicious/noArrayIndexKey: a place is known by its number only
      })}
    </View>
  );
}

interface SectionProps {
  section: QuickCardCatalogueSection;
  model: QuickCardDetailScreen;
}

/** The cards of one family. What the sport cards show can be chosen. */
function Section({ section: { title, data }, model }: SectionProps) {
  const { theme } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  const sport = data.find(({ sportId }) => sportId !== 0);
  const heading = <Text style={[textTheme.flatListItemTitle, styles.heading]}>{title}</Text>;
  return (
    <View style={[styles.section, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <SideScroll contentContainerStyle={styles.cards}>
        {data.map((card, index) => (
          <Pressable
            key={card.index}
            accessibilityRole="button"
            accessibilityLabel={`${title} ${index + 1}/${data.length}`}
            onPress={() => model._onClickAddQuickCard(card)}
            style={({ pressed }) => [{ width: widthOf(card.type, SIZE) }, pressed && styles.pressed]}
          >
            <CardPreview card={card} size={SIZE} />
          </Pressable>
        ))}
      </SideScroll>
      {sport ? (
        <Pressable accessibilityRole="button" onPress={model._onPushToCommonSportList} style={styles.sport}>
          {heading}
          <Text style={textTheme.flatListItemRightTitle}>{describeCard(sport)}</Text>
          <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.arrow} />
        </Pressable>
      ) : (
        heading
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  places: {
    width: 212,
    height: 212,
    alignSelf: 'center',
    alignContent: 'center',
    justifyContent: 'center',
    flexDirection: 'row',
    flexWrap: 'wrap',
    marginTop: 16,
    paddingHorizontal: 25,
    borderRadius: 106,
    borderWidth: 1,
    backgroundColor: '#000000',
  },
  cross: { position: 'absolute', top: 0, right: 0, width: 20, height: 20 },
  sections: { paddingVertical: 16, gap: 12 },
  section: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  cards: { paddingHorizontal: 12, paddingTop: 16, gap: 8 },
  heading: { flex: 1, paddingHorizontal: 20, paddingVertical: 12 },
  sport: { minHeight: 44, flexDirection: 'row', alignItems: 'center', paddingRight: 12 },
  arrow: { width: 24, height: 24 },
  pressed: { opacity: 0.6 },
});
