/** What the crafting window shows of an order. A press is given the change that it makes to the order. */
import { isSameKind } from '#src/gamedata/bag/items/isSameItem';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { CraftData, exactly } from '#src/gamedata/craft/CraftData';
import type { CraftOrder } from '#src/gamedata/craft/CraftOrder';
import type { CraftIngredient } from '#src/gamedata/craft/types';
import type { CellLook } from '../ItemCell';
import { nameOf } from '../nameOf';

/**
 * Wraps a change to the order into a press handler. The window supplies it, so these rows need not
 * know about redrawing or about a running bar.
 */
type Pressing = (change: () => void) => () => void;
export type Row = CellLook & { hover: string };

const GENERIC_NAMES_SHOWN = 2;

export function ingredientRow(order: CraftOrder, ingredient: CraftIngredient, pressing: Pressing): Row {
  const { generic, amount, family } = ingredient;
  const stack = order.stackFor(ingredient);
  const members = order.members(ingredient);
  const names = members.map(({ name }) => name);
  // With five members the name reads "A / B (+3 more)" and the hover lists all five. With two or
  // fewer this is 0 or less, and both the suffix and the hover stay empty.
  const more = names.length - GENERIC_NAMES_SHOWN;
  const anyOf = names.slice(0, GENERIC_NAMES_SHOWN).join(' / ') + (more > 0 ? ` (+${more} more)` : '');
  const isChemical = CraftData.isChemicalSlot(ingredient);

  // A chosen stack gives its own name, and a slot for one certain item gives that item's. A
  // generic slot without a stack names what would do, or the family's number if it has no members.
  let name = stack || !generic ? nameOf(stack ?? ingredient) : anyOf || `Material type ${family}`;
  if (isChemical) name = stack ? `Chemicals: ${name}` : 'Chemicals';
  // Chemicals are switched in their own cells, and a single choice leaves nothing to switch to.
  const canSwitch = !isChemical && order.choices(ingredient).length > 1;
  // Without a stack, a generic slot is pictured by its first member. If there is none, or the
  // ingredient has no item type above 0, the cell gets no item.
  const shown = stack ?? (generic ? members[0] : ingredient.itemType > 0 ? ingredient : null);
  return {
    item: shown && newItem(shown.itemType, shown.itemNo, amount),
    note: {
      text: `${name} (have ${order.held(ingredient)} / need ${amount})${canSwitch ? ' - tap to change' : ''}`,
      tone: stack ? 'good' : 'bad',
    },
    locked: !stack,
    hover: more > 0 ? names.join(', ') : '',
    press: canSwitch ? pressing(() => order.chooseNext(ingredient)) : null,
  };
}

export function chemicalCells(order: CraftOrder, ingredient: CraftIngredient, pressing: Pressing): CellLook[] {
  return order.members(ingredient).map((chemical) => {
    const held = order.held(exactly(chemical));
    // One chemical has to cover the whole amount by itself: with 3 held and 5 needed, the cell is
    // locked and takes no press.
    return {
      item: newItem(chemical.itemType, chemical.itemNo, held),
      locked: held < ingredient.amount,
      picked: isSameKind(chemical, order.stackFor(ingredient)),
      press: held < ingredient.amount ? null : pressing(() => order.choose(ingredient, chemical)),
    };
  });
}

export function protectionRow(order: CraftOrder, protection: CraftIngredient, pressing: Pressing): Row {
  const name = nameOf(protection);
  const held = order.held(protection);
  // CraftDialog reads the same stack at the start to find the slot it sends, so this row and the
  // request agree.
  const isOn = order.protectionStack !== null;
  // Used only while some are held; otherwise the note says that the bag has none, and the row is
  // locked without a press.
  const text = isOn
    ? `Protected by ${name} (have ${held}) - tap to stop`
    : `Not protected - tap to use ${name} (have ${held})`;
  return {
    item: newItem(protection.itemType, protection.itemNo, held),
    note: held
      ? { text, tone: isOn ? 'good' : undefined }
      : { text: `Protection: no ${name} in your bag`, tone: 'dim' },
    locked: held === 0,
    picked: isOn,
    hover: `If the craft fails, one ${name} is used up instead of your materials. A successful craft does not use it.`,
    press: held ? pressing(() => order.switchProtection()) : null,
  };
}
