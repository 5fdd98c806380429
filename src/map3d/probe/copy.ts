import { CEILING_MB, PROBE_CYCLES, type ProbeRecord, type ProbeVerdict, probeFigure } from './memProbe';

// For developers: these do not follow the user's language.

export const PROBE_TEXT = {
  title: '記憶體診斷',
  peak: '黒岳',
  close: '關閉',
  aboutTitle: '這在量什麼',
  about:
    '每一輪都真的掛上、再拆掉 3D 地圖(黒岳 1,554,534 頂點、冬季貼圖),然後讀一次系統的原生堆疊。\n' +
    '看 Alloc 那一欄:它就是 dumpsys meminfo 的 Native Heap → Heap Alloc。PSS 放在這裡是為了「不要相信它」—— 同一次實驗裡它一路亂走,而 Alloc 單調上升。\n' +
    'Gfx = 0 代表這台機器把 GL 記憶體算進原生堆疊(軟體 GL),那就跟模擬器一樣答不了這題。',
  loading: '載入地形…',
  start: `開始(${PROBE_CYCLES} 輪,約 3–5 分鐘)`,
  again: `重跑 ${PROBE_CYCLES} 輪`,
  noModule: '這顆包裡沒有 native-mem 模組 —— 只有 Android 版才有,瀏覽器讀不到原生記憶體',
  cannotMeasure: 'native-mem 模組不在這顆包裡,無法量測。',
  lastTitle: '這是上一次的結果',
  verdictTitle: '判定',
  tableTitle: '逐輪',
  tableNote: '截這一整張表就夠。單位 MB。',
  csvTitle: '貼回問題單用的 CSV',
  csvNote: '長按可選取。',
  noGraphics:
    '⚠ 這台機器每一輪的 Graphics 都是 0:它把 GL 記憶體算進原生堆疊(軟體 GL),正是對模擬器的疑慮。不管判定如何,都不能證明只有模擬器會漏;請換一台 Graphics 不為 0 的手機。',
  graphics: '✓ 這台機器回報了非 0 的 Graphics:驅動程式有自己的帳,這個判定可以回答問題。',
};

export const stopLabel = (n: number) => `停止(${n}/${PROBE_CYCLES})`;
export const cycleLine = (n: number) => `第 ${n} / ${PROBE_CYCLES} 輪 —— 跑完前請不要切到別的 App`;
export const missingPeak = (id: string) => `core/areas 裡找不到 ${id}。`;
export const terrainFailed = (reason: string) => `地形載入失敗:${reason}(黒岳需要網路,或先在離線頁下載好)`;
export const rootsCaveat = (roots: number) =>
  `⚠ renderer roots 沒有回到 1(最後一輪是 ${roots}):整個場景圖都還抓得到,漏的是 App 這一側,不是驅動程式。`;

/** Why a run ended early, while it is on the screen. */
export function endingLine({ status, rows }: ProbeRecord): string | null {
  const last = rows.at(-1);
  if (!last) return null;
  if (status === 'lowmem') return `第 ${last.n} 輪觸發系統低記憶體,已停止 —— 這本身就是答案。`;
  if (status !== 'ceiling') return null;
  return `第 ${last.n} 輪原生堆疊到 ${probeFigure(last.allocMb)} MB,超過 ${CEILING_MB} MB 的自訂上限,主動停止 —— 再跑下去 App 會被系統殺掉,這張報告就看不到了。`;
}

/** The same of a run of another day. */
export function lastRunLine({ status, rows: { length: n } }: ProbeRecord): string {
  if (status === 'running') return `跑到第 ${n} 輪就沒有下文了 —— App 被系統殺掉,沒能自己寫下結束。每一輪都是當場存檔的,所以這張表還在。`;
  if (status === 'ceiling') return `在第 ${n} 輪主動停止(超過 ${CEILING_MB} MB 上限)。`;
  if (status === 'lowmem') return `在第 ${n} 輪停止(系統低記憶體)。`;
  return status === 'stopped' ? `手動停止,只跑了 ${n} 輪。` : `完整跑完 ${n} 輪。`;
}

export function verdictText({ kind, overall, late }: ProbeVerdict, { status, rows: { length: n } }: ProbeRecord): string {
  const [perCycle, atTheEnd] = [probeFigure(overall), probeFigure(late)];
  const text = {
    killed: `系統在第 ${n} 輪殺掉了 App —— 跑不完本身就是答案:記憶體無界成長,這台機器上是真的。`,
    lowmem: `第 ${n} 輪整台機器進入低記憶體 —— 記憶體無界成長,這台機器上是真的。`,
    ceiling: `第 ${n} 輪衝破 ${CEILING_MB} MB 上限,每輪約 ${perCycle} MB —— 記憶體無界成長,這台機器上是真的。`,
    unclear: '樣本不足,無法判定。',
    flat: `平坦 —— 每輪 ${perCycle} MB,在配置器雜訊之內。這台機器上沒有無界成長。`,
    plateau: `有平台 —— 整體每輪 ${perCycle} MB,但後半段降到 ${atTheEnd} MB/輪。會停下來,不是無界。`,
    linear: `線性成長 —— 整體每輪 ${perCycle} MB,後半段 ${atTheEnd} MB/輪。這台機器上是真的。`,
  }[kind];
  return status === 'stopped' ? `(手動中止,只跑了 ${n} 輪)${text}` : text;
}
