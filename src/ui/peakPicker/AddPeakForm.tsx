import { StyleSheet, Text, View } from 'react-native';
import type { LocalizedText } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { dialogs } from '@/platform/dialogs';
import { Btn } from '../Btn';
import { Field } from '../Field';
import { useText } from '../hooks';
import { TYPE } from '../type';
import { isInHokkaido, readDegrees } from './peakCoordinates';

/** What the user has typed so far. */
type PeakDraft = { name: string; lat: string; lon: string };
export const EMPTY_PEAK_DRAFT: PeakDraft = { name: '', lat: '', lon: '' };

type AddPeakFormProps = {
  draft: PeakDraft;
  onChange: (draft: PeakDraft) => void;
  onAdd: (name: string, lon: number, lat: number) => void;
  onCancel: () => void;
};

export function AddPeakForm({ draft, onChange, onAdd, onCancel }: AddPeakFormProps) {
  const say = useText();
  /** The example has a line of its own: beside each other the fields are too narrow for both. */
  const coordinateLabel = (text: LocalizedText) => say(text).replace(/ ?(?=[(（])/, '\n');

  function submit() {
    const lat = readDegrees(draft.lat);
    const lon = readDegrees(draft.lon);
    if (lat === null || lon === null) void dialogs.tell(say(UI.invalidCoords));
    else if (!isInHokkaido(lon, lat)) void dialogs.tell(say(UI.hokkaidoOnlyTitle), say(UI.hokkaidoOnlyMsg));
    else onAdd(draft.name, lon, lat);
  }

  return (
    <View style={styles.form}>
      <Text accessibilityRole="header" style={TYPE.heading}>
        {say(UI.addPeakTitle)}
      </Text>
      <Text style={TYPE.note}>{say(UI.addPeakNote)}</Text>
      <Field label={say(UI.phName)} value={draft.name} onChangeText={(name) => onChange({ ...draft, name })} />
      <View style={styles.pair}>
        <View style={styles.half}>
          <Field
            keyboardType="decimal-pad"
            label={coordinateLabel(UI.phLat)}
            value={draft.lat}
            onChangeText={(lat) => onChange({ ...draft, lat })}
          />
        </View>
        <View style={styles.half}>
          <Field
            keyboardType="decimal-pad"
            label={coordinateLabel(UI.phLon)}
            value={draft.lon}
            onChangeText={(lon) => onChange({ ...draft, lon })}
          />
        </View>
      </View>
      <View style={styles.pair}>
        <Btn kind="ghost" label={say(UI.cancel)} onPress={onCancel} style={styles.button} />
        <Btn label={say(UI.add)} onPress={submit} style={styles.button} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 14 },
  /** Side by side, or below one another where large text leaves no room. */
  pair: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: 10 },
  half: { flexGrow: 1, flexBasis: 130 },
  button: { flexGrow: 1, flexBasis: 130, paddingHorizontal: 8 },
});
