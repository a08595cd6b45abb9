/** The native plugin of the packaged apps that keeps the game's data on the device. */
export interface TorvDataCache {
  configure(settings: { base: string; token: string; limitMb: number; textures?: string }): Promise<CacheStats>;
  /** Downloads the file first if it isn't held. */
  resolve(file: { path: string }): Promise<{ url?: string } | undefined>;
  clear?(): Promise<CacheStats>;
  stats?(): Promise<CacheStats>;
  prefetchStatus(): Promise<DownloadStatus>;
  prefetchStart(): Promise<DownloadStatus>;
  prefetchPause(): Promise<DownloadStatus>;
  addListener(event: 'prefetch', listener: (status: DownloadStatus) => void): unknown;
}

export interface CacheStats {
  dir?: string;
  files?: number;
}

/** Of the download of all data. Any other state than those named means that it is paused, or not begun. */
export interface DownloadStatus {
  state: 'unavailable' | 'checking' | 'running' | 'done' | (string & {});
  doneBytes?: number;
  totalBytes?: number;
}
