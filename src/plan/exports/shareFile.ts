import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { files } from '@/platform/files';
import { share } from '@/platform/share';

/** Whatever goes to other apps is written here first. It stays, so that the other app can read it in its own time. */
export const EXPORT_DIR = `${files.cacheDir}exports`;

export type FileType = {
  mimeType: string;
  /** The same type in the other system of names that share sheets know. */
  uti: string;
  /** Heads the share sheet. */
  title: string;
};

export const GPX_FILE: FileType = { mimeType: 'application/gpx+xml', uti: 'com.topografix.gpx', title: 'GPX' };
export const KML_FILE: FileType = { mimeType: 'application/vnd.google-earth.kml+xml', uti: 'com.google.earth.kml', title: 'KML' };
export const PNG_FILE: FileType = { mimeType: 'image/png', uti: 'public.png', title: 'Kelvaron' };

/**
 * Writes a file, over one of the same name, and opens the share sheet on it. True tells that the sheet was open, not that
 * anything was sent; every failure, and an account deletion under way, gives false.
 */
export async function shareFile(name: string, content: string | Uint8Array, type: FileType): Promise<boolean> {
  const token = beginAccountDataOperation();
  if (token === null) return false;
  try {
    if (!(await share.available()) || !canCommitAccountDataOperation(token)) return false;
    const path = `${EXPORT_DIR}/${name}`;
    files.makeDir(EXPORT_DIR);
    if (typeof content === 'string') files.writeText(path, content);
    else files.writeBytes(path, content);
    await share.file(path, type);
    return true;
  } catch {
    return false;
  }
}

export const deleteExportCacheForAccountDeletion = (): void => files.deleteDir(EXPORT_DIR);
