/*
 * Keeps one full-screen layer in step with a character's health. The constructor hangs the layer
 * on the ui root and runs the check once, and each `changed` event of the character runs it again.
 * `close` must be called to end this, since it drops the listener as well as the element.
 */
import './lowhealth.css';
import { Widget } from '#src/gui/widgets/Widget';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { createElement } from '#src/platform/dom';

const LOW_HEALTH_FRACTION = 0.15;

/** Turns the screen's edges red while the player is close to death. It is a layer, and no window. */
export class LowHealthWarning extends Widget {
  readonly #character: MyCharacter;

  constructor(character: MyCharacter) {
    super(createElement('div', 'hud-lowhp'));
    this.#character = character;
    this.#update();
    character.on('changed', this.#update);
    ui._element.append(this._element);
  }

  close(): void {
    this.#character.removeEventListener('changed', this.#update);
    this._element.remove();
  }

  /**
   * An arrow field, so that `on` and `removeEventListener` get the same function with `this`
   * bound. The limit is exclusive: 14 of 100 bleeds, 15 of 100 does not.
   */
  readonly #update = (): void => {
    const { isDead, hp = 0, stats } = this.#character;
    const maxHp = stats.getMaxHp();
    this._element.classList.toggle('bleeding', !isDead && hp > 0 && maxHp > 0 && hp / maxHp < LOW_HEALTH_FRACTION);
  };
}

declare global {
  interface UI {
    LowHealthWarning: typeof LowHealthWarning;
    lowHealthWarning: (character: MyCharacter) => LowHealthWarning;
  }
}
ui.LowHealthWarning = LowHealthWarning;
ui.lowHealthWarning = (character) => new LowHealthWarning(character);
