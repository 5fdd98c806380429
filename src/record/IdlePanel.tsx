import { useIsFocused } from '@react-navigation/native';
import { ActivityIndicator, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { links } from '@/platform/links';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/copy';
import type { TourCapture } from '@/recording/onScreen/tourCapture';
import type { MapPosition } from '@/recording/position/mapPosition';
import type { Activity } from '@/recording/track/trackTypes';
import { Chip } from '@/ui/Chip';
import { HoldButton } from '@/ui/HoldButton';
import { useText } from '@/ui/hooks';
import { Notice } from '@/ui/Notice';
import { PressScale } from '@/ui/PressScale';
import { QuietLink } from '@/ui/QuietLink';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ActivityPicker } from './ActivityPicker';
import { RECORD_COPY } from './copy';
import { LocationLine } from './LocationLine';
import { Panel } from './Panel';
import { RecoveryBox } from './RecoveryBox';
import type { RecordFlow, RecordFlowState } from './recordFlow';
import { SettingsNotice } from './SettingsNotice';

type IdlePanelProps = {
  capture: TourCapture;
  flow: RecordFlow;
  state: RecordFlowState;
  /** Peak and route that the user comes from, when it was a plan. */
  plan: string | null;
  position: MapPosition;
  activity: Activity;
  onChooseActivity: (activity: Activity) => void;
  onStart: () => void;
};

/** In ordinary text, a phone of this height shows the whole panel, also while an activity is chosen. */
const ROOMY_DP = 700;

/** Before a tour: what was left unfinished, and the way into a new one. */
export function IdlePanel({ capture, flow, state, plan, position, activity, onChooseActivity, onStart }: IdlePanelProps) {
  const say = useText();
  const { recoveries, ready } = capture;
  const isAllowed = position.permission === 'granted' || position.permission === 'error';
  /** Why the last start failed. The permission may have been given since. */
  const fault = capture.err === 'location-denied' ? (isAllowed ? null : 'denied') : state.startFailed ? 'actionFailed' : null;
  const busy = state.running !== null;
  const focused = useIsFocused();
  const recovers = recoveries.length > 0 && !state.setAside;
  const { height, fontScale } = useWindowDimensions();
  const isRoomy = height / fontScale > ROOMY_DP;

  const notice = fault && <SettingsNotice text={say(RECORD_COPY[fault])} />;
  const batterySettings = <QuietLink label={say(RECORD_COPY.battOpt)} onPress={() => links.openBatterySettings().catch(() => {})} />;
  const controls = (
    <>
      {/* Beside the button that did not do it, so that no phone hides it. */}
      {notice}
      <HoldButton
        label={say(RECORD_COPY.holdStart)}
        hint={say(RECORD_COPY.holdHint)}
        tint={C.accent}
        disabled={busy || !ready || !focused}
        onComplete={onStart}
        testID="record-start"
      >
        {ready && state.running !== 'start' ? <View style={styles.dot} /> : <ActivityIndicator size="small" color="#fff" />}
      </HoldButton>
      {isRoomy && batterySettings}
    </>
  );
  return (
    <Panel controls={!recovers && controls}>
      {capture.autoStopped && <Notice icon="time-outline" text={say(RECORD_COPY.autoStopped)} />}
      {recovers && <RecoveryBox items={recoveries} flow={flow} running={state.running} />}
      {state.closedSaved && <Notice icon="car-outline" text={say(DAY_LOOP_COPY.closedSaved)} color={C.body} announced />}
      {capture.recoveryScanFailed && (
        <PressScale onPress={flow.lookForRecoveries} disabled={busy} style={styles.row}>
          <Notice icon="warning-outline" text={`${say(RECORD_COPY.recScanFailed)} · ${say(RECORD_COPY.retry)}`} />
        </PressScale>
      )}
      {!recovers && (
        <>
          {recoveries.length > 0 && (
            <Chip label={`${say(RECORD_COPY.recShow)} · ${recoveries.length}`} onPress={() => flow.setAside(false)} />
          )}
          {plan && (
            <Text numberOfLines={2} style={TYPE.heading}>
              {say(RECORD_COPY.fromPlan)} · {plan}
            </Text>
          )}
          <Text style={TYPE.label}>{say(RECORD_COPY.local)}</Text>
          {fault !== 'denied' && <LocationLine position={position} />}
          <ActivityPicker activity={activity} onChoose={onChooseActivity} />
          {!isRoomy && batterySettings}
        </>
      )}
      {recovers && notice}
    </Panel>
  );
}

const styles = StyleSheet.create({
  dot: { width: 30, height: 30, borderRadius: 15, backgroundColor: '#fff' },
  row: { minHeight: 48, justifyContent: 'center' },
});
