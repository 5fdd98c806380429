import { useEffect, useState } from 'react';
import { Image } from 'react-native';
import type { PictureProps } from './contract';
import { files } from './files';

export function Picture({ uri, style }: PictureProps) {
  const shown = useAddress(uri);
  return shown && <Image aria-hidden source={{ uri: shown }} resizeMode="stretch" style={style} />;
}

/** The browser shows no file of the simulated phone by its path. */
function useAddress(uri: string): string | null {
  const [address, setAddress] = useState<string | null>(null);
  useEffect(() => {
    if (!uri.startsWith('file:') || !files.exists(uri)) return setAddress(uri);
    const copy = URL.createObjectURL(new Blob([files.readBytes(uri)]));
    setAddress(copy);
    return () => URL.revokeObjectURL(copy);
  }, [uri]);
  return address;
}
