import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { type LocalizedText, pickStr } from '@/core/text/text';
import { BAND_NAME, UI } from '@/core/text/ui';
import { Bg } from './Bg';
import { Btn } from './Btn';
import { Card, CardHead, Foot, SectionLabel } from './Card';
import { CheckRow } from './CheckRow';
import { Chip } from './Chip';
import { Curve } from './Curve';
import { Empty } from './Empty';
import { Field } from './Field';
import { useLang } from './hooks';
import { ListRow } from './ListRow';
import { LivingBackdrop } from './LivingBackdrop';
import { Ring } from './Ring';
import { ScreenHeader } from './ScreenHeader';
import { StatBig, StatMini } from './Stats';
import { Stepper } from './Stepper';
import { C, SPACE } from './tokens';
import { TYPE } from './type';

/** Every control of the kit in its states, on one screen, to see a change of look at a glance. Not part of the app. */
export function Gallery() {
  const lang = useLang();
  const t = (text: LocalizedText) => pickStr(text, lang);
  return (
    <View style={styles.screen}>
      <Bg />
      <ScrollView>
        <ScreenHeader
          title={t(UI.settingsTitle)}
          subtitle={t(UI.langNote)}
          right={<Btn kind="ghost" label={t(UI.cancel)} onPress={() => {}} />}
        />
        <View style={styles.content}>
          <Buttons t={t} />
          <Choices t={t} />
          <Rows t={t} />
          <Inputs t={t} />
          <Figures t={t} />
          <SectionLabel>{t(UI.hazardsTitle)}</SectionLabel>
          {(['danger', 'warn', 'accent', 'brand'] as const).map((tone) => (
            <Card key={tone} tone={tone}>
              <CardHead
                icon="warning-outline"
                title={t(UI.warnTitle)}
                note={t(UI.warnBody)}
                color={tone === 'danger' ? C.danger : undefined}
              />
              <Text style={TYPE.body}>{t(UI.warnLi2)}</Text>
              <Foot>{t(UI.hazardsDisc)}</Foot>
            </Card>
          ))}
          <Card style={styles.backdrop}>
            <LivingBackdrop lively />
          </Card>
          <Empty icon="trail-sign-outline" title={t(UI.noRoutes)} note={t(UI.uncuratedNote)} />
        </View>
      </ScrollView>
    </View>
  );
}

type SectionProps = { t: (text: LocalizedText) => string };

function Buttons({ t }: SectionProps) {
  const press = () => {};
  return (
    <Card>
      <CardHead icon="navigate-outline" title={t(UI.sosStep2)} note={t(UI.sosDisc)} />
      <View style={styles.stack}>
        <Btn label={t(UI.sosGetGps)} icon="locate" onPress={press} />
        <Btn label={t(UI.todokeShareDraft)} icon="share-outline" kind="ghost" onPress={press} />
        <Btn label={t(UI.ofEvict)} icon="trash-outline" kind="danger" onPress={press} />
        <Side>
          <Btn label={t(UI.ofDownload)} icon="download-outline" busy style={styles.half} onPress={press} />
          <Btn label={t(UI.add)} disabled style={styles.half} onPress={press} />
        </Side>
      </View>
    </Card>
  );
}

function Choices({ t }: SectionProps) {
  const [day, setDay] = useState(0);
  const [band, setBand] = useState(0);
  const days = [
    { label: t(UI.dayToday), sub: '1/15', badge: t(UI.riskCaution), badgeTone: 'warn' as const },
    { label: t(UI.dayTomorrow), sub: '1/16', badge: '+24 cm' },
    { label: t(UI.noForecast), sub: '1/17' },
  ];
  return (
    <Card>
      <CardHead icon="options-outline" title={t(UI.dangerTitle)} right={<Text style={TYPE.note}>1/15</Text>} />
      <Side>
        {days.map((chip, i) => (
          <Chip key={chip.sub} {...chip} on={day === i} onPress={() => setDay(i)} />
        ))}
      </Side>
      <Side>
        {Object.values(BAND_NAME).map((name, i) => (
          <Chip key={name.en} label={t(name)} on={band === i} onPress={() => setBand(i)} />
        ))}
        <Chip label={t(UI.wxDisc)} />
      </Side>
      <CheckRow
        label={t(UI.todokeSelfReportOn)}
        note={t(UI.todokeOwnSubmissionNote)}
        checked={band === 0}
        onPress={() => setBand(band === 0 ? 1 : 0)}
      />
      <CheckRow label={t(UI.bulletinSelfCheck)} checked={false} disabled onPress={() => {}} />
      <CheckRow kind="radio" label={t(UI.dayToday)} checked={day === 0} onPress={() => setDay(0)} />
      <CheckRow kind="radio" label={t(UI.dayTomorrow)} checked={day === 1} onPress={() => setDay(1)} />
    </Card>
  );
}

function Rows({ t }: SectionProps) {
  return (
    <Card>
      <CardHead icon="link-outline" title={t(UI.sourcesTitle)} note={t(UI.sourcesNote)} />
      <ListRow first icon="megaphone-outline" label={t(UI.roseOpenLink)} onPress={() => {}} />
      <ListRow icon="map-outline" label={t(UI.todokeCompassLink)} note={t(UI.todokeServiceMapHint)} right={<Size />} onPress={() => {}} />
      <ListRow multiline icon="call-outline" label={t(UI.jurTitle)} note={t(UI.jurWhy)} />
    </Card>
  );
}

const Size = () => <Text style={TYPE.note}>24 MB</Text>;

function Inputs({ t }: SectionProps) {
  const [name, setName] = useState('羊蹄山 Mt Yotei');
  const [size, setSize] = useState(3);
  const ignore = () => {};
  return (
    <Card>
      <CardHead icon="create-outline" title={t(UI.addPeakTitle)} note={t(UI.addPeakNote)} />
      <View style={styles.stack}>
        <Field label={t(UI.phName)} value={name} onChangeText={setName} hint={t(UI.hokkaidoOnlyMsg)} />
        <Field label={t(UI.phLat)} value="91" onChangeText={ignore} error={t(UI.invalidCoords)} />
        <Field label={t(UI.phLon)} value="142.85" editable={false} onChangeText={ignore} />
        <Field label={t(UI.repSituation)} value="" multiline onChangeText={ignore} />
        <Stepper
          label={t(UI.paintDanger)}
          value={size}
          min={1}
          max={5}
          onChange={setSize}
          decLabel="−1"
          incLabel="+1"
          error={size === 5 ? t(UI.roseBrushPrompt) : undefined}
        />
      </View>
    </Card>
  );
}

const NEW_SNOW_CM = [2, 5, 14, 31, 22, 8, 0, 3, 12, 18];

function Figures({ t }: SectionProps) {
  return (
    <Card tone="accent">
      <CardHead icon="snow-outline" title={t(UI.weatherTitle)} />
      <View style={styles.figures}>
        <StatBig v={182} u="cm" k={t(UI.wxDepth)} />
        <StatBig v="+31" u="cm" k={t(UI.wxNew24)} color={C.accent} />
        <Ring progress={0.74}>
          <Text style={TYPE.heading}>74</Text>
        </Ring>
      </View>
      <Curve data={NEW_SNOW_CM} width={290} height={42} />
      <Side>
        <StatMini v="−12°" k={t(UI.wxTemp)} />
        <StatMini v="34 km/h NW" k={t(UI.wxGustMax)} color={C.warn} />
        <StatMini v="0 mm" k={t(UI.wxPrecip)} />
      </Side>
    </Card>
  );
}

const Side = ({ children }: { children: ReactNode }) => <View style={styles.side}>{children}</View>;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  content: { gap: SPACE.gap, paddingHorizontal: SPACE.side, paddingBottom: 40 },
  stack: { gap: 14 },
  side: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginVertical: 6 },
  half: { flexGrow: 1 },
  figures: { flexDirection: 'row', gap: 10 },
  backdrop: { height: 180 },
});
