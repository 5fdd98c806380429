import { T4 } from '@/core/text/text';
import { WORDS } from '@/core/text/words';

export const REPLAY_HANDSHAKE_COPY = {
  unavailable: T4('3D再生は現在利用できません', 'Replay unavailable right now', '目前無法使用 3D 重播', '目前无法使用 3D 回放'),
  retry: WORDS.retry,
  exportInstead: T4('代わりにGPXを書き出す', 'Export GPX instead', '改為匯出 GPX', '改为导出 GPX'),
};

export const REPLAY_COPY = {
  loading: T4('3Dを読み込み中…', 'Loading 3D…', '正在載入 3D…', '正在加载 3D…'),
  preparingFilm: T4('クリップを共有する準備中…', 'Preparing clip to share…', '正在準備要分享的短片…', '正在准备要分享的短片…'),
};
