import type { Files } from './contract';

export type { DirEntry, DownloadReply, FileInfo } from './contract';

export const files = {} as Files;
