/** While somebody takes part in an event, its rules come before those of every day. */

import { hpUpdate } from '#src/net/packets/game/character/character';
import type { Fighter, Figures, Player } from '../../types';
import { isPlayer } from '../presence';

export interface EventRules {
  /** Without it players harm creatures, and never each other. */
  mayHarm?(attacker: Fighter, target: Fighter): boolean;
  /** Whom the target's own rules keep off. */
  wardsOff?(attacker: Fighter, target: Fighter): boolean;
  /** Skills that hit all around pass the target by. */
  wardsOffAreas?: boolean;
  /** No skill at all hits the target. */
  wardsOffSkills?: boolean;
  /** No mount, no cart and no back seat. */
  keepsOnFoot?: boolean;
  /** What a player fights with, in place of their own. */
  figures?: Partial<Figures>;
  /** Shown to nobody. */
  isUnseen?: boolean;
  /** Nothing from the bag is drunk or eaten. */
  forbidsItems?: boolean;
  /** Summons nothing; heals, strengthens and revives nobody else. */
  keepsToSelf?: boolean;
  /** Only from others in the event does anybody take healing, blessing or revival. */
  refusesHelp?: boolean;
  /** Kept in place. */
  isHeld?(player: Player): boolean;
  /** The player asks to go somewhere; whether it is held is asked afterwards. */
  onMoveOrder?(player: Player): void;
  /** A blow has hit, perhaps the last. */
  onHit?(victim: Fighter, attacker: Fighter, amount: number): void;
  onFall?(victim: Fighter, victor: Fighter): void;
}

const rules = new WeakMap<Fighter, EventRules>();

export const rulesOf = (fighter: Fighter): EventRules | undefined => rules.get(fighter);
/** One event at a time. */
export const isInEvent = (fighter: Fighter): boolean => rules.has(fighter);
export const putUnder = (fighter: Fighter, own: EventRules): void => void rules.set(fighter, own);
export const release = (fighter: Fighter): void => void rules.delete(fighter);

export const isHeld = (player: Player): boolean => rulesOf(player)?.isHeld?.(player) ?? false;

export const isKeptOnFoot = (player: Player): boolean => rulesOf(player)?.keepsOnFoot ?? false;

export function mayHarm(attacker: Fighter, target: Fighter): boolean {
  if (attacker === target || rulesOf(target)?.wardsOff?.(attacker, target)) return false;
  return rulesOf(attacker)?.mayHarm?.(attacker, target) ?? !(isPlayer(attacker) && isPlayer(target));
}

/** Whether one may heal, bless or revive the other. */
export function mayHelp(helper: Fighter, target: Fighter): boolean {
  if (helper === target) return true;
  const [own, theirs] = [rulesOf(helper), rulesOf(target)];
  return !own?.keepsToSelf && (own === theirs || !theirs?.refusesHelp);
}

/** In full health, on the spot, whether fallen or not. */
export function standUp(player: Player): void {
  player.hp = player.reckoned.maxHp;
  if (player.objectIdx) player.tellAll(hpUpdate, { objectIdx: player.objectIdx, hp: player.hp });
}
