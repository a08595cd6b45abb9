import { silently } from '../silently';
import type { HudFields } from '../types';

const PAIR = ['questTracker', 'party'] as const;
type PairMember = (typeof PAIR)[number];
const PANELS = ['chatBox', ...PAIR] as const;
type Panel = (typeof PANELS)[number];

/** For a stay that began upright. Not the party: it would fold the tracker again. Nor that where the thumbstick needs its room. */
const openByDefault = (): Panel[] => (ui.controlScheme() === 'joystick' ? ['chatBox'] : ['chatBox', 'questTracker']);

/** Folds the panels that there is no room for, and remembers them for when there is. */
export class PanelFolds {
  readonly #hud: HudFields;
  #wasUpright = ui.isPortraitLayout();
  #openBeforeUpright: Panel[] | undefined;
  /** Which of the pair was folded for the other. */
  #yielded: PairMember | undefined;
  #hasBigMap = false;
  #yieldedToMap: PairMember | undefined;
  /** Its own folds come back to it as events. */
  #busy = false;

  constructor(hud: HudFields) {
    this.#hud = hud;
  }

  isOpen(name: Panel): boolean {
    return this.#hud[name]?.isCollapsed() === false;
  }

  /** An upright screen has room for none; turned back, it shows those that were open. */
  followScreen(): void {
    const upright = ui.isPortraitLayout();
    if (upright === this.#wasUpright) return;
    this.#wasUpright = upright;
    if (upright) this.#openBeforeUpright = PANELS.filter((name) => this.isOpen(name));
    const turn = () => {
      for (const name of this.#openBeforeUpright ?? openByDefault())
        if (this.isOpen(name) === upright) this.#hud[name]?.toggleCollapse();
    };
    // Folding one of the pair would bring the other back.
    silently(upright ? () => this.#withoutPairRule(turn) : turn);
  }

  /** Quest tracker and party take turns in one column: opening one folds the other, folding it brings that back. */
  takeTurns(changed: PairMember): void {
    const otherName = changed === 'party' ? 'questTracker' : 'party';
    const other = this.#hud[otherName];
    if (this.#busy || !this.#hud[changed] || !other?.isVisible()) return;
    const open = this.isOpen(changed);
    if (open !== this.isOpen(otherName) || (!open && this.#yielded !== otherName)) return;
    this.#yielded = open ? otherName : undefined;
    this.#withoutPairRule(() => other.toggleCollapse());
  }

  /** Upright, the big map leaves the pair no room. What the player opens beside it stays open afterwards. */
  followMap(): void {
    // The map may hear of a turn first, and what was open sideways isn't its to give back.
    this.followScreen();
    const { miniMap } = this.#hud;
    const isBig = ui.isPortraitLayout() && miniMap?.isWorldMap() === true && !miniMap.isCollapsed();
    if (isBig === this.#hasBigMap) return;
    this.#hasBigMap = isBig;
    const open = PAIR.find((name) => this.isOpen(name));
    if (isBig) this.#yieldedToMap = open;
    const name = this.#yieldedToMap;
    if (name && Boolean(open) === isBig) this.#withoutPairRule(() => this.#hud[name]?.toggleCollapse());
  }

  #withoutPairRule(fold: () => void): void {
    this.#busy = true;
    try {
      fold();
    } finally {
      this.#busy = false;
    }
  }
}
