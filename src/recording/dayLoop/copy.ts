import { twoDigits } from '@/core/numbers';
import { type Lang, pickStr, T4 } from '@/core/text/text';
import type { EndReason, TimelineEvent } from '../track/trackTypes';
import { DAY_LOOP } from './rules';

const { UNDO_MIN, HOME_DWELL_MIN } = DAY_LOOP;

export const DAY_LOOP_COPY = {
  pendingTitle: T4(
    `記録を自動終了しました · ${UNDO_MIN}分以内なら元に戻せます`,
    `Recording ended automatically · undo within ${UNDO_MIN} min`,
    `記錄已自動結束 · ${UNDO_MIN} 分鐘內可復原`,
    `记录已自动结束 · ${UNDO_MIN} 分钟内可撤销`,
  ),
  pendingWhy: T4(
    '車での移動を検知 · 軌跡はその手前で切ります',
    'Vehicle movement detected · the track is cut before it',
    '偵測到乘車移動 · 軌跡會在上車前截斷',
    '检测到乘车移动 · 轨迹会在上车前截断',
  ),
  undo: T4('元に戻す', 'Undo', '復原', '撤销'),
  /** Minutes. */
  undoLeft: T4('あと {} 分', '{} min left', '剩餘 {} 分鐘', '剩余 {} 分钟'),
  setStartHere: T4('ここを出発点にする', 'Set start point here', '將這裡設為出發點', '将这里设为出发点'),
  autoPaused: T4(
    '出発地点付近に戻りました · 一時停止中',
    'Back near the start point · paused',
    '已回到出發點附近 · 暫停中',
    '已回到出发点附近 · 暂停中',
  ),
  autoPausedHint: T4(
    '歩いて離れると自動で再開します。「再開」を押すとすぐに続けます。',
    'Walking away resumes automatically; Resume continues now.',
    '步行離開後會自動繼續；按「繼續」可立即繼續。',
    '步行离开后会自动继续；点“继续”可立即继续。',
  ),
  closedSaved: T4(
    '車での移動により記録を終了し、「自分の記録」に保存しました',
    'Recording ended on vehicle movement and was saved to the logbook',
    '因乘車移動結束記錄，已存入「我的記錄」',
    '因乘车移动结束记录，已存入“我的记录”',
  ),
  timeline: T4('タイムライン', 'Timeline', '時間軸', '时间线'),
  hereLabel: T4('いまの位置', 'Where I am', '目前位置', '当前位置'),
  notifyBody: T4(
    '車で移動中 · 「元に戻す」で記録を続けます',
    'Vehicle movement · “Undo” keeps recording',
    '乘車移動 · 按「復原」繼續記錄',
    '乘车移动 · 点“撤销”继续记录',
  ),
  channelName: T4('記録の自動終了', 'Auto end of recording', '自動結束記錄', '自动结束记录'),
  settingTitle: T4('自動終了と自動一時停止', 'Auto end & pause', '自動結束與暫停', '自动结束与暂停'),
  settingNote: T4(
    `車での移動が続くと記録を終了します（${UNDO_MIN}分以内なら元に戻せます）。出発地点の近くに${HOME_DWELL_MIN}分とどまると一時停止し、歩いて離れると再開します。使うのは記録中のGPSだけです。`,
    `Sustained vehicle movement ends the recording (undo within ${UNDO_MIN} min). Staying ${HOME_DWELL_MIN} min near the start point pauses it; walking away resumes it. Uses the GPS stream already running — nothing more.`,
    `持續乘車移動會結束記錄（${UNDO_MIN} 分鐘內可復原）。在出發點附近停留 ${HOME_DWELL_MIN} 分鐘會暫停，步行離開後繼續。只使用記錄中的 GPS，不另外耗用。`,
    `持续乘车移动会结束记录（${UNDO_MIN} 分钟内可撤销）。在出发点附近停留 ${HOME_DWELL_MIN} 分钟会暂停，步行离开后继续。只使用记录中的 GPS，不额外耗用。`,
  ),

  end_auto_vehicle: T4('車での移動により終了', 'Ended on vehicle movement', '因乘車移動結束', '因乘车移动结束'),
  end_limit_16h: T4('16時間で自動停止', 'Auto-stopped after 16 hours', '滿 16 小時自動停止', '满 16 小时自动停止'),
  end_recovered: T4('復旧して保存', 'Recovered and saved', '已救回並儲存', '已恢复并保存'),
  end_manual: T4('手動で終了', 'Stopped by you', '手動結束', '手动结束'),

  ev_started: T4('記録開始', 'Recording started', '開始記錄', '开始记录'),
  ev_anchor_set: T4('出発地点を設定', 'Start point set', '已設定出發點', '已设置出发点'),
  ev_anchor_set_my_start: T4(
    '出発地点 = 保存した出発地点',
    'Start point = your saved start',
    '出發點 = 你儲存的出發點',
    '出发点 = 你保存的出发点',
  ),
  ev_anchor_set_parking: T4(
    '出発地点 = 計画の駐車場',
    'Start point = the plan’s parking',
    '出發點 = 計畫中的停車場',
    '出发点 = 计划中的停车场',
  ),
  ev_anchor_moved_vehicle: T4(
    '出発地点を車が止まった場所に変更',
    'Start point moved to where the vehicle stopped',
    '出發點已移到停車的位置',
    '出发点已移到停车的位置',
  ),
  ev_anchor_moved_user: T4('出発地点をここに設定（手動）', 'Start point set here by you', '你將這裡設為出發點', '你将这里设为出发点'),
  ev_auto_pause: T4(
    '出発地点付近に帰着 · 自動で一時停止',
    'Back near the start point · auto-paused',
    '回到出發點附近 · 自動暫停',
    '回到出发点附近 · 自动暂停',
  ),
  ev_auto_resume: T4('歩いて出発 · 自動で再開', 'Walked away · auto-resumed', '步行離開 · 自動繼續', '步行离开 · 自动继续'),
  ev_auto_end: T4('車で移動 · 自動終了', 'Vehicle movement · auto end', '乘車移動 · 自動結束', '乘车移动 · 自动结束'),
  ev_auto_end_undone: T4(
    '車で移動 · 自動終了（元に戻しました）',
    'Vehicle movement · auto end (undone)',
    '乘車移動 · 自動結束（已復原）',
    '乘车移动 · 自动结束（已撤销）',
  ),
  ev_undo: T4('元に戻しました · 記録を継続', 'Undone · recording continues', '已復原 · 繼續記錄', '已撤销 · 继续记录'),
  ev_ended: T4('記録終了', 'Recording ended', '記錄結束', '记录结束'),
};

type CopyKey = keyof typeof DAY_LOOP_COPY;

/** The event's time on the phone's clock and what happened: "07:05 · Recording started". */
export function timelineLabel(event: TimelineEvent, lang: Lang): string {
  const at = new Date(event.ts);
  return `${twoDigits(at.getHours())}:${twoDigits(at.getMinutes())} · ${pickStr(DAY_LOOP_COPY[eventKey(event)], lang)}`;
}

function eventKey({ kind, detail, undone }: TimelineEvent): CopyKey {
  switch (kind) {
    case 'anchor_set':
      return detail === 'my_start' || detail === 'parking' ? `ev_anchor_set_${detail}` : 'ev_anchor_set';
    case 'anchor_moved':
      return detail === 'user' ? 'ev_anchor_moved_user' : 'ev_anchor_moved_vehicle';
    case 'auto_end':
      return undone ? 'ev_auto_end_undone' : 'ev_auto_end';
    case 'ended':
      return detail === 'auto_vehicle' || detail === 'limit_16h' ? `end_${detail}` : 'ev_ended';
    default:
      return `ev_${kind}`;
  }
}

/** Null when there is nothing to explain: the user finished the tour. */
export const endReasonLabel = (reason: EndReason | null, lang: Lang): string | null =>
  reason === null || reason === 'manual' ? null : pickStr(DAY_LOOP_COPY[`end_${reason}`], lang);
