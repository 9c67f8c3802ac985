/*
 * Renders one card per section with a row for each sport, and leaves the choice of icon and the
 * press handling to `SportRow`.
 */
import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { EmptyList } from '../../app/widgets/EmptyList';
import { ListCard } from '../../app/widgets/ListCard';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { translateIfKey } from '../../i18n/lookup';
import { i_search_no_result } from '../../platform/images.generated';
import { SportRow } from './SportRow';

interface SportSectionsProps {
  sections: readonly SportListSection[];
  /** Whether sports can be added and removed. */
  isEdit: boolean;
  /**
   * Should stay the same function between renders, as a new one makes every memoized row render
   * again.
   */
  onToggle: (sport: SportListItem) => void;
}

/** Shows sports grouped by section, or a message if there are none. */
export function SportSections({ sections, isEdit, onToggle }: SportSectionsProps) {
  const { strings } = useDynamicsContext().language;
  // Only a list without sections counts as empty; a section without sports still gets its card.
  if (sections.length === 0) {
    return (
      <View style={styles.empty}>
        <EmptyList image={i_search_no_result()} title={strings('dial_search_empty')} />
      </View>
    );
  }
  // `data` wraps the sports in an outer array, and its first element is the list that is shown.
  return sections.map(({ key, data: [sports] }) => (
    <ListCard key={key} heading={translateIfKey(key)}>
      {sports.map((sport) => (
        <SportRow
          key={sport.key}
          sport={sport}
          trailingItem={isEdit ? 'edit icon' : 'none'}
          onToggle={onToggle}
        />
      ))}
    </ListCard>
  ));
}

const styles = StyleSheet.create({
  empty: { marginTop: 120 },
});
