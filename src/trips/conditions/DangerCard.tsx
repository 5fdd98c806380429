import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { DANGER } from '@/core/ratings';
import { UI } from '@/core/text/ui';
import { LevelAge } from '@/trips/danger/LevelAge';
import { LevelEntry } from '@/trips/danger/LevelEntry';
import { RoseInput } from '@/trips/danger/RoseInput';
import { Card, CardHead } from '@/ui/Card';
import FreshnessNote from '@/ui/FreshnessNote';
import { useDanger, useLang, useRose, useText, useTranscriptAge } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { QuietLink } from '@/ui/QuietLink';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** Where the user copies danger level and rose from the day's bulletin; the plan follows at once. */
export const DangerCard = memo(function DangerCard({ area }: { area: Area }) {
  const say = useText();
  const [danger, setDanger] = useDanger(area.id);
  const age = useTranscriptAge(area.id).danger;
  const bulletin = sourceByKind(area.sources, 'bulletin');
  const level = DANGER[danger];
  const title = !bulletin ? UI.dangerTitleNoBulletin : level && age.stale ? UI.dangerTitleOld : UI.dangerTitle;
  return (
    <Card>
      <CardHead icon="warning-outline" title={say(title)} note={bulletin ? say(UI.dangerNote) : undefined} />
      <LevelEntry areaId={area.id} danger={danger} onSet={setDanger} bulletinSource={bulletin} />
      {level && (
        <>
          <View style={styles.level}>
            <Text style={[styles.label, { color: level.onDark }]}>
              {danger} · {say(level.label)}
            </Text>
            <QuietLink label={say(UI.dangerClear)} onPress={() => setDanger(0)} />
          </View>
          <Text style={TYPE.body}>{say(level.advice)}</Text>
          <LevelAge areaId={area.id} age={age} bulletinAvailable={bulletin !== null} />
        </>
      )}
      <Rose area={area} bulletinUrl={bulletin?.url ?? null} />
    </Card>
  );
});

function Rose({ area, bulletinUrl }: { area: Area; bulletinUrl: string | null }) {
  const say = useText();
  const lang = useLang();
  const [rose] = useRose(area.id);
  const age = useTranscriptAge(area.id).rose;
  const page = area.janRoseUrl ?? bulletinUrl;
  const title = !bulletinUrl ? UI.roseTitleNoBulletin : rose && age.stale ? UI.roseTitleOld : UI.roseTitle;
  return (
    <View style={styles.rose}>
      <CardHead icon="compass-outline" title={say(title)} note={page ? say(UI.roseNote) : undefined} />
      {page && <ListRow first icon="open-outline" label={say(UI.roseOpenLink)} onPress={() => openPage(page)} />}
      <RoseInput />
      {rose && <FreshnessNote f={age} lang={lang} bulletinAvailable={bulletinUrl !== null} />}
    </View>
  );
}

const styles = StyleSheet.create({
  level: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', columnGap: 14 },
  label: { ...TYPE.heading, fontVariant: ['tabular-nums'] },
  rose: { marginTop: 18, paddingTop: 16, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.hairline },
});
