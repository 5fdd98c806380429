import { Children, type ReactNode, useState } from 'react';
import { ScrollView, useWindowDimensions, View } from 'react-native';

/** In ordinary text, in dp. */
const HALF_LINE = 10;

type ScrolledRowsProps = {
  maxHeight: number;
  /** Half the height of a row, in dp. Without it the rows are taken for text, of which half a line shows. */
  halfRow?: number;
  gap?: number;
  children: ReactNode;
  testID?: string;
};

/** Rows that scroll where they have no room. They never end between two rows, which would look as if no more followed. */
export function ScrolledRows({ maxHeight, halfRow, gap = 0, children, testID }: ScrolledRowsProps) {
  const { fontScale } = useWindowDimensions();
  const rows = Children.toArray(children);
  const [measured, setMeasured] = useState<Readonly<Record<number, number>>>({});
  const ends = rows.map((_, i) => measured[i] ?? 0);
  return (
    <ScrollView testID={testID} style={{ flexGrow: 0, maxHeight: shownHeight(ends, maxHeight, halfRow ?? HALF_LINE * fontScale) }}>
      {rows.map((row, i) => (
        <View
          key={i}
          onLayout={({ nativeEvent: { layout } }) => setMeasured((known) => ({ ...known, [i]: layout.y + layout.height }))}
          style={{ marginTop: i > 0 ? gap : 0 }}
        >
          {row}
        </View>
      ))}
    </ScrollView>
  );
}

/** The greatest height up to `maxHeight` that does not end near the end of a row, unless that is the last one. */
export function shownHeight(rowEnds: readonly number[], maxHeight: number, halfRow: number): number {
  const end = rowEnds.at(-1)! > maxHeight ? rowEnds.find((rowEnd) => Math.abs(rowEnd - maxHeight) < halfRow) : undefined;
  return end === undefined ? maxHeight : end - halfRow;
}
