const ADVICE = `This device could not start 3D graphics (WebGL), so the game cannot run.

Things worth trying:
  • Close other apps or browser tabs and start again -- WebGL fails when the GPU is out of memory.
  • Update the Android System WebView / your browser.
  • Turn off any "power saving" or "hardware acceleration off" setting.

`;

/** Tells the player on the wall, and aborts the start-up without a second report. */
export function fatalNoWebGL(detail: string): never {
  globalThis.__showFatalError?.(ADVICE + detail);
  throw Object.assign(new Error(`WebGL unavailable: ${detail}`), { __tbHandled: true });
}
