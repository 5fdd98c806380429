import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { AreaSource } from '@/core/areas/areas';
import type { Lang } from '@/core/text/text';
import { sourceIcon } from '@/trips/sourceIcon';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';

type Material = Pick<AreaSource, 'kind' | 'label' | 'url'>;

/** At large system text a pill grows rather than cut its name. */
const LARGE_TEXT_SCALE = 1.2;

/** A page to consult, as a small pill. */
export function MaterialLink({ src: { kind, label, url } }: { src: Material }) {
  const lang = useLang();
  const { fontScale } = useWindowDimensions();
  const isLarge = fontScale > LARGE_TEXT_SCALE;
  return (
    <PressScale
      accessibilityRole="link"
      accessibilityLabel={label}
      onPress={() => openPage(url)}
      style={[styles.pill, isLarge && styles.wide]}
    >
      <Icon name={sourceIcon(kind)} size={14} />
      <Text numberOfLines={isLarge ? undefined : 1} style={styles.label}>
        {ownPart(label, lang)}
      </Text>
      <Icon name="open-outline" size={12} color={C.mut} />
    </PressScale>
  );
}

/** A page's name holds Japanese, " / " and English; a pill has room for one of them. */
function ownPart(label: string, lang: Lang): string {
  const [ja, en] = label.split(' / ');
  return (lang === 'en' && en) || ja!;
}

export function MaterialLinks({ sources }: { sources: readonly Material[] }) {
  if (sources.length === 0) return null;
  return (
    <View style={styles.row}>
      {sources.map((source) => (
        <MaterialLink key={source.url} src={source} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    maxWidth: 180,
    minHeight: 44,
    paddingVertical: 6,
    paddingHorizontal: 12,
    borderRadius: R.pill,
    backgroundColor: C.accentTint,
  },
  wide: { maxWidth: '100%', borderRadius: R.md },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600', color: C.accent },
});
