import { signInWithGoogleToken } from '@/backend/auth';

/** Signs in as the owner of an e-mail address. */
export const signInAs = (email: string) =>
  signInWithGoogleToken(`e30.${Buffer.from(JSON.stringify({ email, name: 'Aki' })).toString('base64url')}.`);
