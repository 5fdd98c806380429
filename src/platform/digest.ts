export function sha256Hex(_bytes: Uint8Array): Promise<string> {
  throw new Error('digest is being written');
}
