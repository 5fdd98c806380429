import { memo, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { sayIn } from '@/record/copy';
import { TourCard, UnreadableTours } from '@/record/tour/TourCard';
import type { Track } from '@/recording/track/trackTypes';
import { Empty } from '@/ui/Empty';
import { useLang } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { Sheet } from '@/ui/Sheet';
import { SPACE } from '@/ui/tokens';
import { SeasonRecap } from './SeasonRecap';
import type { LogbookReading } from './useLogbook';

type LogbookSheetProps = { reading: LogbookReading; onOpen: (tour: Track) => void; onClose: () => void };

/** The saved tours, newest first. */
export const LogbookSheet = memo(function LogbookSheet({ reading: { logbook, failed, reload }, onOpen, onClose }: LogbookSheetProps) {
  const say = sayIn(useLang());
  const [showsRecap, setShowsRecap] = useState(false);
  return (
    <Sheet title={say('logbook')} closeLabel={say('close')} onClose={onClose}>
      <FlatList
        data={logbook?.tours}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <TourCard tour={item} onOpen={onOpen} onDeleted={reload} />}
        initialNumToRender={4}
        windowSize={5}
        style={styles.list}
        contentContainerStyle={styles.content}
        ListHeaderComponent={
          <ListRow first icon="sparkles-outline" label={say('recap')} testID="open-season" onPress={() => setShowsRecap(true)} />
        }
        ListEmptyComponent={
          failed ? (
            <ListRow icon="warning-outline" label={say('logbookFailed')} note={say('retry')} onPress={reload} />
          ) : (
            logbook && <Empty icon="footsteps-outline" title={say('empty')} />
          )
        }
        ListFooterComponent={<UnreadableTours ids={logbook?.unreadable} onDeleted={reload} />}
      />
      {showsRecap && <SeasonRecap onClose={() => setShowsRecap(false)} />}
    </Sheet>
  );
});

const styles = StyleSheet.create({
  list: { flexGrow: 0, flexShrink: 1 },
  content: { gap: SPACE.gap, paddingHorizontal: SPACE.side, paddingBottom: SPACE.side },
});
