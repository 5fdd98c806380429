import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Icon, type IconName } from './Icon';
import { PressScale } from './PressScale';
import { C } from './tokens';
import { TYPE } from './type';

type ListRowProps = {
  icon?: IconName;
  label: string;
  note?: string;
  onPress?: () => void;
  /** Stands at the row's end in place of the chevron of a pressable row. */
  right?: ReactNode;
  /** The first row of a list has no line above it. */
  first?: boolean;
  /** Shows label and note whole, however long. */
  multiline?: boolean;
  testID?: string;
};

/** At large system text a row grows rather than cut its words. */
const LARGE_TEXT_SCALE = 1.2;

export function ListRow({ icon, label, note, onPress, right, first = false, multiline = false, testID }: ListRowProps) {
  const { fontScale } = useWindowDimensions();
  const lines = multiline || fontScale > LARGE_TEXT_SCALE ? undefined : 2;
  const end = right ?? (onPress && <Icon name="chevron-forward" size={15} color={C.faint} />);
  const content = (
    <>
      {icon && <Icon name={icon} size={17} style={styles.icon} />}
      <View style={styles.texts}>
        <Text numberOfLines={lines} style={TYPE.label}>
          {label}
        </Text>
        {note ? (
          <Text numberOfLines={lines} style={TYPE.note}>
            {note}
          </Text>
        ) : null}
      </View>
      {end && <View style={styles.end}>{end}</View>}
    </>
  );
  const style = [styles.row, !first && styles.line];
  return onPress ? (
    <PressScale onPress={onPress} scaleTo={0.985} testID={testID} style={style}>
      {content}
    </PressScale>
  ) : (
    <View testID={testID} style={style}>
      {content}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 12, paddingVertical: 14 },
  icon: { marginTop: 3 },
  end: { alignSelf: 'center' },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.hairline },
  texts: { flex: 1, gap: 2 },
});
