import { type RouteProp, useRoute } from '@react-navigation/native';
import { areaById } from '@/core/areas/areas';
import type { RouteParams } from '@/ui/appNavigation';
import { BackToOpener } from '@/ui/BackToOpener';
import { useArea, useText } from '@/ui/hooks';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { GUIDES_COPY } from './copy';
import { GuideList } from './GuideList';
import { useGuideBoard } from './useGuideBoard';

/** The guides for the peak `terrainId`, or for the selected one. */
export function GuidesScreen() {
  const say = useText();
  const [selected] = useArea();
  const { terrainId: asked } = useRoute<RouteProp<RouteParams>>().params ?? {};
  const terrainId = (typeof asked === 'string' && asked) || selected;
  const board = useGuideBoard();
  useBackToOpener('Guides');
  return (
    <Page
      refresh={board.refresh}
      header={
        <ScreenHeader
          title={say(GUIDES_COPY.title)}
          subtitle={areaById(terrainId)?.name ?? terrainId}
          right={<BackToOpener self="Guides" fallback="Activities" />}
        />
      }
    >
      <GuideList board={board} terrainId={terrainId} />
    </Page>
  );
}
