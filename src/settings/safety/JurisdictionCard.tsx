import { StyleSheet, Text, View } from 'react-native';
import type { Area } from '@/core/areas/areas';
import { areaStations, coverageLabel, type JurisdictionRow, muniLabel, stationLabel } from '@/core/areas/jurisdiction';
import { JURISDICTION_ASOF } from '@/core/areas/policeStations';
import { UI } from '@/core/text/ui';
import { Card, CardHead, Foot } from '@/ui/Card';
import { GlyphButton } from '@/ui/GlyphButton';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { isElsewhere, type ReportFix } from './accidentReport';
import { startCall } from './startCall';

type JurisdictionCardProps = { area: Area | undefined; fix: ReportFix | null };

/** The police stations that the selected peak belongs to: for climbing plans and overdue parties, not for emergencies. */
export function JurisdictionCard({ area, fix }: JurisdictionCardProps) {
  const say = useText();
  const rows = area ? areaStations(area.id) : [];
  return (
    <Card>
      <CardHead icon="business-outline" title={say(UI.jurTitle)} note={say(UI.jurNote) + (area ? `  ·  ${area.name}` : '')} />
      {rows.length === 0 && <Text style={TYPE.body}>{say(area ? UI.jurNone : UI.jurUnknown)}</Text>}
      {area && rows.length > 0 && isElsewhere(fix, area) && (
        <Text style={[TYPE.note, styles.elsewhere]}>{say(UI.jurElsewhere, area.name)}</Text>
      )}
      {rows.map((row, i) => (
        <View key={row.station.id} style={i > 0 && styles.next}>
          <Station row={row} />
        </View>
      ))}
      {rows.length > 1 && <Text style={[TYPE.note, styles.paragraph, styles.spans]}>{say(UI.jurSpans)}</Text>}
      {rows.length > 0 && (
        <>
          <Text style={[TYPE.note, styles.paragraph]}>{say(UI.jurWhy)}</Text>
          <Text style={[TYPE.note, styles.paragraph]}>{say(UI.jurAbroad)}</Text>
        </>
      )}
      <Foot>
        {say(UI.jurAsOf)} · {JURISDICTION_ASOF}
      </Foot>
    </Card>
  );
}

function Station({ row }: { row: JurisdictionRow }) {
  const lang = useLang();
  const say = useText();
  const { station, munis } = row;
  const name = stationLabel(station, lang);
  const coverage = coverageLabel(row, lang);
  return (
    <>
      <Text style={styles.name}>{name}</Text>
      <Text style={TYPE.note}>
        {say(UI.jurCovers)}: {munis.map((muni) => muniLabel(muni, lang)).join('・')}
        {coverage && `  (${coverage})`}
      </Text>
      <View style={styles.actions}>
        <PressScale
          accessibilityLabel={`${say(UI.jurCall)} ${name} ${station.tel}`}
          onPress={() => startCall(station.tel, say)}
          style={styles.call}
        >
          <Icon name="call-outline" size={18} />
          <Text style={styles.tel}>{station.tel}</Text>
        </PressScale>
        <GlyphButton icon="open-outline" label={`${say(UI.jurSite)} ${name}`} onPress={() => openPage(station.url)} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  next: { marginTop: 16, paddingTop: 16, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.edge },
  name: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: C.ink },
  actions: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 10 },
  call: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 52,
    borderRadius: R.md,
    backgroundColor: C.accentTint,
  },
  tel: { fontSize: 18, lineHeight: 24, fontWeight: '700', color: C.ink },
  paragraph: { marginTop: 14 },
  spans: { color: C.warn },
  elsewhere: { marginTop: 6, marginBottom: 14, color: C.warn },
});
