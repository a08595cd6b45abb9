/*
 * Builds icons as elements that show one cell of a large shared sheet as their background, with
 * badges as child elements. Items and skills are looked up in the game tables first, then
 * `_makeIcon` finds sheet and cell, and `cutOut` sets the style. `cutOut` also registers the sheet
 * with `wantSheet`, which mends icons already on the page when a sheet comes late. Importing the
 * module puts the one shared manager on `globalThis`.
 */
import './icons.css';
import { config } from '../../config';
import { ITMSTACKABLE, MAX_STACK_SIZE } from '../../constants/items';
import { itemCells } from '../../gamedata/bag/items/itemCells';
import { skillRow } from '../../gamedata/skills/skillRows';
import { ITEM_DATA, SKILL_TABLE } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { loadPicture } from '../../loaders/textures/pagePictures';
import type { Item, ItemKind } from '../../net/packets/values/packedItem';
import { createElement } from '../../platform/dom';
import { cellOf, ICON_ADDRESS, ICON_SIZE, SHEET_SIDE, STATUS_PITCH, STATUS_SHEET, sheetFile } from './sheets';

/**
 * The kind alone is enough for a picture; the optional fields only decide the badges.
 */
type PicturedItem = ItemKind & Partial<Pick<Item, 'quantity' | 'gem' | 'socketed'>>;

interface PicturedSkill {
  skillIdx: number;
}

/** The sheets behind each style class. */
const SHEET_SETS = { 'item-iconsheet-': 'ICON', 'skill-iconsheet-': 'SKILL' } as const;

/**
 * Addresses already asked for. They are never removed, so each sheet is loaded and watched once,
 * however many icons use it.
 */
const wantedSheets = new Set<string>();

/** Makes the small pictures of things: a fresh element each time, or null for a thing that the tables lack. */
export class _IconManager {
  /**
   * Counted in cells, not pixels: `getStatusIcon` divides by it.
   */
  readonly sheetWidth = SHEET_SIDE;
  readonly sheetHeight = SHEET_SIDE;

  getItemIcon(item: PicturedItem): HTMLElement | null {
    const cells = itemCells(item.itemType, item.itemNo);
    if (!cells) return null;
    const icon = this._makeIcon('item-iconsheet-', cells[ITEM_DATA.ICON]);
    // A quantity on a kind that doesn't stack is ignored, so a weapon with quantity 5 gets no
    // count.
    if (ITMSTACKABLE[item.itemType]) icon.append(badge('quantity', shownCount(item)));
    // A gem implies its socket, so there is one badge or the other, never both.
    if (item.gem) icon.append(badge('socket gemmed'));
    else if (item.socketed) icon.append(badge('socket'));
    return icon;
  }

  getSkillIcon({ skillIdx }: PicturedSkill): HTMLElement | null {
    const row = skillRow(skillIdx);
    if (!row) return null;
    const cells = cellNumbers(row);
    const icon = this._makeIcon('skill-iconsheet-', cells[SKILL_TABLE.ICON]);
    // Level 0 stands for a skill without levels and gets no badge.
    if (cells[SKILL_TABLE.LEVEL] > 0) icon.append(badge('level', cells[SKILL_TABLE.LEVEL]));
    return icon;
  }

  /**
   * Shares the skill table and sheets, but leaves the level out even where the row has one. A
   * missing emote gives null.
   */
  getEmoteIcon(emote: PicturedSkill | null | undefined): HTMLElement | null {
    const row = skillRow(emote?.skillIdx);
    return row && this._makeIcon('skill-iconsheet-', cellNumbers(row)[SKILL_TABLE.ICON]);
  }

  getStatusIcon(iconIdx: number): HTMLElement {
    // Counts from 0 along the rows. With 13 cells to a row, 183 is column 1 of row 14, which at a
    // pitch of 21 pixels is cut at -21px -294px.
    const [column, row] = [iconIdx % this.sheetWidth, Math.floor(iconIdx / this.sheetWidth)];
    return cutOut('status-iconsheet', STATUS_SHEET, STATUS_PITCH * column, STATUS_PITCH * row);
  }

  /** The style may give a medal a look of its own, by its name. */
  getMedalIcon(glyph: string, name?: string): HTMLElement {
    const icon = createElement('div', 'icon medal-icon');
    // Each run of other characters becomes one hyphen: "Egg Points x2" gives
    // `medal-egg-points-x2`.
    if (name) icon.classList.add(`medal-${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}`);
    icon.appendChild(document.createElement('span')).textContent = glyph;
    return icon;
  }

  /** Shortcuts of these three kinds have no picture. */
  getCommandIcon(_command: object): null {
    return null;
  }

  getDialogIcon(_dialog: object): null {
    return null;
  }

  getClanSkillIcon(_skill: object): null {
    return null;
  }

  /** A cell of the large sheets, without badges. */
  _makeIcon(classPrefix: keyof typeof SHEET_SETS, iconNo: number): HTMLElement {
    const { sheet, column, row } = cellOf(iconNo);
    return cutOut(classPrefix + sheet, sheetFile(SHEET_SETS[classPrefix], sheet), ICON_SIZE * column, ICON_SIZE * row);
  }
}

function cutOut(sheetClass: string, file: string, x: number, y: number): HTMLElement {
  const icon = createElement('div', `icon ${sheetClass}`);
  const address = `${config.serverBase ?? ''}${ICON_ADDRESS}${file}`;
  wantSheet(sheetClass, address);
  icon.style.backgroundImage = `url("${address}")`;
  // Negative, because the sheet is shifted left and up until the wanted cell lies in the icon's
  // window.
  icon.style.backgroundPosition = `${-x}px ${-y}px`;
  return icon;
}

/** The browser gives a sheet that didn't come only to icons that are made later; the others are given it here. */
function wantSheet(sheetClass: string, address: string): void {
  if (wantedSheets.has(address)) return;
  wantedSheets.add(address);
  let isLate = false;
  const missed = () => {
    isLate = true;
  };
  const arrived = () => {
    // A sheet that came without a miss is already shown by its icons, so nothing is touched.
    if (!isLate) return;
    for (const { style } of document.querySelectorAll<HTMLElement>(`.${sheetClass}`)) {
      // Emptied first, since setting the same address again would be no change to the style.
      style.backgroundImage = '';
      style.backgroundImage = `url("${address}")`;
    }
  };
  loadPicture(address, { missed, arrived });
}

function badge(className: string, figure?: number): HTMLElement {
  const element = createElement('div', className);
  if (figure !== undefined) element.textContent = String(figure);
  return element;
}

/**
 * A missing quantity becomes NaN, which fails both comparisons below and so ends as a warning and
 * a count of 1.
 */
function shownCount({ itemType, itemNo, quantity = Number.NaN }: PicturedItem): number {
  // Zero is a valid count and is shown as it is.
  if (quantity >= 0 && quantity <= MAX_STACK_SIZE) return quantity;
  console.warn(`Impossible stack count ${quantity} for item ${itemType}::${itemNo} -- clamped for display`);
  // Too many shows the maximum; a negative count or NaN shows 1.
  return quantity > MAX_STACK_SIZE ? MAX_STACK_SIZE : 1;
}

declare global {
  var iconManager: _IconManager;
}
globalThis.iconManager = new _IconManager();
