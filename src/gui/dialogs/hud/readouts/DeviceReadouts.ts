/*
 * Writes the clock, the ping, the network state and the battery into elements of the band that
 * owns it. The first three are polled each second on the band's timer, after a first pass in the
 * constructor. The battery is asked for once and then followed by its events, so its readouts
 * appear later, when the browser's promise has resolved.
 */
import type { Dialog } from '#src/gui/widgets/Dialog';
import { setText } from '#src/platform/dom';
import { twoDigits } from '#src/util/text/twoDigits';

const TICK_MS = 1000;
/** The weight of a new sample in the figure. */
const PING_SMOOTH = 0.3;
const PING_MS = { warn: 150, bad: 300, unbelievable: 10_000 };
const LOW_BATTERY_PCT = 15;

interface Battery extends EventTarget {
  level?: number;
  charging: boolean;
}

/** What only some browsers offer. */
type Device = Navigator & { getBattery?(): Promise<Battery>; connection?: { type?: string } };

/** What a phone in fullscreen hides from the player, and the ping. What the browser doesn't tell stays hidden. */
export class DeviceReadouts {
  readonly #band: Dialog;
  /**
   * The smoothed figure, undefined until the first usable sample.
   */
  #ping: number | undefined;

  /** It ends with the band. */
  constructor(band: Dialog) {
    this.#band = band;
    band.every(TICK_MS, () => this.#refresh());
    this.#refresh();
    void this.#watchBattery();
  }

  #refresh(): void {
    const now = new Date();
    this.#band.write('.xs-clock', `${now.getHours()}:${twoDigits(now.getMinutes())}`);
    this.#showPing();
    const { onLine = true, connection } = navigator as Device;
    const { classList } = this.#band.find('.xs-wifi');
    classList.toggle('offline', !onLine);
    // Online over a connection whose type isn't told, neither class is set.
    classList.toggle('wifi', onLine && (connection?.type === 'wifi' || connection?.type === 'ethernet'));
  }

  /** Only a message with its answer makes a sample. */
  #showPing(): void {
    // A missing time becomes NaN, which fails the check below. So does a ping still waiting for
    // its answer, since the last pong is older and the difference negative.
    const { lastPing = Number.NaN, lastPong = Number.NaN } = globalThis.__tbSocketIo ?? {};
    const sample = lastPong - lastPing;
    if (!(sample >= 0 && sample < PING_MS.unbelievable)) return;
    // The first sample counts in full, later ones pull the figure 30% of the way: after 100, a
    // sample of 200 gives 130. It is read again each second until another arrives, so the next
    // tick gives 151.
    const ping = (this.#ping ?? sample) + PING_SMOOTH * (sample - (this.#ping ?? sample));
    this.#ping = ping;
    const label = this.#band.find('.xs-ping');
    label.hidden = false;
    setText(label, `Ping ${Math.round(ping)}ms`);
    label.classList.toggle('warn', ping >= PING_MS.warn && ping < PING_MS.bad);
    label.classList.toggle('bad', ping >= PING_MS.bad);
  }

  async #watchBattery(): Promise<void> {
    const battery = await (navigator as Device).getBattery?.().catch(() => undefined);
    // The band may have been closed during the wait, and then there is nothing left to write to.
    if (!battery || !this.#band._element) return;
    for (const name of ['levelchange', 'chargingchange']) {
      this.#band.listen(battery, name, () => this.#showBattery(battery));
    }
    this.#showBattery(battery);
  }

  #showBattery({ level = 0, charging }: Battery): void {
    const percent = Math.round(100 * level);
    const gauge = this.#band.find('.xs-battery');
    const label = this.#band.find('.xs-batterypct');
    gauge.hidden = label.hidden = false;
    label.textContent = this.#band.find('.xs-battery-fill').style.width = `${percent}%`;
    gauge.classList.toggle('charging', charging);
    // While charging, even 15% or less isn't marked low.
    gauge.classList.toggle('low', percent <= LOW_BATTERY_PCT && !charging);
  }
}
