/** Freezes the whole screen while a server connection is made, or for a state that nothing but the player can end. */
export class _ConnectionOverlay {
  readonly maintenanceMessage = 'The server is currently under maintenance. Please try again later.';

  #overlay: HTMLElement | null = null;
  #label: HTMLElement | null = null;

  /** A spinner says that the freeze will lift by itself. */
  show(message: string, spin = true): void {
    this.#overlay ??= document.getElementById('connOverlay');
    this.#overlay?.classList.toggle('tb-no-spin', !spin);
    if (this.#overlay) this.#overlay.hidden = false;
    this.setMessage(message);
  }

  showMaintenance(retrying: boolean): void {
    this.show(this.maintenanceMessage + (retrying ? ' Retrying automatically...' : ''));
  }

  setMessage(text?: string | null): void {
    this.#label ??= document.getElementById('connLabel');
    if (this.#label) this.#label.textContent = text ?? '';
  }

  hide(): void {
    if (this.#overlay) this.#overlay.hidden = true;
  }
}

declare global {
  var ConnectionOverlay: _ConnectionOverlay;
}
globalThis.ConnectionOverlay = new _ConnectionOverlay();
