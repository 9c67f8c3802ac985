import { StyleSheet, View } from 'react-native';
import { useDynamicsContext } from '../../../app/context/dynamics';
import { width } from '../../../platform/windowSize';
import { CardPreview } from './CardPreview';
import type { QuickCardPage } from './pages';

const SIZE = { height: width / 8, imageSize: 7, fontSize: 7 };

/** A page in small, on the round screen of the watch. */
export function PagePreview({ page }: { page: QuickCardPage }) {
  const { quickCardBorderColor } = useDynamicsContext().theme.theme.colorTheme;
  return (
    <View style={[styles.screen, { borderColor: quickCardBorderColor }]}>
      <View style={styles.places}>
        {page.imageList.map(
          // biome-ignore lint/suspicious/noArrayIndexKey: a place is known by its number only
          (slot, place) => slot.isShow && <CardPreview key={place} card={slot} size={SIZE} />,
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    width: width / 3,
    height: width / 3,
    borderRadius: width / 6,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#000000',
    overflow: 'hidden',
  },
  places: { width: width / 4, flexDirection: 'row', flexWrap: 'wrap' },
});
