/*
 * Draws the remaining cooldown over an icon as a shrinking sector and a number of seconds. The
 * model's `cooldown` event wakes it; from then on `#tick` reads the state once per animation frame
 * and paints it, until the read gives null and the overlay goes. The owner calls `stop` when it
 * drops the icon, or the model would keep the listener.
 */
import { createElement } from '#src/platform/dom';
import type { EventEmitter } from '#src/util/EventEmitter';

interface Cooldown {
  /** Seconds. */
  remaining: number;
  duration: number;
}

type CooldownEvents = { cooldown: [slot?: number] };

/** The dark sector that shrinks over an icon while it can't be used. It sleeps until a cooldown starts. */
export class CooldownSweep {
  readonly #icon: HTMLElement;
  readonly #model: EventEmitter<CooldownEvents>;
  readonly #read: () => Cooldown | null;
  readonly #wake: (slot?: number) => void;
  /**
   * Zero means asleep; anything else is the pending frame, which keeps a second loop from
   * starting.
   */
  #frame = 0;
  #overlay: HTMLElement | null = null;
  #sector = createElement('div', 'cooldown-sweep');
  #figure = createElement('div', 'cooldown-time');

  static ofSkill(icon: HTMLElement, slot: number): CooldownSweep | null {
    const skills = MC?.skills;
    return skills ? new CooldownSweep(icon, skills, () => skills.getCooldown(slot), slot) : null;
  }

  /** Every consumable waits for the one interval they share. */
  static ofConsumables(icon: HTMLElement): CooldownSweep | null {
    const inventory = MC?.inventory;
    return inventory ? new CooldownSweep(icon, inventory, () => inventory.getUseCooldown()) : null;
  }

  constructor(icon: HTMLElement, model: EventEmitter<CooldownEvents>, read: () => Cooldown | null, slot?: number) {
    this.#icon = icon;
    this.#model = model;
    this.#read = read;
    // A skill's sweep wakes for its own slot number. Consumables pass no slot, so they answer to
    // an event without one.
    this.#wake = (started) => {
      if (!icon.isConnected) {
        // Its slot left the page without a word. Later, since the event is still being told to others.
        queueMicrotask(() => this.stop());
      } else if (started === slot && !this.#frame) {
        this.#tick();
      }
    };
    model.on('cooldown', this.#wake);
    // Picks up a cooldown that was already running when the icon was built.
    this.#tick();
  }

  stop(): void {
    cancelAnimationFrame(this.#frame);
    this.#frame = 0;
    this.#model.removeEventListener('cooldown', this.#wake);
    this.#overlay?.remove();
    this.#overlay = null;
  }

  /**
   * An arrow function, so `this` survives when it is handed to `requestAnimationFrame`.
   */
  #tick = (): void => {
    const cooldown = this.#read();
    this.#frame = cooldown ? requestAnimationFrame(this.#tick) : 0;
    if (cooldown) {
      this.#paint(cooldown);
    } else {
      this.#overlay?.remove();
      this.#overlay = null;
    }
  };

  #paint({ remaining, duration }: Cooldown): void {
    if (!this.#overlay) {
      this.#overlay = createElement('div', 'cooldown');
      this.#overlay.append(this.#sector, this.#figure);
      this.#icon.append(this.#overlay);
    }
    // With 4.2 of 10 seconds left, the dark sector spans 360 * 4.2 / 10 = 151.2 degrees and the
    // figure, rounded up, shows 5.
    const angle = (360 * remaining) / duration;
    this.#sector.style.background = `conic-gradient(rgb(0 0 0 / 0.7) ${angle}deg, transparent ${angle}deg)`;
    const seconds = String(Math.ceil(remaining));
    if (this.#figure.textContent !== seconds) this.#figure.textContent = seconds;
  }
}
