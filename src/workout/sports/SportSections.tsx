import { Image, StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { ListCard } from '../../app/widgets/ListCard';
import { Text } from '../../app/widgets/Text';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { translated } from '../../i18n/lookup';
import { i_search_no_result } from '../../platform/images';
import { SportRow } from './SportRow';

interface SportSectionsProps {
  sections: readonly SportListSection[];
  /** Whether sports can be added and removed. */
  isEdit: boolean;
  onTap: (sport: SportListItem) => void;
}

/** Sports under the names of their sections. */
export function SportSections({ sections, isEdit, onTap }: SportSectionsProps) {
  if (sections.length === 0) return <NothingFound />;
  return sections.map(({ key, data: [sports] }) => (
    <ListCard key={key} heading={translated(key)}>
      {sports.map((sport) => (
        <SportRow key={sport.key} sport={sport} end={isEdit ? 'sign' : 'nothing'} onTap={onTap} />
      ))}
    </ListCard>
  ));
}

function NothingFound() {
  const { theme, language } = useDynamicsContext();
  return (
    <View style={styles.empty}>
      <Image source={i_search_no_result} style={styles.emptyIcon} />
      <Text style={theme.theme.textTheme.flatListEmptyTitle}>{language.strings('dial_search_empty')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  empty: { marginTop: 120, alignItems: 'center', gap: 20 },
  emptyIcon: { width: 74, height: 74 },
});
