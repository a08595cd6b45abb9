/** What the refine panel says of an order. */

import { isSameKind } from '#src/gamedata/bag/items/isSameItem';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { ItemModData } from '#src/gamedata/craft/ItemModData';
import { MATERIALS, type RefineOrder } from '#src/gamedata/craft/RefineOrder';
import type { MaterialKey } from '#src/gamedata/craft/types';
import { counted } from '#src/util/text/counted';
import type { Note } from '../ItemCell';
import { nameOf } from '../nameOf';

const OTHER_TALISMANS_NAMED = 4;
const GOOD_CHANCE = 90;
const FAIR_CHANCE = 60;

/**
 * Rounds to one decimal and shows none for a whole number: 62.06 gives 62.1%, and 62.04 gives 62%.
 */
const percent = (value: number): string => `${Math.round(value * 10) / 10}%`;
const grades = (count: number): string => counted(count, 'grade');

/** What one unit of a material adds; nothing for the slots where that isn't told. */
export function unitNote(key: MaterialKey, itemNo: number): Note | null {
  // Bonuses are in tenths of a percent, so 25 reads as +2.5% each. A slot without bonusOf gives
  // undefined and no note, unlike a bonus of 0, which is said to add nothing.
  const tenths = MATERIALS[key].bonusOf?.(itemNo);
  if (tenths === undefined) return null;
  return tenths > 0 ? { text: `+${percent(tenths / 10)} each`, tone: 'good' } : { text: 'adds nothing', tone: 'bad' };
}

export function slotNote({ picks, talisman }: RefineOrder, key: MaterialKey): Note {
  const pick = picks[key];
  // Only the first slot names the talisman, which must not be null there. If the tables have no
  // name for it, the slot is described like the others.
  const name = key === 'mat1' && itemName(talisman!);
  if (name) return pick ? { text: name, tone: 'good' } : { text: `${name} (need ${talisman!.amount})`, tone: 'warn' };
  const unit = pick && unitNote(key, pick.item.itemNo);
  // An empty slot, or one whose unit bonus isn't told, shows its tag instead.
  return unit ? { ...unit, text: `×${pick.count}  ${unit.text}` } : { text: MATERIALS[key].tag, tone: 'dim' };
}

/** The rune's number is 0 for none. */
export function failureNote(grade: number, rune: number): string {
  // The loss takes no account of a rune, while the grade after failure does. If grade 8 would lose
  // 2 and the rune leaves it at +7, the drop is 1 and the Protection absorbs 1 of the 2.
  const loss = ItemModData.gradeLossOnFailure(grade);
  const after = ItemModData.gradeAfterFailure(grade, rune);
  if (loss === 0) {
    return `On failure it stays at +${grade} (safe up to +${ItemModData.REFINE_SAFE_MAX_GRADE}); only the materials and fee are lost.`;
  }
  // There is a loss here, so an unchanged grade means that the rune cancels all of it.
  if (after === grade) {
    return `On failure it would drop ${grades(loss)}, but your Protection cancels that — it stays at +${grade}.`;
  }
  const drop = `On failure it drops to +${after} (−${grades(grade - after)}).`;
  if (rune) return `${drop}  Your Protection is absorbing ${loss - (grade - after)} of the ${loss}.`;
  // Reached only without a rune. What is left of the loss decides whether the Nepturune is set
  // apart from the other runes.
  const left = ItemModData.lossDespite(0, grade);
  if (left === 0) return `${drop}  A Protection rune prevents it.`;
  return `${drop}  A Nepturune prevents it; other Protection runes cut that to ${grades(left)}.`;
}

/**
 * An empty protection slot passes 0, which failureNote takes as no rune.
 */
const riskOf = ({ grade, picks }: RefineOrder): string => failureNote(grade, picks.mat4?.item.itemNo ?? 0);

/**
 * Tells apart three cases, in this order: nothing carried, too few of the right kind, and only
 * other kinds. It is called only when the first slot has no pick, so a stack of the right kind
 * found here is taken to be too small.
 */
function missingTalismanNote(order: RefineOrder, name: string): string {
  const talisman = order.talisman!;
  const carried = order.candidates('mat1');
  if (carried.length === 0) return `You are not carrying any ${name}.`;
  const tooFew = carried.find((stack) => isSameKind(stack, talisman));
  if (tooFew) return `You have ${tooFew.quantity} ${name} but this refine needs ${talisman.amount}.`;
  const others = carried.slice(0, OTHER_TALISMANS_NAMED).map((stack) => `${nameOf(stack)} ×${stack.quantity}`);
  return `You are carrying ${others.join(', ')} — none of those is the ${name} this item needs (Talismans refine weapons, Bindrunes refine armour).`;
}

export function infoLine(order: RefineOrder): string {
  // This comes first because the rest speaks of a next grade and needs a talisman.
  if (order.isAtTop) return `Already at the maximum grade (+${ItemModData.REFINE_MAX_GRADE}).`;
  const { grade, chance, talisman, picks } = order;
  // Without a name, both the requirement and the note on what is missing are left out.
  const name = itemName(talisman!);
  const needs = name ? ` Requires a ${name} + a Catalyst.` : '';
  const missing = name && !picks.mat1 ? `  ${missingTalismanNote(order, name)}` : '';
  return `Grade +${grade} → +${grade + 1}.  Success ${percent(chance)}.${needs}  ${riskOf(order)}${missing}`;
}

export function refineQuestion(order: RefineOrder): string {
  const { grade, chance, fee } = order;
  // With no fee the whole sentence is dropped.
  const price = fee > 0 ? `Fee ${fee.toLocaleString()} ruridu (charged either way).  ` : '';
  return `Refine +${grade} → +${grade + 1}?  ${percent(chance)} success.  ${price}${riskOf(order)}`;
}

/**
 * The markup goes in as it stands, without escaping. The callers here pass only fixed words and
 * formatted numbers.
 */
const toned = (tone: Note['tone'], markup: string): string => `<span data-tone="${tone}">${markup}</span>`;

export function feeMarkup({ isAtTop, fee, grade }: RefineOrder, money: number): string {
  if (isAtTop) return '';
  if (fee <= 0) return toned('dim', `Fee: free at +${grade} — only the materials are spent.`);
  const base = `Fee: <b>${fee.toLocaleString()}</b> ruridu, charged whether it succeeds or fails.`;
  // A fee equal to the money still counts as paid for. With a fee of 1,200 and 1,000 in hand, the
  // line below says 200 short.
  if (fee <= money) return toned('good', base) + toned('dim', ` (you have ${money.toLocaleString()})`);
  return toned('bad', `${base} You have ${money.toLocaleString()} — ${(fee - money).toLocaleString()} short.`);
}

/** Under the field that asks how many. */
export function chanceMarkup(chance: number, count: number, cap: number): string {
  const tone = chance >= GOOD_CHANCE ? 'good' : chance >= FAIR_CHANCE ? 'fair' : 'warn';
  // Going over the cap is mentioned before certainty: 12 with a cap of 10 reads "only 10 count"
  // even at a chance of 100.
  const remark = count > cap ? ` (only ${cap} count)` : chance === 100 ? ' (certain)' : '';
  return `Success chance: ${toned(tone, `<b>${percent(chance)}</b>`)}${toned('dim', remark)}`;
}
