import { CryptoDigestAlgorithm, digest } from 'expo-crypto';
import { hexText } from './bytes';

/** 64 lower-case digits, of exactly the bytes in the given window. */
export async function sha256Hex(bytes: Uint8Array): Promise<string> {
  return hexText(await digest(CryptoDigestAlgorithm.SHA256, bytes as Uint8Array<ArrayBuffer>));
}
