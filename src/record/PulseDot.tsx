import { Animated } from 'react-native';
import { useInSight } from '@/ui/hooks';
import { useReducedMotion } from '@/ui/reducedMotion';
import { useBreath } from '@/ui/useBreath';

const HALF_PULSE_MS = 700;

/** Breathes slowly while something goes on. */
export function PulseDot({ color }: { color: string }) {
  const inSight = useInSight();
  const reducedMotion = useReducedMotion();
  const opacity = useBreath(inSight && !reducedMotion, [1, 0.25], HALF_PULSE_MS);
  return <Animated.View style={{ width: 8, height: 8, marginRight: 8, borderRadius: 4, backgroundColor: color, opacity }} />;
}
