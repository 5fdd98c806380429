import type { GoogleSignIn } from './contract';

export const googleSignIn = {} as GoogleSignIn;
