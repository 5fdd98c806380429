import { Children, type ReactNode, useState } from 'react';
import { ScrollView, useWindowDimensions, View } from 'react-native';

const HALF_LINE = 10;

type ScrolledRowsProps = {
  /** The height that they may take. */
  most: number;
  /** Of a row's height, in dp. Without it the rows are lines of text. */
  half?: number;
  gap?: number;
  children: ReactNode;
  testID?: string;
};

/** Rows that scroll where they have no room. They never end between two rows, which would look as if no more followed. */
export function ScrolledRows({ most, half, gap = 0, children, testID }: ScrolledRowsProps) {
  const { fontScale } = useWindowDimensions();
  const near = half ?? HALF_LINE * fontScale;
  const rows = Children.toArray(children);
  const [measured, setMeasured] = useState<Readonly<Record<number, number>>>({});
  const ends = rows.map((_, i) => measured[i] ?? 0);
  return (
    <ScrollView testID={testID} style={{ flexGrow: 0, maxHeight: shownHeight(ends, most, near) }}>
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

/** At most `most`, but `near` above the end of a row that lies there. */
export function shownHeight(rowEnds: readonly number[], most: number, near: number): number {
  const end = rowEnds.at(-1)! > most ? rowEnds.find((rowEnd) => Math.abs(rowEnd - most) < near) : undefined;
  return end === undefined ? most : end - near;
}
