/*
 * Builds the cells for tricks and dances once, then only switches their classes as the pet's tier
 * changes. Both layouts use the same cell maker, which records each cell so that `show` can lock
 * or unlock it later. A click on an unlocked cell goes to the server if a pet is out and the last
 * request isn't too recent; messages to the player go through the callback given by the window.
 */
import { config } from '#src/config';
import { type PetEmote, PetEmotes } from '#src/gamedata/pets/PetEmotes';
import { attachTooltip } from '#src/gui/pointer/attachTooltip';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { ICON_ADDRESS, PET_EMOTE_SHEET } from '#src/helpers/icons/sheets';
import { createElement, createText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { isWithin } from '#src/util/isWithin';

const { TAB, ICON_SIZE, ICONS_A_ROW } = PetEmotes;
const SVG = 'http://www.w3.org/2000/svg';

/** Milliseconds between two requests. */
const EMOTE_MIN_INTERVAL = 700;
/** The tree of dances: its cells in pixels, and how many there are. */
const TREE_COL = 70;
const TREE_ROW = 44;
/**
 * Four columns of 70 and six rows of 44 make 280 by 264 pixels.
 */
const TREE_SIZE = { width: 4 * TREE_COL, height: 6 * TREE_ROW };
const HALF_ICON = ICON_SIZE / 2;

/**
 * Columns count from 1 and rows from 0, hence the opposite signs: x 1, y 0 has its centre at 35,
 * 22.
 */
const centreOf = ({ x, y }: PetEmote) => ({ x: (x - 0.5) * TREE_COL, y: (y + 0.5) * TREE_ROW });

/** The grid of tricks and the tree of dances. It plays nothing itself: the server tells all who see the pet. */
export class EmotePanels {
  readonly #cells = new Map<PetEmote, HTMLElement>();
  /** With the dance that each leads to. */
  readonly #branches = new Map<SVGElement, PetEmote>();
  readonly #say: (message: string) => void;
  #lastEmoteAt = 0;

  constructor(window: Dialog, say: (message: string) => void) {
    this.#say = say;
    const { style } = window._element;
    // Set on the window, so the cells of both panels inherit the sheet and its width through CSS.
    style.setProperty('--emote-sheet', `url("${config.serverBase ?? ''}${ICON_ADDRESS}${PET_EMOTE_SHEET}")`);
    style.setProperty('--emote-sheet-width', `${ICONS_A_ROW * ICON_SIZE}px`);
    this.#layOutTricks(window.find('.tricks'));
    this.#layOutDances(window.find('.dances'));
  }

  show(): void {
    for (const [emote, cell] of this.#cells) cell.classList.toggle('locked', !isUnlocked(emote));
    for (const [branch, dance] of this.#branches) branch.classList.toggle('lit', isUnlocked(dance));
  }

  lockedOn(tab: number): number {
    return PetEmotes.forTab(tab).filter((emote) => !isUnlocked(emote)).length;
  }

  /** Their table's two columns lie on their side. */
  #layOutTricks(grid: HTMLElement): void {
    for (const trick of PetEmotes.forTab(TAB.TRICKS)) {
      // The area is row, then column: a trick at x 2, y 0 goes to row 1, column 1, and one at x 3,
      // y 4 to row 2, column 5.
      grid.appendChild(this.#cellOf(trick)).style.gridArea = `${trick.x - 1} / ${trick.y + 1}`;
    }
  }

  #layOutDances(tree: HTMLElement): void {
    tree.style.width = `${TREE_SIZE.width}px`;
    tree.style.height = `${TREE_SIZE.height}px`;
    const dances = new Map(PetEmotes.forTab(TAB.DANCES).map((dance) => [dance.id, dance]));
    const drawing = tree.appendChild(document.createElementNS(SVG, 'svg'));
    // Both ends of each edge must be ids from the dances tab, since the lookups below don't allow
    // for a missing one.
    for (const [parent, child] of PetEmotes.DANCE_TREE_EDGES) {
      const [from, to] = [centreOf(dances.get(parent)!), centreOf(dances.get(child)!)];
      const branch = drawing.appendChild(document.createElementNS(SVG, 'path'));
      // Runs from under the parent's icon down to halfway, across, then down to the top of the
      // child's icon. From a centre of 35, 22 to one of 105, 66 it turns at height 44.
      branch.setAttribute('d', `M${from.x} ${from.y + HALF_ICON}V${(from.y + to.y) / 2}H${to.x}V${to.y - HALF_ICON}`);
      this.#branches.set(branch, dances.get(child)!);
    }
    for (const dance of dances.values()) {
      const { x, y } = centreOf(dance);
      Object.assign(tree.appendChild(this.#cellOf(dance)).style, {
        left: `${x - HALF_ICON}px`,
        top: `${y - HALF_ICON}px`,
      });
    }
  }

  #cellOf(emote: PetEmote): HTMLElement {
    const cell = createElement('div', 'pet-emote');
    cell.appendChild(createElement('div', 'picture')).style.backgroundPosition = PetEmotes.iconPosition(emote);
    cell.append(createText('div', 'caption', PetEmotes.stepLabel(emote)));
    cell.ariaLabel = emote.name;
    attachTooltip(cell, () =>
      block('', isUnlocked(emote) ? emote.name : `${emote.name} -- unlocks at ${emote.fam} hearts`),
    );
    cell.addEventListener('click', () => {
      // Checked at each click, so a cell built while locked works as soon as the tier is reached.
      if (!isUnlocked(emote)) return;
      this.#ask(emote);
      ui.replayAnimation(cell, 'bounce');
    });
    this.#cells.set(emote, cell);
    return cell;
  }

  /**
   * A click that comes too soon is dropped, not queued, and doesn't lengthen the interval.
   */
  #ask({ id }: PetEmote): void {
    if (!Pet.getObject()) this.#say('Summon your pet first.');
    else if (netGame && !isWithin(EMOTE_MIN_INTERVAL, this.#lastEmoteAt)) {
      this.#lastEmoteAt = Date.now();
      netGame.petEmote(id);
    }
  }
}

const isUnlocked = (emote: PetEmote): boolean => PetEmotes.isUnlocked(emote, Pet.getTier());
