import { location, type PhoneLocation } from '@/platform/location';

/** In a deep gully the phone may look for satellites without end. */
const LIMIT_MS = 60_000;

/** Asks the phone once where it is. A position that comes after the time is up is still handed over. */
export async function locate(onLocation: (at: PhoneLocation) => void): Promise<'located' | 'denied' | 'failed'> {
  let limit: ReturnType<typeof setTimeout> | undefined;
  try {
    if (!(await location.askPermission()).granted) return 'denied';
    const timeIsUp = new Promise<'failed'>((resolve) => {
      limit = setTimeout(() => resolve('failed'), LIMIT_MS);
    });
    const located = location.current({ accuracy: 'high' }).then((at) => {
      onLocation(at);
      return 'located' as const;
    });
    return await Promise.race([located, timeIsUp]);
  } catch {
    return 'failed';
  } finally {
    clearTimeout(limit);
  }
}
