import { Text } from 'react-native';
import type { Freshness } from '@/core/freshness';
import { UI } from '@/core/text/ui';
import FreshnessNote from '@/ui/FreshnessNote';
import { useBulletinSeen, useLang, useText } from '@/ui/hooks';
import { TYPE } from '@/ui/type';

type LevelAgeProps = { areaId: string; age: Freshness; bulletinAvailable: boolean };

/** Below an entered danger level: when the bulletin was opened, and how old the entry is. */
export function LevelAge({ areaId, age, bulletinAvailable }: LevelAgeProps) {
  const say = useText();
  const lang = useLang();
  const [seenOn] = useBulletinSeen(areaId);
  return (
    <>
      {seenOn !== null && <Text style={TYPE.foot}>{say(UI.bulletinSeenStamp, seenOn)}</Text>}
      <FreshnessNote f={age} lang={lang} bulletinAvailable={bulletinAvailable} />
    </>
  );
}
