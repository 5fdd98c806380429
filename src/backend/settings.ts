/**
 * Settings of the build. The values here are placeholders: a deployment replaces them or sets the environment variables
 * while it builds. docs/backend.md and docs/web-service.md explain each.
 */

/** The product's web origin, without a closing slash. */
export const CANONICAL_WEB_ORIGIN = process.env.EXPO_PUBLIC_WEB_ORIGIN ?? 'https://kelvaron.example';
export const ORIGIN = CANONICAL_WEB_ORIGIN;

/** Where guides answer, in a browser. */
export const GUIDE_INBOX_URL = process.env.EXPO_PUBLIC_GUIDE_INBOX_URL ?? 'https://guides.kelvaron.example/chat/';

/** The tile service of the Geospatial Information Authority of Japan, and the open set of elevation tiles. */
export const GSI_TILE_HOST = process.env.EXPO_PUBLIC_GSI_TILE_HOST ?? 'https://cyberjapandata.gsi.go.jp';
export const ELEVATION_TILE_HOST = process.env.EXPO_PUBLIC_ELEVATION_TILE_HOST ?? 'https://s3.amazonaws.com';

export const BACKEND_URL = (process.env.EXPO_PUBLIC_BACKEND_URL ?? 'https://kelvaronplaceholder.supabase.co').trim();
/** Public by design: it names the project and gives no rights of its own. */
export const BACKEND_CLIENT_KEY = (process.env.EXPO_PUBLIC_BACKEND_CLIENT_KEY ?? 'sb_publishable_placeholder00000000000_00000000').trim();

export const GOOGLE_WEB_CLIENT_ID =
  process.env.EXPO_PUBLIC_GOOGLE_WEB_CLIENT_ID ?? '000000000000-placeholder000000000000000000000.apps.googleusercontent.com';

/** The reference of a backend project that was once shared with other products. No build may go out with it. */
const RETIRED_BACKEND_PROJECT = process.env.EXPO_PUBLIC_RETIRED_BACKEND_PROJECT || 'retiredprojectplaceholder';

if (!BACKEND_URL) throw new Error('the backend URL is missing: set EXPO_PUBLIC_BACKEND_URL as docs/backend.md says');
if (BACKEND_URL.includes(RETIRED_BACKEND_PROJECT)) throw new Error('the retired shared backend project is not a valid backend of the app');
if (!BACKEND_CLIENT_KEY) {
  throw new Error('the backend client key is missing: set EXPO_PUBLIC_BACKEND_CLIENT_KEY as docs/backend.md says');
}
