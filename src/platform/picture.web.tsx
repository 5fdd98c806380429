import { useEffect, useState } from 'react';
import { Image } from 'react-native';
import type { PictureProps } from './contract';
import { files } from './files';
import { request } from './http';

export function Picture({ uri, headers, fit = 'stretch', label, style }: PictureProps) {
  const shown = useAddress(uri, headers);
  return shown && <Image aria-hidden={!label} accessibilityLabel={label} source={{ uri: shown }} resizeMode={fit} style={style} />;
}

/** The browser shows no file of the simulated phone by its path, and sends no headers when it loads a picture by itself. */
function useAddress(uri: string, headers: PictureProps['headers']): string | null {
  const [address, setAddress] = useState<string | null>(null);
  useEffect(() => {
    const isFile = uri.startsWith('file:') && files.exists(uri);
    if (!isFile && !headers) return setAddress(uri);
    let copy = '';
    let wanted = true;
    const show = (bytes: Uint8Array<ArrayBuffer>) => {
      if (!wanted) return;
      copy = URL.createObjectURL(new Blob([bytes]));
      setAddress(copy);
    };
    if (isFile) show(files.readBytes(uri));
    else
      request(uri, { headers })
        .then((reply) => reply.bytes())
        .then(show)
        .catch(() => {});
    return () => {
      wanted = false;
      URL.revokeObjectURL(copy);
    };
  }, [uri, headers]);
  return address;
}
