const OUTDATED = 'A new version of the app is available. Please update to continue.';
/** Time for the overlay to be painted before the native call blocks. */
const PAINT_MS = 50;

/** An outdated packaged app fetches newer client files and reloads by itself; else the player has to. */
export function selfUpdate(): void {
  LoadScreen.hide();
  const native = globalThis.TorvNative;
  // Asked by screen 2, the app would reload under screen 1's game.
  if (!native?.applyUpdate || DualClient.isGuest()) {
    showOutdated();
    return;
  }
  ConnectionOverlay.show('Updating the game…');
  setTimeout(async () => {
    try {
      if ((await native.applyUpdate!()) === false) showOutdated();
    } catch {
      showOutdated();
    }
  }, PAINT_MS);
}

/** Without a spinner: nothing lifts it. */
function showOutdated(): void {
  ConnectionOverlay.show(OUTDATED, false);
}
