import { memo } from 'react';
import { Image } from 'react-native';
import { useDynamicsContext } from '../../app/context/dynamics';
import { DragHandle } from '../../app/widgets/dragList/DragHandle';
import { ListRow } from '../../app/widgets/ListRow';
import { SelectDisplayType, type SportListItem } from '../../device/sportCatalogue';
import { WatchSportTypeUtil } from '../../device/WatchSportTypeUtil';
import { translateIfKey } from '../../i18n/lookup';

const sportTypeUtil = new WatchSportTypeUtil();

export const getSportName = ({ key }: SportListItem) => translateIfKey(key);

interface SportRowProps {
  sport: SportListItem;
  /** What the row ends with: a handle to drag it by, a sign to add or remove it, or nothing. */
  trailingItem: 'drag handle' | 'edit icon' | 'none';
  onToggle: (sport: SportListItem) => void;
}

/** A sport with its picture. There are more than a hundred: only those that change are drawn again. */
export const SportRow = memo(function SportRow({ sport, trailingItem, onToggle }: SportRowProps) {
  const { theme } = useDynamicsContext().theme;
  const name = getSportName(sport);
  const editIconKey = trailingItem === 'edit icon' ? getEditIconKey(sport) : undefined;
  const editIcon = editIconKey && (
    <Image source={theme.imageTheme[editIconKey]} style={{ width: 24, height: 24 }} />
  );
  return (
    <ListRow
      title={name}
      icon={sportTypeUtil._onChangeSportTypeImage(sport.key, theme)}
      rightElement={trailingItem === 'drag handle' ? <DragHandle label={name} /> : (editIcon ?? null)}
      onPress={editIconKey && (() => onToggle(sport))}
    />
  );
});

function getEditIconKey({ selectStyle }: SportListItem) {
  if (selectStyle === SelectDisplayType.add) return 'flatListItemRightAddIcon';
  return selectStyle === SelectDisplayType.delete ? 'flatListItemRightDelIcon' : undefined;
}
