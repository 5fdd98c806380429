import { useCallback } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { roundHalfUp } from '@/core/numbers';
import { UI } from '@/core/text/ui';
import { estimateTilePack, TILE_MIN_Z, TILE_TIERS, tierMaxZ } from '@/core/tilePacks';
import { type PackLedger, type PackLedgerRow, packUpdateNote } from '@/terrain/packs/packLedger';
import { packStyleAvailable } from '@/terrain/packs/tilePackStore';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { useLoaded } from '@/ui/useLoaded';
import { OFFLINE_COPY as COPY } from './copy';
import { isDownloading, type PeakPack, type PeakPackState, packBox } from './peakPack';

type PackDetailsProps = { id: string; name: string; pack: PeakPack; state: PeakPackState; ledger: PackLedger };

/** What the phone holds of a peak, what it lacks, and what can be done about either. */
export function PackDetails({ id, name, pack, state, ledger }: PackDetailsProps) {
  const say = useText();
  const { update, tiles, download } = state;
  // Where something is missing, the note's reasons for not knowing are false: the download was cut short.
  const updateNote = update && (update.known || ledger.status === 'full') ? packUpdateNote(update) : null;
  const busy = isDownloading(state);
  return (
    <View style={styles.panel}>
      {ledger.status === 'partial' && <Text style={[TYPE.note, styles.warning]}>{say(COPY.missing)}</Text>}
      {updateNote && <Text style={[TYPE.note, styles.warning]}>{say(updateNote)}</Text>}
      {ledger.rows.map(({ id, state, label, note, mb }) => (
        <Line key={id} state={state} label={say(label)} note={note && say(note)} end={mb === null ? null : `${mb.toFixed(1)}MB`} />
      ))}
      <MapTilesLine id={id} name={name} pack={pack} state={state} />
      <View style={styles.actions}>
        <Action of={name} icon="refresh" label={say(COPY.update)} disabled={download !== null} onPress={pack.download} />
        {tiles && <Action of={name} icon="map-outline" label={say(COPY.deleteMap)} disabled={busy} onPress={pack.removeTiles} />}
        <Action of={name} icon="trash-outline" label={say(UI.ofEvict)} disabled={busy} onPress={pack.remove} />
      </View>
    </View>
  );
}

const LEDGER_ICONS: Record<PackLedgerRow['state'], [icon: IconName, color: string]> = {
  ok: ['checkmark-circle', C.accent],
  failed: ['alert-circle-outline', C.warn],
  damaged: ['alert-circle-outline', C.warn],
  'online-only': ['cloud-outline', C.mut],
  absent: ['remove-circle-outline', C.faint],
  none: ['remove-circle-outline', C.faint],
};

type LineProps = { state: PackLedgerRow['state']; label: string; note?: string | null; end?: string | null };

function Line({ state, label, note, end }: LineProps) {
  const [icon, color] = LEDGER_ICONS[state];
  return (
    <View accessible style={styles.line}>
      <Icon name={icon} size={17} color={color} style={styles.icon} />
      <View style={styles.texts}>
        <Text style={styles.label}>{label}</Text>
        {note ? <Text style={TYPE.foot}>{note}</Text> : null}
      </View>
      {end && <Text style={styles.mb}>{end}</Text>}
    </View>
  );
}

type StyleAnswer = Awaited<ReturnType<typeof packStyleAvailable>>;
let styleAnswer: Promise<StyleAnswer> | null = null;

/** The same for all peaks. It is asked for once, and again when nobody could be reached. */
function mapStyle(): Promise<StyleAnswer> {
  styleAnswer ??= packStyleAvailable().then((answer) => {
    if (!answer.ok) styleAnswer = null;
    return answer;
  });
  return styleAnswer;
}

const mbOf = (bytes: number, decimals: number): string => (bytes / 1_048_576).toFixed(decimals);

function MapTilesLine({ id, name, pack, state: { manifest, tiles, tilePercent } }: Omit<PackDetailsProps, 'ledger'>) {
  const say = useText();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a new pack came over a signal that may have been missing before
  const { value: style } = useLoaded(useCallback(() => mapStyle(), [manifest]));
  // biome-ignore lint/correctness/useExhaustiveDependencies: another pack may cover other ground
  const { value: box } = useLoaded(useCallback(() => packBox(id), [id, manifest]));

  if (tiles?.complete) {
    // A pack that names no detail comes from a time when there was only the high one.
    const tier = TILE_TIERS.some(({ id }) => id === tiles.tier) ? tiles.tier : 'high';
    const depth = `z${TILE_MIN_Z}–${tierMaxZ(tier)} · ${tiles.tiles}`;
    return <Line state="ok" label={say(COPY.mapTiles)} note={`${say(COPY.mapStored)} · ${depth}`} end={`${mbOf(tiles.bytes, 1)}MB`} />;
  }
  const note =
    tilePercent !== null
      ? `${roundHalfUp(tilePercent)}%`
      : say(style?.ok === false ? COPY.mapUnchecked : style?.available === false ? COPY.mapUnpublished : COPY.mapAbsent);
  return (
    <>
      <Line state="none" label={say(COPY.mapTiles)} note={note} />
      {tilePercent === null && style?.ok && style.available && (
        <View style={styles.tiers}>
          {TILE_TIERS.map((tier) => (
            <Action
              key={tier.id}
              of={name}
              icon="cloud-download-outline"
              label={[
                say(tier.id === 'high' ? COPY.high : COPY.standard),
                ...(box ? [say(COPY.about, mbOf(estimateTilePack(box, tier.maxZ).bytes, 0))] : []),
              ].join(' ')}
              onPress={() => pack.downloadTiles(tier.id)}
            />
          ))}
        </View>
      )}
    </>
  );
}

type ActionProps = { of: string; icon: IconName; label: string; disabled?: boolean; onPress: () => void };

function Action({ of, icon, label, disabled, onPress }: ActionProps) {
  return (
    <PressScale
      accessibilityLabel={label}
      of={of}
      disabled={disabled}
      onPress={onPress}
      style={[styles.action, disabled && styles.resting]}
    >
      <Icon name={icon} size={16} />
      <Text style={styles.actionText}>{label}</Text>
    </PressScale>
  );
}

const styles = StyleSheet.create({
  panel: { gap: 10, marginBottom: 10, padding: 12, borderRadius: R.md, backgroundColor: C.surface2 },
  warning: { color: C.warn },
  line: { flexDirection: 'row', gap: 9 },
  icon: { marginTop: 2 },
  texts: { flex: 1, gap: 1 },
  label: { fontSize: 14.5, lineHeight: 20, color: C.body },
  mb: { fontSize: 13.5, lineHeight: 20, fontVariant: ['tabular-nums'], color: C.mut },
  tiers: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginLeft: 26 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 4 },
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 48,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.pill,
  },
  resting: { opacity: 0.45 },
  actionText: { flexShrink: 1, fontSize: 14, lineHeight: 19, fontWeight: '600', color: C.ink },
});
