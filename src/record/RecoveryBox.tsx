import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { type Lang, type LocalizedText, sayIn } from '@/core/text/text';
import { type RecoveryItem, recoveryActions, selectRecovery } from '@/recording/unfinished/recovery';
import { Btn } from '@/ui/Btn';
import { CheckRow } from '@/ui/CheckRow';
import { useLang } from '@/ui/hooks';
import { QuietLink } from '@/ui/QuietLink';
import { PassingBox } from '@/ui/secondPress';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { RECORD_COPY } from './copy';
import type { RecordAction, RecordFlow } from './recordFlow';
import { actLabel } from './tour/activities';
import { monthDayTime } from './tour/format';

type RecoveryBoxProps = { items: readonly RecoveryItem[]; flow: RecordFlow; running: RecordAction | null };

/** What became of recordings that were never finished. It stands in the way of a new one until the user has decided. */
export function RecoveryBox({ items, flow, running }: RecoveryBoxProps) {
  const lang = useLang();
  const busy = running !== null;
  const [picked, pick] = useState<string | null>(null);
  const item = selectRecovery(items, picked);
  if (!item) return null;

  const say = sayIn(lang);
  const { canResume, canSave } = recoveryActions(item);
  const canRetry = item.status === 'unreadable' && item.reason === 'unreadable';
  const label = recoveryLabel(item, lang);
  const note = noteOf(item, canResume);
  return (
    <PassingBox style={styles.box}>
      <Text accessibilityRole="header" style={TYPE.heading}>
        {items.length > 1 ? `${say(RECORD_COPY.recMany)} · ${items.length}` : say(RECORD_COPY.recTitle)}
      </Text>
      {items.length > 1 ? (
        <View accessibilityRole="radiogroup">
          <Text style={TYPE.label}>{say(RECORD_COPY.recPick)}</Text>
          {items.map((other) => (
            <CheckRow
              key={other.path}
              kind="radio"
              label={recoveryLabel(other, lang)}
              color={other.status === 'unreadable' ? C.warn : undefined}
              checked={other === item}
              disabled={busy}
              onPress={() => pick(other.path)}
            />
          ))}
        </View>
      ) : (
        <Text style={[TYPE.body, item.status === 'unreadable' && { color: C.warn }]}>{label}</Text>
      )}
      {note && <Text style={TYPE.label}>{say(note)}</Text>}

      <View style={styles.actions}>
        {canResume && (
          <Btn
            label={say(RECORD_COPY.recResume)}
            icon="play"
            disabled={busy}
            busy={running === 'recover'}
            onPress={() => flow.resumeRecovery(item.path)}
            testID="recovery-resume"
            style={[styles.action, styles.first]}
          />
        )}
        {canSave && (
          <Btn
            label={say(RECORD_COPY.recSave)}
            icon="checkmark"
            kind="ghost"
            disabled={busy}
            busy={running === 'save'}
            onPress={() => flow.saveRecovery(item.path)}
            testID="recovery-save"
            style={styles.action}
          />
        )}
        {canRetry && (
          <Btn label={say(RECORD_COPY.retry)} icon="refresh" disabled={busy} onPress={flow.lookForRecoveries} style={styles.action} />
        )}
        <Btn
          label={say(RECORD_COPY.recDiscard)}
          icon="trash-outline"
          kind="ghost"
          disabled={busy}
          onPress={() => flow.discardRecovery(item.path, label)}
          testID="recovery-discard"
          style={styles.action}
        />
      </View>
      <QuietLink label={say(RECORD_COPY.recLater)} disabled={busy} onPress={() => flow.setAside(true)} />
    </PassingBox>
  );
}

function noteOf(item: RecoveryItem, canResume: boolean): LocalizedText | null {
  if (item.status === 'unreadable') return item.reason === 'damaged' ? RECORD_COPY.recDamagedNote : RECORD_COPY.recKept;
  if (item.fixCount > 0) return item.isWritten ? null : RECORD_COPY.notStored;
  return canResume ? RECORD_COPY.recNoPoints : null;
}

export function recoveryLabel(item: RecoveryItem, lang: Lang): string {
  const say = sayIn(lang);
  if (item.status === 'readable') {
    const { startedAtMs, activity, fixCount } = item;
    const start = `${monthDayTime(startedAtMs)} ${say(RECORD_COPY.recStart)}`;
    return [start, actLabel(activity, lang), say(RECORD_COPY.recPts, fixCount)].filter(Boolean).join(' · ');
  }
  const { reason, modifiedAtMs, sizeBytes } = item;
  return [
    say(reason === 'damaged' ? RECORD_COPY.recDamaged : RECORD_COPY.recUnreadable),
    ...(modifiedAtMs ? [`${say(RECORD_COPY.recUpdated)} ${monthDayTime(modifiedAtMs)}`] : []),
    ...(sizeBytes === null ? [] : [fileSize(sizeBytes)]),
  ].join(' · ');
}

const fileSize = (bytes: number): string => (bytes < 1024 ? `${bytes} B` : `${(bytes / 1024).toFixed(bytes < 10_240 ? 1 : 0)} KB`);

const styles = StyleSheet.create({
  box: { gap: 10 },
  actions: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  action: { flexGrow: 1, minHeight: 60 },
  first: { width: '100%' },
});
