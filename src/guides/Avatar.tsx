import { useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { C } from '@/ui/tokens';

type AvatarProps = { photoUrl: string; name: string; size: number };

/** A guide's face, or the first letter of the name. */
export function Avatar({ photoUrl, name, size }: AvatarProps) {
  const [failedUrl, setFailedUrl] = useState('');
  const circle = { width: size, height: size, borderRadius: size / 2 };
  if (photoUrl && photoUrl !== failedUrl) {
    return <Image aria-hidden source={{ uri: photoUrl }} onError={() => setFailedUrl(photoUrl)} style={circle} />;
  }
  const [letter = '?'] = name.trim();
  return (
    <View aria-hidden style={[styles.circle, circle]}>
      <Text allowFontScaling={false} style={[styles.letter, { fontSize: size * 0.42 }]}>
        {letter.toUpperCase()}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center', borderWidth: 1, borderColor: C.edgeStrong, backgroundColor: C.surfaceHero },
  letter: { fontWeight: '700', color: C.body },
});
