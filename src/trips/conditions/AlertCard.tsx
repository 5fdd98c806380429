import { memo } from 'react';
import { Text } from 'react-native';
import { alertText, alertTitle } from '@/core/areas/alertText';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { freshness } from '@/core/freshness';
import { UI } from '@/core/text/ui';
import { Card, CardHead } from '@/ui/Card';
import FreshnessNote from '@/ui/FreshnessNote';
import { useLang, useText } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

export const AlertCard = memo(function AlertCard({ area, today }: { area: Area; today: string }) {
  const say = useText();
  const lang = useLang();
  if (!area.alert) return null;
  const volcano = sourceByKind(area.sources, 'volcano');
  return (
    <Card tone={volcano ? 'danger' : undefined}>
      <CardHead
        icon={volcano ? 'flame-outline' : 'document-text-outline'}
        color={volcano ? C.danger : C.warn}
        title={say(alertTitle(area))}
      />
      <Text style={TYPE.body}>{alertText(area, lang)}</Text>
      <FreshnessNote f={freshness(volcano ? 'alert' : 'reference', area.alertAsOf, today)} lang={lang} />
      {volcano && <ListRow first icon="open-outline" label={say(UI.volcVerify)} onPress={() => openPage(volcano.url)} />}
    </Card>
  );
});
