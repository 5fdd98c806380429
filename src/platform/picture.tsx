import { Image } from 'react-native';
import type { PictureProps } from './contract';

export const Picture = ({ uri, style }: PictureProps) => <Image aria-hidden source={{ uri }} resizeMode="stretch" style={style} />;
