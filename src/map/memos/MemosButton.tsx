import { COMMUNITY_COPY } from '@/community/copy';
import { GlyphButton } from '@/ui/GlyphButton';
import { useText } from '@/ui/hooks';
import { MAP_FAB_SIZE, MAP_SURFACE } from '../chromeLayout';

export function MemosButton({ onPress }: { onPress: () => void }) {
  const say = useText();
  return (
    <GlyphButton
      icon="document-text-outline"
      size={MAP_FAB_SIZE}
      label={say(COMMUNITY_COPY.memos)}
      onPress={onPress}
      testID="map-memos"
      style={MAP_SURFACE}
    />
  );
}
