/*
 * Builds one pet's cell for the shop: swatch, name, short price and a tooltip with the full terms.
 * It only draws, so the caller adds the click and passes in whether the cell is selected.
 * isOwned() joins two sources, the catalogue and the player's own pets, and is what the shop also
 * uses to refuse a purchase.
 */
import type { PetOffer } from '#src/gamedata/pets/PetShop';
import { abilityText, claimText, storageText, TIER_NAMES } from '#src/gamedata/pets/petAbilities';
import { colourOfNpc } from '#src/gamedata/pets/petKinds';
import { createElement, createText } from '#src/platform/dom';
import { withCommas } from '#src/util/text/withCommas';

/** By the tier of ability. */
const TIER_MARKS: Readonly<Record<number, string>> = { 2: 'tier-advanced', 3: 'tier-high' };

/** The catalogue tells, and so does a later push of the pets. */
export const isOwned = (npcIdx: number): boolean => PetShop.ownsColour(npcIdx) || Pet.owns(npcIdx);

/** The cell of one colour on sale. */
export function choiceOf(pet: PetOffer, isSelected: boolean): HTMLElement {
  const { name, swatch } = colourOfNpc(pet.npcIdx);
  // Tiers without a mark, such as 1, add no class.
  const cell = createElement('div', `choice ${TIER_MARKS[pet.tier] ?? ''}`);
  cell.classList.toggle('selected', isSelected);
  cell.classList.toggle('owned', isOwned(pet.npcIdx));
  // Hands the colour to the stylesheet as a custom property.
  cell.style.setProperty('--swatch', swatch);
  cell.append(
    createElement('span', 'pet-swatch'),
    createText('span', 'colour', name),
    createText('span', 'short-price', isOwned(pet.npcIdx) ? 'Owned' : shortPrice(pet)),
  );
  cell.title = [
    `${name}  ·  ${TIER_NAMES[pet.tier] ?? ''}`,
    abilityText(pet),
    `Storage: ${storageText(pet)}`,
    `Claim: ${claimText(pet)}`,
    `Price: ${PetShop.priceText(pet)}`,
  ].join('\n');
  return cell;
}

/**
 * Shows a single price even where there are two: 1,500 RP or 500 DP reads "500 DP", and the
 * tooltip has the rest. Ruze is shortened only when nothing is lost: 200000 gives "200k", 1500
 * gives "1,500".
 */
function shortPrice({ ruze, rp, diamonds }: PetOffer): string {
  if (diamonds) return `${withCommas(diamonds)} DP`;
  if (rp) return `${withCommas(rp)} RP`;
  return ruze > 0 && ruze % 1000 === 0 ? `${ruze / 1000}k` : withCommas(ruze);
}
