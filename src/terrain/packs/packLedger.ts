import { roundHalfUp } from '@/core/numbers';
import { type LocalizedText, T4 } from '@/core/text/text';
import { COMPONENT_TEXT, LEDGER_TEXT, UPDATE_TEXT } from '@/terrain/copy';
import { PACK_COMPONENTS, type PackComponentId, type PackFile, type PackManifest, type PackUpdate } from './packFiles';

type Text = ReturnType<typeof T4>;

export type PackLedgerRow = {
  id: PackComponentId | 'plan' | 'forecast' | 'bulletin';
  label: LocalizedText;
  note: LocalizedText | null;
  state: 'ok' | 'absent' | 'failed' | 'damaged' | 'none' | 'online-only';
  mb: number | null;
};

/** What the phone holds of one peak for use without signal, and what it cannot hold. */
export type PackLedger = {
  rows: PackLedgerRow[];
  totalMb: number;
  status: 'none' | 'partial' | 'full';
  savedAt: string | null;
};

type Findings = {
  /** Hours since the saved plan was saved, and since its forecast was fetched. */
  planAgoH: number | null;
  forecastAgoH: number | null;
  /** The stored terrain fails its check. */
  terrainDamaged?: boolean;
};

export function packLedger(manifest: PackManifest | null, { planAgoH, forecastAgoH, terrainDamaged = false }: Findings): PackLedger {
  const components = PACK_COMPONENTS.map(({ id, files }) =>
    id === 'terrain' && terrainDamaged ? { id, state: 'damaged' as const, bytes: 0 } : { id, ...holding(manifest, files) },
  );
  const held = components.filter(({ state }) => state === 'ok');
  const lacking = components.some(({ state }) => state === 'failed' || state === 'damaged');
  return {
    rows: [
      ...components.map(({ id, state, bytes }): PackLedgerRow => {
        const { label, need } = COMPONENT_TEXT[id];
        return {
          id,
          label,
          note: state === 'ok' ? null : join(LEDGER_TEXT[state], need),
          state: manifest ? state : 'none',
          mb: state !== 'ok' ? null : bytes === 0 ? 0 : Math.max(0.1, toMb(bytes)),
        };
      }),
      {
        id: 'plan',
        label: LEDGER_TEXT.plan,
        note: planAgoH === null ? LEDGER_TEXT.noPlan : join(LEDGER_TEXT.planSaved, ageWords(planAgoH)),
        state: planAgoH === null ? 'none' : 'ok',
        mb: null,
      },
      {
        id: 'forecast',
        label: LEDGER_TEXT.forecast,
        note: join(
          LEDGER_TEXT.notOffline,
          forecastAgoH === null ? LEDGER_TEXT.noForecast : join(LEDGER_TEXT.forecastFetched, ageWords(forecastAgoH)),
        ),
        state: 'online-only',
        mb: null,
      },
      { id: 'bulletin', label: LEDGER_TEXT.bulletin, note: LEDGER_TEXT.bulletinOnline, state: 'online-only', mb: null },
    ],
    totalMb: toMb(held.reduce((sum, { bytes }) => sum + bytes, 0)),
    status: held.length === 0 ? 'none' : lacking ? 'partial' : 'full',
    savedAt: manifest?.savedAt ?? null,
  };
}

/** Tells the user that a newer copy is published, or that nobody can say; null when the stored copy is current. */
export function packUpdateNote({ known, changed }: PackUpdate): LocalizedText | null {
  if (!known) return UPDATE_TEXT.unknown;
  if (changed.length === 0) return null;
  const { intro, prefix, advice } = UPDATE_TEXT;
  const labels = (lang: keyof Text, separator: string): string => changed.map((id) => COMPONENT_TEXT[id].label[lang]).join(separator);
  const list = T4(`${labels('ja', '・')}。`, `${labels('en', ', ')}.`, `${labels('zh-Hant', '・')}。`, `${labels('zh-Hans', '・')}。`);
  return join(join(join(intro, prefix), list), advice);
}

export function ageWords(hours: number): Text {
  if (hours < 1) return T4('たった今', 'just now', '剛剛', '刚刚');
  if (hours < 48) {
    const n = roundHalfUp(hours);
    return T4(`${n}時間前`, `${n} h ago`, `${n} 小時前`, `${n} 小时前`);
  }
  const n = roundHalfUp(hours / 24);
  return T4(`${n}日前`, `${n} d ago`, `${n} 天前`, `${n} 天前`);
}

const toMb = (bytes: number): number => roundHalfUp(bytes / 1_048_576, 1);

function holding(manifest: PackManifest | null, files: readonly PackFile[]): { state: 'ok' | 'absent' | 'failed'; bytes: number } {
  const records = files.map((file) => manifest?.files[file]);
  const states = records.map((record) => record?.state ?? 'failed');
  return {
    state: states.includes('failed') ? 'failed' : states.includes('absent') ? 'absent' : 'ok',
    bytes: records.reduce((sum, record) => sum + (record?.state === 'ok' ? record.bytes : 0), 0),
  };
}

const join = (first: Text, second: Text): Text =>
  T4(first.ja + second.ja, `${first.en} ${second.en}`, first['zh-Hant'] + second['zh-Hant'], first['zh-Hans'] + second['zh-Hans']);
