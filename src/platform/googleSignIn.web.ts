import type { GoogleSignIn } from './contract';
import { failable } from './faults';
import { handset } from './handset.web';

let audience = '';

export const googleSignIn: GoogleSignIn = failable(
  'googleSignIn',
  {
    configure(webClientId) {
      audience = webClientId;
    },
    ensurePlayServices: async () => {},
    async signIn() {
      const account = handset.googleAccount;
      return account ? { idToken: unsignedToken(account) } : { idToken: null, cancelled: true };
    },
    signOut: async () => {},
  },
  ['configure'],
);

/** In the form of a real id token; only the sandbox's backend accepts one without a signature. */
function unsignedToken(account: { email: string; name: string }): string {
  const issuedS = Math.floor(Date.now() / 1000);
  const claims = { iss: 'https://accounts.google.com', aud: audience, sub: account.email, ...account, iat: issuedS, exp: issuedS + 3600 };
  return `${base64Url({ alg: 'none', typ: 'JWT' })}.${base64Url(claims)}.`;
}

function base64Url(value: object): string {
  const bytes = new TextEncoder().encode(JSON.stringify(value));
  return btoa(String.fromCharCode(...bytes))
    .replace(/\+/g, '-')
    .replace(/\//g, '_')
    .replace(/=+$/, '');
}
