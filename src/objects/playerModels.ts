/**
 * What the player has. Each model says in its own file under which field of `MC` it is found, and how it is made:
 *
 *     declare global {
 *       interface PlayerModels {
 *         hotIcons: HotIcons;
 *       }
 *     }
 *     addPlayerModel('hotIcons', () => new HotIcons());
 */
import type { MyCharacter } from './MyCharacter';

declare global {
  interface PlayerModels {}
}

const makers = new Map<keyof PlayerModels, (player: MyCharacter) => unknown>();

/** `make` may have the player listen to its model. Other models may not be there yet. */
export function addPlayerModel<Field extends keyof PlayerModels>(
  field: Field,
  make: (player: MyCharacter) => PlayerModels[Field],
): void {
  makers.set(field, make);
}

/** Gives a character that was just chosen all its models, new and empty: nothing is left of the one before. */
export function makePlayerModels(player: MyCharacter): void {
  for (const [field, make] of makers) Object.assign(player, { [field]: make(player) });
}
