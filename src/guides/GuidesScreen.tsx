import { useRoute } from '@react-navigation/native';
import { areaById } from '@/core/areas/areas';
import { BackToOpener } from '@/ui/BackToOpener';
import { useSelectedArea, useText } from '@/ui/hooks';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { GUIDES_COPY } from './copy';
import { GuideList } from './GuideList';
import type { GuideReferral } from './serviceAreas';
import { useGuideBoard } from './useGuideBoard';

/** The guides for the peak `terrainId`, or for the selected one. */
export function GuidesScreen() {
  const say = useText();
  const { id: selected } = useSelectedArea();
  const { terrainId = selected, routeId, date } = (useRoute().params ?? {}) as Partial<GuideReferral>;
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
      <GuideList board={board} referral={{ terrainId, routeId, date }} />
    </Page>
  );
}
