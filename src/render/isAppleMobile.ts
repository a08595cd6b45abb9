/** An iPhone, iPod or iPad; a tablet may present itself as a Mac, but no Mac reports touch points. */
export function isAppleMobile(): boolean {
  const { userAgent, platform, maxTouchPoints } = navigator;
  return /\b(iPhone|iPod|iPad)\b/.test(userAgent) || (platform.includes('Mac') && maxTouchPoints > 1);
}

declare global {
  var isAppleMobile: typeof import('./isAppleMobile').isAppleMobile;
}
globalThis.isAppleMobile = isAppleMobile;
