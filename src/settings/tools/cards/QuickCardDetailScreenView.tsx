/*
 * Draws the editor for one page of cards: the slots of the page on top and, below them, the
 * catalogue of cards that can be added. The view keeps no state of its own. Taps go to the model,
 * which replaces its lists, and the new state is drawn. The confirm button belongs to the header,
 * outside the component, so it reaches the model through a function that the model puts in the
 * navigation params when it mounts.
 */
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { useScreenModel } from '../../../app/context/useScreenModel';
import { HeaderButton } from '../../../app/navigation/ScreenHeader';
import type { ScreenComponentProps, ScreenOptions } from '../../../app/navigation/types';
import { CommonLoadingView } from '../../../app/widgets/CommonLoadingView';
import { HorizontalScroll } from '../../../app/widgets/HorizontalScroll';
import { Page } from '../../../app/widgets/Page';
import { ScrollArea } from '../../../app/widgets/ScrollArea';
import { Text } from '../../../app/widgets/Text';
import { CardPreview, getCardWidth } from './CardPreview';
import type { QuickCardCatalogueSection } from './catalogue';
import { describeCard } from './describeCard';
import { isEmptySlot, type QuickCardSlot } from './pages';
import { type QuickCardDetailParams, QuickCardDetailScreen } from './QuickCardDetailScreen';

type Props = ScreenComponentProps<QuickCardDetailParams>;

/**
 * Shared by the slots and the catalogue, so a card has the same size before and after it is added.
 * The height is tied to the width of the page circle in the styles below.
 */
const CARD_SIZE = { height: 80, imageSize: 17, fontSize: 10 };

export function QuickCardDetailScreenView({ navigation, screenProps }: Props) {
  const [model, state] = useScreenModel(() => new QuickCardDetailScreen(navigation));
  // The page itself doesn't scroll, so the slots stay in view while the user scrolls through the
  // catalogue. The model's handlers can be passed on as they are, because they are arrow functions
  // that stay bound to it.
  return (
    <Page isScrollable={false}>
      <PageSlots slots={state.selectedDataList} onPress={model._onClickDeleteSelect} />
      <ScrollArea showsVerticalScrollIndicator={false} contentContainerStyle={styles.sections}>
        {state.detailDataList.map((section) => (
          <Section key={section.key} section={section} model={model} />
        ))}
      </ScrollArea>
      <CommonLoadingView show={state.loading} loadindText={screenProps.language.strings('loading')} />
    </Page>
  );
}

// The save function is looked up at the moment of the tap. Until the model has set it, the
// optional call makes a tap do nothing.
QuickCardDetailScreenView.navigationOptions = ({ navigation, screenProps }: Props): ScreenOptions => ({
  title: screenProps.language.strings('widgets').toUpperCase(),
  right: (
    <HeaderButton
      image={screenProps.theme.theme.imageTheme.navConfirmIcon}
      label={screenProps.language.strings('confirm')}
      onPress={() => navigation.params.save?.()}
    />
  ),
});

interface PageSlotsProps {
  /**
   * The complete list, hidden slots included, because the index given to onPress counts them too.
   */
  slots: readonly QuickCardSlot[];
  onPress: (slotIndex: number) => void;
}

/** Shows the page. A tap on a card removes it. */
function PageSlots({ slots, onPress }: PageSlotsProps) {
  const { theme, language } = useDynamicsContext();
  const { colorTheme, imageTheme } = theme.theme;
  return (
    <View style={[styles.pageSlots, { borderColor: colorTheme.quickCardBorderColor }]}>
      {slots.map((slot, slotIndex) => {
        // biome-ignore-start lint/suspicious/noArrayIndexKey: a slot is only identified by its position
        if (!slot.isShow) return null;
        // A hidden slot is covered by the rectangle before it, which already fills the row, so
        // drawing it would shift the slots that follow. It still counts in slotIndex: with a
        // rectangle in slot 0 and slot 1 hidden, a card in slot 2 reports 2, which is its index in
        // the model's list.
        if (isEmptySlot(slot)) return <CardPreview key={slotIndex} card={slot} size={CARD_SIZE} />;
        return (
          <Pressable
            key={slotIndex}
            accessibilityRole="button"
            accessibilityLabel={`${language.strings('delete')}: ${describeCard(slot)}`}
            onPress={() => onPress(slotIndex)}
          >
            <CardPreview card={slot} size={CARD_SIZE} />
            <Image source={imageTheme.deviceDialWatchImageCloseIcon} style={styles.deleteIcon} />
          </Pressable>
        );
        // biome-ignore-end lint/suspicious/noArrayIndexKey: a slot is only identified by its position
      })}
    </View>
  );
}

interface SectionProps {
  section: QuickCardCatalogueSection;
  model: QuickCardDetailScreen;
}

/** Shows the cards of one family. For sport cards, the user can select the sport. */
function Section({ section: { title, data }, model }: SectionProps) {
  const { theme } = useDynamicsContext();
  const { colorTheme, imageTheme, textTheme } = theme.theme;
  // A card without a sport must have sportId 0 here, as undefined would pass the test. One card is
  // enough to describe the section, because selecting a sport gives it to all sport cards at once.
  const sportCard = data.find(({ sportId }) => sportId !== 0);
  const heading = <Text style={[textTheme.flatListItemTitle, styles.heading]}>{title}</Text>;
  // The title is the same for the whole section, so the label adds the position: the second of
  // three cards ends in 2/3.
  return (
    <View style={[styles.section, { backgroundColor: colorTheme.flatListItemBackGroundColor }]}>
      <HorizontalScroll contentContainerStyle={styles.cards}>
        {data.map((card, index) => (
          <Pressable
            key={card.index}
            accessibilityRole="button"
            accessibilityLabel={`${title} ${index + 1}/${data.length}`}
            onPress={() => model._onClickAddQuickCard(card)}
            style={({ pressed }) => [
              { width: getCardWidth(card.type, CARD_SIZE) },
              pressed && styles.pressed,
            ]}
          >
            <CardPreview card={card} size={CARD_SIZE} />
          </Pressable>
        ))}
      </HorizontalScroll>
      {sportCard ? (
        <Pressable
          accessibilityRole="button"
          onPress={model._onPushToCommonSportList}
          style={styles.sportButton}
        >
          {heading}
          <Text style={textTheme.flatListItemRightTitle}>{describeCard(sportCard)}</Text>
          <Image source={imageTheme.flatListItemRightExpandIcon} style={styles.arrow} />
        </Pressable>
      ) : (
        heading
      )}
    </View>
  );
}

/**
 * The circle leaves 212 - 2 * 25 - 2 * 1 = 160 for a row: two cards of 80, or one rectangle that
 * is twice as wide as high. If the card height, padding or border changes alone, the rows no
 * longer wrap in pairs.
 */
const styles = StyleSheet.create({
  pageSlots: {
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
  deleteIcon: { position: 'absolute', top: 0, right: 0, width: 20, height: 20 },
  sections: { paddingVertical: 16, gap: 12 },
  section: { marginHorizontal: 20, borderRadius: 20, overflow: 'hidden' },
  cards: { paddingHorizontal: 12, paddingTop: 16, gap: 8 },
  heading: { flex: 1, paddingHorizontal: 20, paddingVertical: 12 },
  sportButton: { minHeight: 44, flexDirection: 'row', alignItems: 'center', paddingRight: 12 },
  arrow: { width: 24, height: 24 },
  pressed: { opacity: 0.6 },
});
