import type { ReactElement } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import type { DialItem } from './DialItem';

interface WatchFaceGridProps {
  faces: readonly DialItem[];
  cellWidth: number;
  header?: ReactElement | null;
  renderFace: (face: DialItem) => ReactElement;
}

const COLUMN_NAMES = ['left', 'middle', 'right'];
const COLUMN_COUNT = COLUMN_NAMES.length;

/** Shows watch faces in rows of three. Only rows near the visible part are rendered, because there can be hundreds. */
export function WatchFaceGrid({ faces, cellWidth, header, renderFace }: WatchFaceGridProps) {
  const rows = Array.from({ length: Math.ceil(faces.length / COLUMN_COUNT) }, (_, rowIndex) =>
    faces.slice(rowIndex * COLUMN_COUNT, (rowIndex + 1) * COLUMN_COUNT),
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
          {/* Fill an incomplete last row, so that its watch faces are on the left. */}
          {COLUMN_NAMES.slice(row.length).map((column) => (
            <View key={column} style={{ width: cellWidth }} />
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
