import type { ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { DialItem } from './DialItem';

interface FaceGridProps {
  faces: readonly DialItem[];
  cellWidth: number;
  header?: ReactElement | null;
  renderFace: (face: DialItem) => ReactElement;
}

const PLACES = ['left', 'middle', 'right'];
const COLUMNS = PLACES.length;

/** Faces side by side, three to a row. Only those near the screen are drawn, so that hundreds can be scrolled. */
export function FaceGrid({ faces, cellWidth, header, renderFace }: FaceGridProps) {
  const rows = Array.from({ length: Math.ceil(faces.length / COLUMNS) }, (_, row) =>
    faces.slice(row * COLUMNS, (row + 1) * COLUMNS),
  );
  return (
    <FlatList
      data={rows}
      keyExtractor={(row, index) => `${index} ${row[0]?.id}`}
      initialNumToRender={6}
      windowSize={5}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={styles.content}
      ListHeaderComponent={header}
      renderItem={({ item: row }) => (
        <View style={styles.row}>
          {row.map(renderFace)}
          {/* Keeps a last row that isn't full to the left. */}
          {PLACES.slice(row.length).map((place) => (
            <View key={place} style={{ width: cellWidth }} />
          ))}
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 24, paddingVertical: 20, gap: 20 },
  row: { flexDirection: 'row', justifyContent: 'space-between' },
});
