import { ListCard } from '../../app/widgets/ListCard';
import type { SportListItem, SportListSection } from '../../device/sportCatalogue';
import { translated } from '../../i18n/lookup';
import { SportRow } from './SportRow';

interface SportSectionsProps {
  sections: readonly SportListSection[];
  /** Whether sports can be added and removed. */
  isEdit: boolean;
  onTap: (sport: SportListItem) => void;
}

/** Sports under the names of their sections. */
export function SportSections({ sections, isEdit, onTap }: SportSectionsProps) {
  return sections.map(({ key, data: [sports] }) => (
    <ListCard key={key} heading={translated(key)}>
      {sports.map((sport) => (
        <SportRow key={sport.key} sport={sport} end={isEdit ? 'sign' : 'nothing'} onTap={onTap} />
      ))}
    </ListCard>
  ));
}
