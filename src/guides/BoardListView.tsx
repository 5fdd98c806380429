import type { ReactNode } from 'react';
import { Text } from 'react-native';
import type { LocalizedText } from '@/core/text/text';
import { Btn } from '@/ui/Btn';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { TYPE } from '@/ui/type';
import { BOARD_COPY } from './copy';
import { clockLabel } from './events/eventTimes';
import type { BoardList } from './useGuideBoard';

type BoardListViewProps<Row> = {
  /** Null while it is being loaded for the first time. */
  list: BoardList<Row> | null;
  refreshing: boolean;
  onRetry: () => void;
  copy: { unavailable: LocalizedText; offlineNote: LocalizedText };
  children: (rows: readonly Row[]) => ReactNode;
};

/** A list of the board with its age, or what stands in its way. */
export function BoardListView<Row>({ list, refreshing, onRetry, copy, children }: BoardListViewProps<Row>) {
  const say = useText();
  if (!list) return <Empty icon="hourglass-outline" title={say(BOARD_COPY.loading)} />;
  if ('rows' in list) {
    return (
      <>
        <AsOf {...list} />
        {children(list.rows)}
      </>
    );
  }
  const isOffline = list.failure === 'offline';
  return (
    <>
      <Empty
        icon="cloud-offline-outline"
        title={say(isOffline ? BOARD_COPY.offline : copy.unavailable)}
        note={isOffline ? say(copy.offlineNote) : undefined}
      />
      <Btn kind="ghost" icon="refresh" label={say(BOARD_COPY.retry)} busy={refreshing} onPress={onRetry} />
    </>
  );
}

/** When what is shown was true. A service that does not say so leaves it open. */
export function AsOf({ asOf, stale }: { asOf: number; stale: boolean }) {
  const say = useText();
  if (!asOf) return stale ? <Text style={TYPE.note}>{say(BOARD_COPY.offline)}</Text> : null;
  return (
    <Text accessibilityLiveRegion={stale ? 'polite' : 'none'} style={TYPE.note}>
      {say(stale ? BOARD_COPY.saved : BOARD_COPY.updated, clockLabel(asOf))}
    </Text>
  );
}
