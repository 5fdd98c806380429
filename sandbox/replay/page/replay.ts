import { type LocalizedText, pickStr, T4 } from '@/core/text/text';
import { acknowledge, onReplayRequest, sendFilm } from './app';
import { readGpx } from './gpx';
import { loadGround } from './ground';
import { type Line, layOnGround } from './line';
import { createScene, type View } from './scene';

const COPY = {
  play: T4('再生', 'Play', '播放', '播放'),
  pause: T4('一時停止', 'Pause', '暫停', '暂停'),
  progress: T4('山行の進み', 'Progress of the tour', '行程進度', '行程进度'),
  clip: T4('クリップを作って共有', 'Make and share a clip', '製作並分享短片', '制作并分享短片'),
  recording: T4('クリップを作成中…', 'Making the clip…', '正在製作短片…', '正在制作短片…'),
  clipFailed: T4('共有できませんでした · もう一度', 'Could not share it · try again', '無法分享 · 再試一次', '无法分享 · 再试一次'),
};

const REPLAY_MS = 45_000;
const CLIP_MS = 8000;
const TURN_PER_REPLAY = 1.4;

const language = new URLSearchParams(location.search).get('lang');
const lang = (['en', 'zh-Hant', 'zh-Hans'] as const).find((known) => known === language) ?? 'ja';
document.documentElement.lang = lang;
const t = (text: LocalizedText) => pickStr(text, lang);

const byId = <Kind extends HTMLElement>(id: string) => document.getElementById(id) as Kind;
const canvas = byId<HTMLCanvasElement>('terrain');
const playButton = byId<HTMLButtonElement>('play');
const progress = byId<HTMLInputElement>('progress');
const clipButton = byId<HTMLButtonElement>('clip');

onReplayRequest(async ({ requestId, gpx }) => {
  const track = readGpx(gpx);
  const ground = await loadGround(track);
  const line = layOnGround(track, ground);
  const draw = createScene(canvas, ground, line);
  byId('name').textContent = track.name;
  byId('controls').hidden = false;
  startPlayer(track.name, line, draw);
  acknowledge(requestId);
});

function startPlayer(name: string, line: Line, draw: (doneKm: number, view: View) => void): void {
  const view: View = { turn: 0.5, tilt: 0.55, zoom: 1 };
  /** 0 to 1. */
  let done = 0;
  let playing = true;
  let durationMs = REPLAY_MS;
  let before = performance.now();
  let atEnd = () => {};

  function frame(now: number) {
    if (playing) {
      done = Math.min(1, done + (now - before) / durationMs);
      view.turn += ((now - before) / durationMs) * TURN_PER_REPLAY;
      if (done === 1) {
        setPlaying(false);
        atEnd();
      }
    }
    before = now;
    draw(done * line.lengthKm, view);
    progress.value = String(done);
    byId('place').textContent = placeText(line, done);
    requestAnimationFrame(frame);
  }

  function setPlaying(next: boolean) {
    playing = next;
    playButton.textContent = next ? '❚❚' : '▶';
    playButton.setAttribute('aria-label', t(next ? COPY.pause : COPY.play));
  }

  playButton.onclick = () => {
    if (done === 1) done = 0;
    setPlaying(!playing);
  };
  progress.setAttribute('aria-label', t(COPY.progress));
  progress.oninput = () => {
    done = Number(progress.value);
  };

  clipButton.textContent = t(COPY.clip);
  clipButton.onclick = async () => {
    const controls = [playButton, progress, clipButton];
    for (const control of controls) control.disabled = true;
    clipButton.textContent = t(COPY.recording);
    try {
      const film = await recordClip(canvas, async () => {
        done = 0;
        durationMs = CLIP_MS;
        setPlaying(true);
        await new Promise<void>((resolve) => {
          atEnd = resolve;
        });
      });
      await sendFilm(film, name);
      clipButton.textContent = t(COPY.clip);
    } catch {
      clipButton.textContent = t(COPY.clipFailed);
    } finally {
      durationMs = REPLAY_MS;
      for (const control of controls) control.disabled = false;
    }
  };

  letFingersTurn(view);
  setPlaying(true);
  draw(0, view);
  requestAnimationFrame(frame);
}

function placeText(line: Line, done: number): string {
  const { eleM, time } = line.at(done * line.lengthKm).source;
  const clock = time.toLocaleTimeString([], { hour: '2-digit', minute: '2-digit', hour12: false });
  const km = `${(done * line.lengthKm).toFixed(1)} km`;
  return [clock, eleM === null ? null : `${Math.round(eleM)} m`, km].filter(Boolean).join(' · ');
}

/** Films the canvas while something happens on it. */
async function recordClip(stage: HTMLCanvasElement, perform: () => Promise<void>): Promise<Blob> {
  const type = ['video/mp4', 'video/webm'].find((known) => MediaRecorder.isTypeSupported(known));
  const recorder = new MediaRecorder(stage.captureStream(30), { mimeType: type, videoBitsPerSecond: 4_000_000 });
  const pieces: Blob[] = [];
  recorder.ondataavailable = ({ data }) => pieces.push(data);
  const stopped = new Promise((resolve) => {
    recorder.onstop = resolve;
  });
  recorder.start();
  await perform();
  recorder.stop();
  await stopped;
  return new Blob(pieces, { type });
}

function letFingersTurn(view: View): void {
  canvas.onpointermove = ({ buttons, movementX, movementY }) => {
    if (buttons === 0) return;
    view.turn -= movementX / 150;
    view.tilt = Math.min(1.4, Math.max(0.15, view.tilt + movementY / 200));
  };
  canvas.onwheel = ({ deltaY }) => {
    view.zoom = Math.min(5, Math.max(0.7, view.zoom * Math.exp(-deltaY / 500)));
  };
}
