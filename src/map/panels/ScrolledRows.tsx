import { Children, type ReactNode, useState } from 'react';
import { ScrollView, useWindowDimensions, View } from 'react-native';

const HALF_LINE = 10;

type ScrolledRowsProps = {
  /** The height that they may take. */
  most: number;
  gap?: number;
  children: ReactNode;
  testID?: string;
};

/** Rows that scroll where they have no room. They never end between two rows, which would look as if no more followed. */
export function ScrolledRows({ most, gap = 0, children, testID }: ScrolledRowsProps) {
  const near = HALF_LINE * useWindowDimensions().fontScale;
  const rows = Children.toArray(children);
  const [measured, setMeasured] = useState<Readonly<Record<number, number>>>({});
  const ends = rows.map((_, i) => measured[i] ?? 0);
  const edge = ends.at(-1)! > most ? ends.find((end) => Math.abs(end - most) < near) : undefined;
  return (
    <ScrollView testID={testID} style={{ flexGrow: 0, maxHeight: edge === undefined ? most : edge - near }}>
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
