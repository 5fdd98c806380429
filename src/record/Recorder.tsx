import { type RouteProp, useRoute } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { areaById } from '@/core/areas/areas';
import type { ValueStore } from '@/core/store';
import { useSharesPosition } from '@/party/partyStore';
import { dialogs } from '@/platform/dialogs';
import { haptics } from '@/platform/haptics';
import { keepAwake } from '@/platform/keepAwake';
import type { TourCapture } from '@/recording/onScreen/tourCapture';
import { useTourCapture } from '@/recording/onScreen/useTourCapture';
import { useMapPosition, wayToPosition } from '@/recording/position/mapPosition';
import type { Track } from '@/recording/track/trackTypes';
import type { RouteParams } from '@/ui/appNavigation';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { useSelectedArea, useStore, useStored, useStoreInSight } from '@/ui/hooks';
import { readMapRouteContext } from '@/ui/routeContext';
import { R } from '@/ui/tokens';
import { NativeFollowMap } from './follow/FollowMap';
import { useFollowCenter } from './follow/useFollowCenter';
import { IdlePanel } from './IdlePanel';
import { locationFault } from './LocationLine';
import { RecordingPanel } from './RecordingPanel';
import { RecordFlow, type RecordFlowState } from './recordFlow';
import { chosenActivity } from './tour/activities';
import type { PersonalRecord } from './tour/personalRecords';

type RecorderProps = {
  focused: boolean;
  /** The user has finished a tour, and it is saved. `beaten` are the bests before it that it beat. */
  onFinished: (tour: Track, beaten: readonly PersonalRecord[]) => void;
  /** The logbook has changed. */
  onStored: () => void;
};

/** A growing track is drawn again with every third fix. */
const FIXES_PER_DRAWING = 3;

/** The running recording, or the way into one. It lives on behind other tabs, and is drawn anew while somebody can see it. */
export function Recorder({ focused, onFinished, onStored }: RecorderProps) {
  const tour = useTourCapture();
  const capture = useStoreInSight(tour);
  const [flow, state] = useRecordFlow(tour, onFinished, onStored);
  const { id: areaId } = useSelectedArea();
  const plan = usePlan(areaId);
  const position = useMapPosition(focused);
  const insets = useSafeAreaInsets();
  const [activity, chooseActivity] = useStored(chosenActivity);
  const { recording, paused } = capture;
  useScreenOn(recording && !paused && focused);

  const { retry } = position;
  const sharesPosition = useSharesPosition();
  useEffect(() => {
    // Both may have brought the permission.
    if (recording || sharesPosition) retry();
  }, [recording, sharesPosition, retry]);

  // The figures stay until the tour is saved.
  const showsTour = recording || state.running === 'finish';
  const isNews = useIsNews(capture);
  return (
    <>
      <View style={{ flex: 1, minHeight: insets.top + LEAST_MAP_DP }}>
        <ErrorBoundary>
          <NativeFollowMap
            center={useFollowCenter(position)}
            fixes={capture.fixes}
            drawing={Math.floor(capture.fixes.length / FIXES_PER_DRAWING)}
            focused={focused}
            wayToPosition={wayToPosition(position)}
            topInset={insets.top + TOP_ROW_DP}
          />
        </ErrorBoundary>
      </View>
      {showsTour ? (
        <RecordingPanel
          capture={capture}
          isNews={isNews}
          flow={flow}
          running={state.running}
          areaId={areaId}
          locationFault={locationFault(position)}
        />
      ) : (
        <IdlePanel
          capture={capture}
          flow={flow}
          state={state}
          plan={plan && plan.contextId !== state.usedHandOff ? plan.title : null}
          position={position}
          activity={activity}
          onChooseActivity={chooseActivity}
          onStart={() => flow.start(activity, areaId, plan?.contextId ?? null)}
        />
      )}
    </>
  );
}

function useRecordFlow(
  tour: ValueStore<TourCapture>,
  onFinished: RecorderProps['onFinished'],
  onStored: () => void,
): [RecordFlow, RecordFlowState] {
  const [flow] = useState(() => new RecordFlow({ tour, dialogs, haptics, onFinished, onStored }));
  useEffect(() => flow.follow(), [flow]);
  return [flow, useStore(flow.view)];
}

/** The route that a plan handed over with the way here. */
function usePlan(areaId: string): { title: string; contextId: number } | null {
  const { params } = useRoute<RouteProp<RouteParams, 'Record'>>();
  const route = readMapRouteContext(params, areaId);
  const area = areaById(areaId);
  return route && area ? { title: `${area.name} · ${route.routeName}`, contextId: route.contextId } : null;
}

/** Whether the tour has begun, paused or gone on since the screen opened. */
function useIsNews({ ready, recording, paused }: TourCapture): boolean {
  const states = useRef(new Set<string>());
  if (ready) states.current.add(`${recording} ${paused}`);
  return states.current.size > 1;
}

function useScreenOn(wanted: boolean): void {
  useEffect(() => (wanted ? keepAwake('recording') : undefined), [wanted]);
}

/** Title and buttons that lie over the map. */
const TOP_ROW_DP = 68;
/** The button below them that brings the map back to the position. */
const LOCATE_DP = 52;
/** The panel covers the map's lower edge with its round corners. */
const LEAST_MAP_DP = TOP_ROW_DP + LOCATE_DP + R.lg;
