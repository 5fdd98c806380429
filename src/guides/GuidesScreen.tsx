import { type RouteProp, useRoute } from '@react-navigation/native';
import { areaById } from '@/core/areas/areas';
import type { RouteParams } from '@/ui/appNavigation';
import { BackToOpener } from '@/ui/BackToOpener';
import { useSelectedArea, useText } from '@/ui/hooks';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { GUIDES_COPY } from './copy';
import { GuideList } from './GuideList';
import { useGuideBoard } from './useGuideBoard';

/** The guides for the peak `terrainId`, or for the selected one. */
export function GuidesScreen() {
  const say = useText();
  const { id: selected } = useSelectedArea();
  const { terrainId = selected, routeId, date } = useRoute<RouteProp<RouteParams, 'Guides'>>().params ?? {};
  const board = useGuideBoard();
  useBackToOpener();
  return (
    <Page
      refresh={board.refresh}
      header={
        <ScreenHeader
          title={say(GUIDES_COPY.title)}
          subtitle={areaById(terrainId)?.name ?? terrainId}
          right={<BackToOpener fallback="Activities" />}
        />
      }
    >
      <GuideList board={board} referral={{ terrainId, routeId, date }} />
    </Page>
  );
}
