import { useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { alertTitle } from '@/core/areas/alertText';
import { type Area, allAreas } from '@/core/areas/areas';
import { UI } from '@/core/text/ui';
import { SectionLabel } from '../Card';
import { useArea, useSelectedArea, useText, useUserAreas } from '../hooks';
import { Icon } from '../Icon';
import { ListRow } from '../ListRow';
import { ModalCard } from '../ModalCard';
import { PressScale } from '../PressScale';
import { C, R } from '../tokens';
import { TYPE } from '../type';
import { AddPeakForm, EMPTY_PEAK_DRAFT } from './AddPeakForm';

const isAdded = (area: Area): boolean => area.source === 'global';

/** Names the selected peak and lets the user choose another, or add one. */
export function AreaPicker({ style }: { style?: StyleProp<ViewStyle> }) {
  const [, selectArea] = useArea();
  const [, addArea] = useUserAreas();
  const [open, setOpen] = useState<'list' | 'form' | null>(null);
  const [draft, setDraft] = useState(EMPTY_PEAK_DRAFT);
  const area = useSelectedArea();
  const say = useText();
  const close = () => setOpen(null);

  function add(name: string, lon: number, lat: number) {
    selectArea(addArea(name, lon, lat).id);
    setDraft(EMPTY_PEAK_DRAFT);
    close();
  }

  return (
    <View style={style}>
      <PressScale
        testID="map-peak-chip"
        accessibilityState={{ expanded: open === 'list' }}
        onPress={() => setOpen('list')}
        style={styles.chip}
      >
        <Icon name="triangle-outline" size={13} color={C.selInk} />
        {/* The second word of a curated peak is its English name; an added one is known by all its words. */}
        <Text numberOfLines={1} style={styles.chipText}>
          {isAdded(area) ? area.name : area.name.split(' ')[0]}
        </Text>
        {isAdded(area) && <Text style={styles.chipText}>◌</Text>}
        <Icon name="chevron-down" size={14} color={C.selInk} />
      </PressScale>
      <ModalCard name={say(UI.choosePeak)} visible={open === 'list'} onClose={close}>
        <PeakList
          selectedId={area.id}
          onSelect={(id) => {
            selectArea(id);
            close();
          }}
          onAdd={() => setOpen('form')}
        />
      </ModalCard>
      <ModalCard name={say(UI.addPeakTitle)} visible={open === 'form'} ignoresOutside onClose={close}>
        <AddPeakForm draft={draft} onChange={setDraft} onAdd={add} onCancel={close} />
      </ModalCard>
    </View>
  );
}

type PeakListProps = { selectedId: string; onSelect: (areaId: string) => void; onAdd: () => void };

function PeakList({ selectedId, onSelect, onAdd }: PeakListProps) {
  const say = useText();
  return (
    <>
      {[...byRegion(allAreas())].map(([region, areas]) => (
        <View key={region}>
          <SectionLabel>{region}</SectionLabel>
          {areas.map((area) => (
            <PeakRow key={area.id} area={area} selected={area.id === selectedId} onPress={() => onSelect(area.id)} />
          ))}
        </View>
      ))}
      <View style={styles.addRow}>
        <ListRow first icon="add" label={say(UI.addPeakChip)} testID="map-add-peak" onPress={onAdd} />
      </View>
    </>
  );
}

/** Regions are written in Japanese, " / " and English; the Japanese name heads the group. */
function byRegion(areas: readonly Area[]): Map<string, Area[]> {
  const groups = new Map<string, Area[]>();
  for (const area of areas) {
    const region = area.region.split(/ \/|／/)[0]!.trim();
    groups.set(region, [...(groups.get(region) ?? []), area]);
  }
  return groups;
}

function PeakRow({ area, selected, onPress }: { area: Area; selected: boolean; onPress: () => void }) {
  const say = useText();
  return (
    <PressScale testID={`map-peak-${area.id}`} selected={selected} onPress={onPress} style={[styles.row, selected && styles.rowOn]}>
      <View style={styles.rowTexts}>
        <Text style={TYPE.label}>{isAdded(area) ? `${area.name} ◌` : area.name}</Text>
        {(area.summitM > 0 || area.alert) && (
          <View style={styles.facts}>
            {area.summitM > 0 && <Text style={TYPE.note}>{area.summitM}m</Text>}
            {area.alert && <Icon name="warning" size={13} color={C.danger} label={say(alertTitle(area))} />}
          </View>
        )}
      </View>
      {selected && <Icon name="checkmark" size={18} />}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 14,
    borderRadius: R.pill,
    backgroundColor: C.sel,
  },
  chipText: { flexShrink: 1, fontSize: 15.5, lineHeight: 21, fontWeight: '800', color: C.selInk },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 48,
    paddingVertical: 8,
    paddingHorizontal: 10,
    borderRadius: R.sm,
  },
  rowOn: { backgroundColor: C.accentTint },
  rowTexts: { flex: 1 },
  facts: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  addRow: { marginTop: 10, paddingHorizontal: 10, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.edgeStrong },
});
