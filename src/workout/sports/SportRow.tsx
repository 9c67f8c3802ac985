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
  /** The item at the end of the row. The edit icon adds or removes the sport. */
  trailingItem: 'drag handle' | 'edit icon' | 'none';
  onToggle: (sport: SportListItem) => void;
}

/** Shows a sport with its icon. Memoized because there are more than a hundred rows: only changed ones render again. */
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
