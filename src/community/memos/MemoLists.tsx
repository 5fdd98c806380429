import { useCallback } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { isSure } from '@/ui/isSure';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { useLoaded } from '@/ui/useLoaded';
import { COMMUNITY_COPY as COPY } from '../copy';
import { deviceTime } from '../deviceTime';
import { FailureCard, NextPage } from '../FailureCard';
import { useFailureAlert } from '../useFailureAlert';
import { usePages } from '../usePages';
import { deleteFieldMemo, getFieldMemo, listFieldMemos } from './fieldMemos';
import { MemoCard } from './MemoCard';
import { type FieldMemoDraft, listFieldDrafts, removeFieldDraft } from './memoDrafts';
import { draftOfMemo } from './memoEditor';

type ListProps = {
  /** Out of sight a list holds nothing; it is loaded anew when it comes back. */
  inSight: boolean;
  onEdit: (draft: FieldMemoDraft) => void;
};

type PublishedMemosProps = ListProps & {
  /** Shows this memo alone. */
  memoId?: string;
  /** The user's own of all peaks, in place of one peak's. */
  isMine: boolean;
  areaId: string;
  onReport: (memoId: string) => void;
};

export function PublishedMemos({ inSight, memoId, isMine, areaId, onEdit, onReport }: PublishedMemosProps) {
  const say = useText();
  const load = useCallback(
    async (cursor: string | null) => {
      if (memoId) return { items: [await getFieldMemo(memoId)], nextCursor: null };
      return listFieldMemos(isMine ? { mine: true, cursor } : { areaId, cursor });
    },
    [memoId, areaId, isMine],
  );
  const pages = usePages(inSight ? load : null);
  const { items, cursor, loading, error, reload } = pages;
  const remove = useRemoval(reload);

  return (
    <>
      {loading && items.length === 0 && <ActivityIndicator color={C.accent} />}
      {error && !cursor && <FailureCard code={error} onRetry={reload} />}
      {items.length === 0 && !loading && !error && <Empty icon="map-outline" title={say(COPY.empty)} />}
      {items.map((memo) => (
        <MemoCard
          key={memo.id}
          memo={memo}
          own={isMine ? { edit: () => onEdit(draftOfMemo(memo)), remove: () => remove(memo.body, () => deleteFieldMemo(memo.id)) } : null}
          onReport={() => onReport(memo.id)}
        />
      ))}
      <NextPage pages={pages} />
    </>
  );
}

export function Drafts({ inSight, onEdit }: ListProps) {
  const say = useText();
  const { value: drafts, error, reload } = useLoaded(inSight ? listFieldDrafts : null);
  const remove = useRemoval(reload);
  if (error) return <FailureCard code="error" onRetry={reload} />;
  if (drafts?.length === 0) return <Empty icon="create-outline" title={say(COPY.empty)} />;
  return drafts?.map((draft) => (
    <Card key={draft.id} style={styles.card}>
      <CardHead title={say(COPY.category[draft.category])} note={deviceTime(draft.savedAt)} />
      <Text style={TYPE.body}>{draft.body || say(COPY.drafts)}</Text>
      <View style={styles.buttons}>
        <Btn kind="ghost" label={say(COPY.edit)} onPress={() => onEdit(draft)} style={styles.button} testID="draft-edit" />
        <Btn
          kind="ghost"
          label={say(COPY.remove)}
          of={`${say(COPY.category[draft.category])} ${deviceTime(draft.savedAt)}`}
          onPress={() => remove(draft.body, () => removeFieldDraft(draft.id))}
          style={styles.button}
          testID="draft-remove"
        />
      </View>
    </Card>
  ));
}

const SHOWN_OF_BODY = 80;

/** Asks first. The list is loaded anew however it ends: only the answer may have been lost. */
function useRemoval(reload: () => void): (body: string, remove: () => Promise<unknown>) => Promise<void> {
  const say = useText();
  const tellFailure = useFailureAlert();
  return async (body, remove) => {
    if (!(await isSure({ title: say(COPY.remove), message: body.slice(0, SHOWN_OF_BODY), confirm: say(COPY.remove) }))) return;
    await remove()
      .finally(() => void reload())
      .catch(tellFailure);
  };
}

const styles = StyleSheet.create({
  card: { gap: 10 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1 },
});
