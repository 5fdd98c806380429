import { type Lang, pickStr, T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

/** Asked before the first recording. */
export const LOCATION_NOTICE = {
  title: T4('位置情報の利用', 'Location use', '定位資訊的使用', '定位信息的使用'),
  message: T4(
    '記録中は画面を消してもGPSが動き続けます（通知が表示されます）。軌跡はこの端末に保存されます。送信されるのは、見守りリンクをオンにしたとき、または自分で公開したときだけです。',
    'While recording, GPS keeps running with the screen off (a notification shows). The track is saved on this phone. It is sent only if you turn on the location link or choose to publish it.',
    '記錄期間，螢幕關閉後 GPS 仍會持續運作（會顯示通知）。軌跡儲存在這支手機上，只有在你開啟守護連結或選擇公開時才會傳送。',
    '记录期间，熄屏后 GPS 仍会持续运行（会显示通知）。轨迹保存在这部手机上，只有在你打开守护链接或选择公开时才会发送。',
  ),
  cancel: WORDS.cancel,
  openSettings: T4('設定を開く', 'Open settings', '開啟設定', '打开设置'),
};

export const RECORD_COPY = {
  fromPlan: T4('計画から', 'From your plan', '來自你的計畫', '来自你的计划'),
  local: T4('GPSの軌跡を、この端末に保存', 'Your GPS track, saved on this device', 'GPS 軌跡儲存在這支手機上', 'GPS 轨迹保存在这部手机上'),
  recording: T4('記録中', 'Recording', '記錄中', '记录中'),
  paused: T4('一時停止中', 'Paused', '已暫停', '已暂停'),
  pause: T4('一時停止', 'Pause', '暫停', '暂停'),
  resume: T4('再開', 'Resume', '繼續', '继续'),
  pausedHint: T4(
    '軌跡への追加を停止中。再開すると新しい線から記録します。',
    'Track capture is paused. Resume begins a new segment.',
    '軌跡已暫停記錄。繼續後會另起一段。',
    '轨迹已暂停记录。继续后会另起一段。',
  ),
  finish: T4('長押しで終了・保存', 'Hold to finish & save', '長按結束並儲存', '长按结束并保存'),
  holdHint: T4('0.6秒の長押し', 'Hold for 0.6 seconds', '按住 0.6 秒', '按住 0.6 秒'),
  saving: T4('保存中…', 'Saving…', '儲存中…', '保存中…'),
  saveFailed: T4('記録はまだ保存できていません', 'Your tour still needs saving', '行程尚未儲存', '行程尚未保存'),
  saveHelp: T4(
    '復旧用のコピーは「未完了の記録」に残っています。端末の空き容量を確認して、もう一度保存してください。',
    'The recovery copy stays in the unfinished list. Check device storage, then save it again.',
    '備份仍在「未完成的記錄」中。請檢查手機的儲存空間，再儲存一次。',
    '备份仍在“未完成的记录”中。请检查手机的存储空间，再保存一次。',
  ),
  actionFailed: T4('操作を完了できませんでした', 'Could not complete this action', '無法完成這個操作', '无法完成此操作'),
  detail: T4('記録を見る', 'View recording', '查看記錄', '查看记录'),
  more: T4('詳細', 'Details', '詳情', '详情'),
  change: T4('種類を変更', 'Change activity', '更改活動類型', '更改活动类型'),
  guarding: T4('見守りリンク', 'Location link', '守護連結', '守护链接'),
  discardConfirm: T4(
    '未完了の記録を破棄しますか？',
    'Discard the unfinished recording?',
    '要捨棄這筆未完成的記錄嗎？',
    '要丢弃这条未完成的记录吗？',
  ),
  title: T4('記録', 'Record', '記錄', '记录'),
  denied: T4('位置情報の許可が必要です', 'Location permission is required', '需要定位權限', '需要定位权限'),
  locHint: T4('位置情報をオンにする', 'Turn on location', '開啟定位', '打开定位'),
  roughOnly: T4(
    '軌跡を記録するには「正確な位置情報」を許可してください',
    'To record a track, allow your precise location',
    '要記錄軌跡，請允許「精確位置」',
    '要记录轨迹，请允许“确切位置”',
  ),
  time: T4('山行時間', 'Tour time', '行程時間', '行程时间'),
  gpsTime: T4('GPS記録時間', 'GPS time', 'GPS 記錄時間', 'GPS 记录时间'),
  dist: T4('距離', 'Distance', '距離', '距离'),
  ascent: T4('獲得標高', 'Ascent', '累計上升', '累计上升'),
  descent: T4('滑降', 'Descent', '滑降', '滑降'),
  ele: T4('現在標高', 'Elevation', '目前海拔', '当前海拔'),
  logbook: T4('自分の記録', 'My recordings', '我的記錄', '我的记录'),
  recap: T4('シーズン回顧', 'Season Recap', '雪季回顧', '雪季回顾'),
  close: WORDS.close,
  del: WORDS.del,
  logbookFailed: T4('記録を読み込めませんでした', 'Your recordings could not be read', '無法讀取記錄', '无法读取记录'),
  empty: T4('記録はまだありません', 'No recordings yet', '還沒有記錄', '还没有记录'),
  status_ski: T4('滑走', 'Skiing', '滑行', '滑行'),
  status_skin: T4('登り', 'Skinning', '上升', '上升'),
  status_rest: T4('休憩', 'Resting', '休息', '休息'),
  preparingFilm: T4('クリップを共有する準備中…', 'Preparing clip to share…', '正在準備要分享的短片…', '正在准备要分享的短片…'),
  loadingReplay: T4('3Dを読み込み中…', 'Loading 3D…', '正在載入 3D…', '正在加载 3D…'),
  delConfirm: T4('この記録を削除しますか？', 'Delete this recording?', '要刪除這筆記錄嗎？', '要删除这条记录吗？'),
  holdStart: T4('長押しで開始', 'Hold to start', '長按開始', '长按开始'),

  recTitle: T4('未完了の記録があります', 'Unfinished recording found', '發現未完成的記錄', '发现未完成的记录'),
  recResume: T4('記録を再開', 'Resume recording', '繼續記錄', '继续记录'),
  recSave: T4('保存する', 'Save it', '儲存', '保存'),
  recDiscard: T4('破棄', 'Discard', '捨棄', '丢弃'),
  recPts: T4('地点', 'points', '個點', '个点'),
  recStart: T4('開始', 'started', '開始', '开始'),
  recMany: T4('未完了の記録', 'Unfinished recordings', '未完成的記錄', '未完成的记录'),
  recPick: T4('記録を選んでください', 'Choose which recording to act on', '請選擇要處理的記錄', '请选择要处理的记录'),
  recUnreadable: T4('読み込めない記録', 'Unreadable recording', '無法讀取的記錄', '无法读取的记录'),
  recUpdated: T4('最終更新', 'last written', '最後寫入', '最后写入'),
  recDamaged: T4('破損した記録', 'Damaged recording', '損壞的記錄', '损坏的记录'),
  recKept: T4(
    'いまは読み込めません。再試行するか、破棄してください。ファイルはこの端末に残っています。',
    'It cannot be read right now. Retry, or discard it. The file is kept on this device.',
    '目前無法讀取。請重試，或將它捨棄。檔案仍保留在這支手機上。',
    '目前无法读取。请重试，或将它丢弃。文件仍保留在这部手机上。',
  ),
  recDamagedNote: T4(
    '先頭部分が壊れていて地点の時刻がわからないため、再開も保存もできません。ファイルはこの端末に残っています。',
    'Its header is damaged, so no point can be dated. It cannot be resumed or saved. The file is kept on this device.',
    '檔案開頭已損壞，無法得知各點的時間，因此不能繼續也不能儲存。檔案仍保留在這支手機上。',
    '文件开头已损坏，无法得知各点的时间，因此不能继续也不能保存。文件仍保留在这部手机上。',
  ),
  recNoPoints: T4(
    'GPSの地点がないため、保存できるものがありません。再開または破棄できます。',
    'No GPS points, so there is nothing to save. You can resume or discard it.',
    '沒有 GPS 點，所以沒有可儲存的內容。你可以繼續記錄或將它捨棄。',
    '没有 GPS 点，所以没有可保存的内容。你可以继续记录或将它丢弃。',
  ),
  recLater: T4('あとで — 新しく記録する', 'Later — record a new tour', '稍後再說 — 記錄新的行程', '稍后再说 — 记录新的行程'),
  recShow: T4('未完了の記録', 'Unfinished recordings', '未完成的記錄', '未完成的记录'),
  recScanFailed: T4(
    '未完了の記録を確認できませんでした',
    'Could not check for unfinished recordings',
    '無法檢查是否有未完成的記錄',
    '无法检查是否有未完成的记录',
  ),
  retry: WORDS.retry,
  discardFailed: T4(
    '破棄できませんでした。記録はこの端末に残っています。',
    'Could not discard. The recording is still on this device.',
    '無法捨棄。記錄仍在這支手機上。',
    '无法丢弃。记录仍在这部手机上。',
  ),
  noPointsTitle: T4('GPSの地点が記録されませんでした', 'No GPS points were recorded', '沒有記錄到 GPS 點', '没有记录到 GPS 点'),
  noPointsBody: T4(
    '保存できるものがありません。空の記録は一覧に残るので、再開または破棄できます。',
    'There is nothing to save. The empty recording stays in the list so you can resume or discard it.',
    '沒有可儲存的內容。這筆空白記錄會留在清單中，你可以繼續記錄或將它捨棄。',
    '没有可保存的内容。这条空白记录会留在列表中，你可以继续记录或将它丢弃。',
  ),
  copyKept: T4(
    '「自分の記録」に保存しました。復旧用のコピーは削除できなかったため、「未完了の記録」に残っています。',
    'Saved to My recordings. The recovery copy could not be removed, so it stays in the unfinished list.',
    '已存入「我的記錄」。備份無法移除，因此仍留在「未完成的記錄」中。',
    '已存入“我的记录”。备份无法移除，因此仍留在“未完成的记录”中。',
  ),

  lowPower: T4(
    'バッテリーセーバーがオンです。画面を消すとGPSが止まる機種があります。',
    'Battery saver is on — some phones stop GPS with the screen off.',
    '省電模式已開啟，有些手機會在螢幕關閉後停止 GPS。',
    '省电模式已开启，有些手机会在熄屏后停止 GPS。',
  ),
  battOpt: T4(
    '画面を消しても切れないように\n電池設定を確認 ›',
    'Keep recording with the screen off\nCheck battery settings ›',
    '讓螢幕關閉後仍持續記錄\n檢查電池設定 ›',
    '让熄屏后仍持续记录\n检查电池设置 ›',
  ),
  autoStopped: T4('16時間で自動停止しました', 'Auto-stopped after 16 hours', '滿 16 小時，已自動停止', '满 16 小时，已自动停止'),
  gpsWait: T4('GPSを探しています…', 'Looking for GPS…', '正在搜尋 GPS…', '正在搜索 GPS…'),
  writeFailed: T4(
    'GPSの地点を保存できませんでした。端末の空き容量を確認してください。次の測位で再試行します。',
    'GPS points could not be saved. Check device storage. The next GPS fix will retry.',
    '無法儲存 GPS 點。請檢查手機的儲存空間。下次定位時會重試。',
    '无法保存 GPS 点。请检查手机的存储空间。下次定位时会重试。',
  ),
  gpsSilent: T4('GPSを受信できていません', 'No GPS fix coming in', '收不到 GPS 定位', '收不到 GPS 定位'),
  serviceDown: T4(
    '位置情報サービスを開始できません · 再試行中',
    'Location service did not start · retrying',
    '定位服務未能啟動 · 重試中',
    '定位服务未能启动 · 重试中',
  ),
  gpxFail: T4('書き出せませんでした', 'Could not export', '無法匯出', '无法导出'),
  buddy: T4('仲間', 'Friends', '夥伴', '伙伴'),
};

type RecordText = keyof typeof RECORD_COPY;

/** `const say = sayIn(lang)`, then `say('pause')`. */
export const sayIn =
  (lang: Lang) =>
  (key: RecordText): string =>
    pickStr(RECORD_COPY[key], lang);
