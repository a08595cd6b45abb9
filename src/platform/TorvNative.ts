/**
 * What the native side of the packaged apps offers the page. Any operation may be missing and most may throw, so each
 * caller asks for it first and guards the call. Screen 2 never calls it.
 */
export interface TorvNative {
  /** The cutout's insets in page pixels: "top,right,bottom,left". */
  getSafeInsets?(): string;
  setKeepAwake?(on: boolean): void;
  setFullscreen?(on: boolean): void;
  /** Fetches newer client files and reloads the page by itself; tells whether it began to. */
  applyUpdate?(): boolean | Promise<boolean>;
}

export type Inset = number | string;

declare global {
  /** Only in the packaged apps. */
  var TorvNative: TorvNative | undefined;
  /** The native side calls it on every rotation and change of the insets. */
  var __tbSetSafeInsets: (top: Inset, right: Inset, bottom: Inset, left: Inset) => void;
  /** The native side calls it on each press of the back button; false sends the app to the background. */
  var __tbAndroidBack: () => boolean;
}
