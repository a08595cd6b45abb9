/** What more than one readout shows. */
import { ABILTYPE } from '#src/gamedata/character/ABILTYPE';
import type { ProgressBar } from '#src/gui/widgets/ProgressBar';
import type { MyCharacter } from '#src/objects/MyCharacter';

export function fill(bar: ProgressBar, value: number, max: number): void {
  // A maximum of zero or less reaches the bar as 1.
  bar.fill(value, max > 0 ? max : 1);
}

/** From 0.0% to 100.0%. */
export function percentText(have: number, need: number): string {
  // Without a positive need the share is 0, so 5 of 0 reads 0.0% instead of dividing by zero; 12
  // of 10 is capped at 100.0%.
  const percent = need > 0 ? (100 * have) / need : 0;
  return `${Math.min(Math.max(percent, 0), 100).toFixed(1)}%`;
}

export function purseOf(character: MyCharacter): number {
  return character.getAbilityValue(ABILTYPE.MONEY);
}
