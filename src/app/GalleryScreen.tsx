import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { MemProbeScreen } from '@/map3d/probe/MemProbeScreen';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Gallery } from '@/ui/Gallery';
import { C } from '@/ui/tokens';

/** Every control of the kit, then a tool for developers. Not part of the app. */
export function GalleryScreen() {
  const [probing, setProbing] = useState(false);
  return (
    <View style={styles.screen}>
      <ScrollView>
        <Gallery />
        <Card style={styles.card}>
          <Btn label="memory of the 3D view" testID="open-mem-probe" onPress={() => setProbing(true)} />
        </Card>
      </ScrollView>
      <MemProbeScreen visible={probing} onClose={() => setProbing(false)} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: C.bg }, card: { margin: 16 } });
