import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { AreaPicker } from '@/map/AreaPicker';
import { TripsSegments } from '@/trips/TripsSegments';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';

/** The routes of the selected peak. */
export function RoutesScreen() {
  const say = useText();
  return (
    <Page
      testID="routes-screen"
      header={
        <>
          <ScreenHeader title={say(UI.routesTitle)} />
          <TripsSegments />
        </>
      }
    >
      <AreaPicker />
      <Empty icon="trail-sign-outline" title={say(WORDS.notYet)} />
    </Page>
  );
}
