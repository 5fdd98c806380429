import type readQr from 'jsqr';
import { useEffect, useEffectEvent, useRef } from 'react';
import type { Camera, Permission, QrCameraProps } from './contract';

// The computer's own camera: the browser asks for it.

const VIDEO = { video: { facingMode: 'environment' } };
const READ_MS = 150;
/** Enough to tell the squares of a code apart; more only takes longer. */
const MAX_SIDE_PX = 640;

export const camera: Camera = {
  async permission() {
    const { state } = await navigator.permissions.query({ name: 'camera' as PermissionName });
    return { granted: state === 'granted', canAskAgain: state === 'prompt' };
  },
  async askPermission(): Promise<Permission> {
    try {
      end(await navigator.mediaDevices.getUserMedia(VIDEO));
      return { granted: true, canAskAgain: true };
    } catch {
      return camera.permission();
    }
  },
};

const end = (stream: MediaStream): void => {
  for (const track of stream.getTracks()) track.stop();
};

export function QrCamera({ onRead, onFailure }: QrCameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const tellRead = useEffectEvent(onRead);
  const tellFailure = useEffectEvent(onFailure);

  useEffect(() => {
    const screen = video.current!;
    const picture = document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    let closed = false;
    let stream: MediaStream | null = null;

    navigator.mediaDevices.getUserMedia(VIDEO).then(
      (opened) => {
        if (closed) return end(opened);
        stream = opened;
        screen.srcObject = opened;
        screen.play().catch(() => {});
      },
      () => closed || tellFailure(),
    );
    let reading: ReturnType<typeof setInterval> | undefined;
    import('jsqr').then(
      ({ default: read }) => {
        if (closed) return;
        reading = setInterval(() => {
          const text = textIn(screen, picture, read);
          if (text) tellRead(text);
        }, READ_MS);
      },
      () => closed || tellFailure(),
    );

    return () => {
      closed = true;
      clearInterval(reading);
      if (stream) end(stream);
    };
  }, []);

  return (
    <video ref={video} muted playsInline style={{ position: 'absolute', inset: 0, width: '100%', height: '100%', objectFit: 'cover' }} />
  );
}

function textIn(screen: HTMLVideoElement, picture: CanvasRenderingContext2D, read: typeof readQr): string | undefined {
  const { videoWidth, videoHeight } = screen;
  if (!videoWidth) return;
  const scale = Math.min(1, MAX_SIDE_PX / Math.max(videoWidth, videoHeight));
  const width = Math.round(videoWidth * scale);
  const height = Math.round(videoHeight * scale);
  Object.assign(picture.canvas, { width, height });
  picture.drawImage(screen, 0, 0, width, height);
  return read(picture.getImageData(0, 0, width, height).data, width, height, { inversionAttempts: 'dontInvert' })?.data;
}
