import type { Ref } from 'react';
import { type HostInstance, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { COMMUNITY_COPY as COPY } from '@/community/copy';
import { MAP_MEMO_COPY } from '@/community/memos/copy';
import type { FieldMemo } from '@/community/memos/fieldMemos';
import type { MemoPlace } from '@/community/memos/mapMemos';
import { coordinatesText } from '@/core/geo';
import type { Lang } from '@/core/text/text';
import { Btn } from '@/ui/Btn';
import { useLang, useText } from '@/ui/hooks';
import { readerFocus } from '@/ui/screenReader';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { MAP_LARGE_TEXT } from '../chrome/chromeLayout';
import { Panel } from '../panels/Panel';

export type MapMemoPanelProps = {
  /** Of the memos on the map. */
  count: number;
  loading: boolean;
  error: boolean;
  hasMore: boolean;
  /** The list was kept from an earlier day. */
  offline: boolean;
  /** The memo in focus is no longer public. */
  unavailable: boolean;
  selected: FieldMemo | null;
  selectedId: string | null;
  /** The map is asked for the place of a new memo. */
  picking: boolean;
  picked: MemoPlace | null;
  /** The user's position, when it will do for a memo. */
  gps: MemoPlace | null;
} & Record<'onClose' | 'onRetry' | 'onList' | 'onDetails' | 'onStartPick' | 'onCancelPick' | 'onGps' | 'onCreate', () => void>;

/** Stands at the bottom of the map while it shows field memos. */
export function MapMemoPanel(props: MapMemoPanelProps) {
  const say = useText();
  const { picking } = props;
  return (
    <Panel name="memos" icon="document-text-outline" title={say(picking ? MAP_MEMO_COPY.tapToChoose : COPY.memos)} onClose={props.onClose}>
      {picking ? <PlacePicker {...props} /> : <Overview {...props} />}
    </Panel>
  );
}

function PlacePicker({ picked, gps, onGps, onCreate, onCancelPick }: MapMemoPanelProps) {
  const say = useText();
  // In large text the map, which has to be tapped, goes before what explains it.
  const hasRoom = useWindowDimensions().fontScale <= MAP_LARGE_TEXT;
  return (
    <>
      {(picked || hasRoom) && (
        <Text testID="map-memo-coordinate" style={TYPE.label}>
          {picked ? coordinatesText(picked) : say(MAP_MEMO_COPY.waysToChoose)}
        </Text>
      )}
      {!gps && hasRoom && <Text style={TYPE.note}>{say(MAP_MEMO_COPY.needsGps)}</Text>}
      <View style={styles.buttons}>
        <PanelButton ref={readerFocus} id="map-memo-use-gps" label={say(gps ? COPY.location : MAP_MEMO_COPY.findMe)} onPress={onGps} />
        <PanelButton id="map-memo-create" label={say(COPY.newMemo)} main disabled={!picked} onPress={onCreate} />
        <PanelButton id="map-memo-pick-cancel" label={say(COPY.cancel)} onPress={onCancelPick} />
      </View>
    </>
  );
}

function Overview(props: MapMemoPanelProps) {
  const say = useText();
  const lang = useLang();
  const { count, loading, error, hasMore, offline, unavailable, selected, selectedId } = props;
  const source = say(offline ? MAP_MEMO_COPY.saved : MAP_MEMO_COPY.unverified);
  const status = loading ? say(MAP_MEMO_COPY.loading) : error ? say(MAP_MEMO_COPY.failed) : `${count}${hasMore ? '+' : ''} · ${source}`;
  return (
    <>
      <Text accessibilityLiveRegion="polite" style={TYPE.note}>
        {status}
      </Text>
      {unavailable && (
        <Text testID="map-memo-unavailable" style={[TYPE.note, styles.warning]}>
          {say(MAP_MEMO_COPY.unavailable)}
        </Text>
      )}
      {selected && (
        <View>
          <Text numberOfLines={2} style={TYPE.label}>
            {selected.body}
          </Text>
          <Text style={TYPE.note}>{`${observedAt(selected.observedAt, lang)} JST`}</Text>
        </View>
      )}
      <View style={styles.buttons}>
        {error && <PanelButton id="map-memos-retry" label={say(COPY.retry)} onPress={props.onRetry} />}
        <PanelButton id="map-memos-list" label={say(MAP_MEMO_COPY.all)} onPress={props.onList} />
        {selectedId && <PanelButton id="map-memo-details" label={say(MAP_MEMO_COPY.read)} onPress={props.onDetails} />}
        <PanelButton id="map-memo-pick" label={say(MAP_MEMO_COPY.pick)} onPress={props.onStartPick} />
      </View>
    </>
  );
}

const LOCALES: Record<Lang, string> = { ja: 'ja-JP', en: 'en-GB', 'zh-Hant': 'zh', 'zh-Hans': 'zh' };

const observedAt = (ms: number, lang: Lang): string =>
  new Date(ms).toLocaleString(LOCALES[lang], {
    timeZone: 'Asia/Tokyo',
    month: 'short',
    day: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  });

type PanelButtonProps = {
  id: string;
  label: string;
  onPress: () => void;
  main?: boolean;
  disabled?: boolean;
  ref?: Ref<HostInstance>;
};

const PanelButton = ({ id, main = false, ...button }: PanelButtonProps) => (
  <Btn {...button} kind={main ? 'primary' : 'ghost'} testID={id} style={styles.button} />
);

const styles = StyleSheet.create({
  warning: { color: C.warn },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 4 },
  button: { flexGrow: 1, paddingVertical: 10, paddingHorizontal: 12 },
});
