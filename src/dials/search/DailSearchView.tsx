/*
 * Lets the user enter a search term or tap a suggested one, and hands the chosen text to the owner
 * through onConfirmClick. The outer component only controls the modal layer, while the inner panel
 * holds the text being typed. Nothing here closes the layer: the owner has to set visible to false
 * after a confirm or a cancel.
 */
import { useState } from 'react';
import { Image, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ModalLayer } from '../../app/widgets/overlay/ModalLayer';
import { Text } from '../../app/widgets/Text';
import { TextInput } from '../../app/widgets/TextInput';
import { WINDOW_WIDTH } from '../../platform/windowSize';

interface DailSearchViewProps {
  /**
   * Controlled by the owner; this component keeps no open or closed state of its own.
   */
  visible: boolean;
  /** Suggested search terms. */
  dataList: readonly string[];
  /**
   * Receives the text as typed, neither trimmed nor checked for being empty, or a suggestion
   * exactly as it stands in dataList.
   */
  onConfirmClick: (text: string) => void;
  /**
   * Called by the cancel button and also when the modal layer is dismissed.
   */
  onCancelClick: () => void;
}

const MAX_TEXT_LENGTH = 42;
const MARGIN = 20;
/**
 * At a window width of 360, 23% is 82.8, so the minimum of 86 applies and the gap is floor((360 -
 * 40 - 258) / 2) = 31. At 400, a tag is 92 wide and the gap is 42. Rounding the gap down matters,
 * because a row that is even slightly too wide would wrap its third tag.
 */
const TAG_WIDTH = Math.max(86, 0.23 * WINDOW_WIDTH);
/** Fills the row with three columns. */
const TAG_GAP = Math.floor((WINDOW_WIDTH - 2 * MARGIN - 3 * TAG_WIDTH) / 2);

/** Shows a search field for watch faces. */
export function DailSearchView({ visible, dataList, onConfirmClick, onCancelClick }: DailSearchViewProps) {
  return (
    <ModalLayer visible={visible} onDismiss={onCancelClick} style={styles.layer}>
      <SearchPanel dataList={dataList} onConfirmClick={onConfirmClick} onCancelClick={onCancelClick} />
    </ModalLayer>
  );
}

/** A separate component, so that the text is empty each time the search opens. */
function SearchPanel({ dataList, onConfirmClick, onCancelClick }: Omit<DailSearchViewProps, 'visible'>) {
  const [text, setText] = useState('');
  const { language, theme } = useDynamicsContext();
  const { colorTheme, textTheme, imageTheme } = theme.theme;
  const { top } = useSafeAreaInsets();
  // Shared by the search icon and the keyboard's search key, so both submit the same text.
  const submitSearch = () => onConfirmClick(text);
  const pillStyle = { backgroundColor: colorTheme.viewBackgroundColor };
  return (
    <View style={[styles.panel, { paddingTop: top + 12, backgroundColor: colorTheme.backGroundColor }]}>
      <View style={styles.row}>
        <View style={[styles.field, pillStyle]}>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={language.strings('dial_search')}
            onPress={submitSearch}
            style={styles.button}
          >
            <Image source={imageTheme.navSearchIcon} style={styles.icon} />
          </Pressable>
          <TextInput
            autoFocus
            accessibilityLabel={language.strings('dial_search')}
            maxLength={MAX_TEXT_LENGTH}
            returnKeyType="search"
            value={text}
            onChangeText={setText}
            onSubmitEditing={submitSearch}
            style={[textTheme.inputTitle, styles.input]}
          />
        </View>
        <Pressable accessibilityRole="button" onPress={onCancelClick} style={styles.button}>
          <Text style={textTheme.textTitle15}>{language.strings('imagePiker_cancel')}</Text>
        </Pressable>
      </View>
      <View style={styles.tags}>
        {dataList.map((tag) => (
          <Pressable
            key={tag}
            accessibilityRole="button"
            onPress={() => onConfirmClick(tag)}
            style={[styles.tag, pillStyle]}
          >
            <Text numberOfLines={1} style={textTheme.textTitle1}>
              {tag}
            </Text>
          </Pressable>
        ))}
      </View>
    </View>
  );
}

/**
 * The layer style places the panel at the top and stretches it across the window. Corner radii of
 * the field and the tags are half their height, which gives them round ends, so change both values
 * together.
 */
const styles = StyleSheet.create({
  layer: { justifyContent: 'flex-start', alignItems: 'stretch' },
  panel: {
    gap: 20,
    paddingHorizontal: MARGIN,
    paddingBottom: 24,
    borderBottomLeftRadius: 20,
    borderBottomRightRadius: 20,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  field: {
    flex: 1,
    height: 44,
    borderRadius: 22,
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: 16,
  },
  button: { minWidth: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  icon: { width: 24, height: 24 },
  input: { flex: 1, height: 44, padding: 0 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', columnGap: TAG_GAP, rowGap: 12 },
  tag: {
    width: TAG_WIDTH,
    height: 32,
    borderRadius: 16,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
