import { GoogleSignin } from '@react-native-google-signin/google-signin';
import type { GoogleSignIn } from './contract';

export const googleSignIn: GoogleSignIn = {
  configure: (webClientId) => GoogleSignin.configure({ webClientId }),
  ensurePlayServices: async () => void (await GoogleSignin.hasPlayServices({ showPlayServicesUpdateDialog: true })),
  async signIn() {
    const reply = await GoogleSignin.signIn();
    return reply.type === 'success' ? { idToken: reply.data.idToken } : { idToken: null, cancelled: true };
  },
  signOut: async () => void (await GoogleSignin.signOut()),
};
