/**
 * The way of every blow. It has two halves: its number, and the defender's reaction (spark, sound, flinch, death). This
 * file says what they are; the attacker's pawn says when they show (`pawns/hits`).
 */

import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { HIT_FLAG_DEAD } from '#src/net/packets/values/objectCodes';
import type { ActorObject } from '#src/objects/ActorObject';
import { MobObject } from '#src/objects/MobObject';
import { swingPeriodOf } from '#src/objects/swingPeriodOf';
import { hitLog } from '#src/pawns/hits/hitLog';
import { pawnOf } from '../actors';
import { doom, fall, isDoomed } from './death';
import { _playHitEffect, _playSkillHitEffect, _skillRowForEffects } from './hitEffects';

interface Blow {
  /** Null for one that is out of sight. */
  readonly attacker: ActorObject | null;
  readonly defender: ActorObject;
  readonly amount: number;
  readonly flags: number;
  /** -1 for a weapon's. */
  readonly skillIdx: number;
  /** Such a blow may have no amount. */
  readonly kills: boolean;
  readonly isMiss: boolean;
}

/** The last blow of a skill that hurt each defender, until its status follows. */
const skillBlows = new WeakMap<ActorObject, Blow>();

/** Whether a status comes behind a blow of the same skill, which shows that skill's looks already. Answers so once. */
export function followsBlow(caster: ActorObject | null, target: ActorObject, skillIdx: number): boolean {
  const blow = skillBlows.get(target);
  return blow?.attacker === caster && blow.skillIdx === skillIdx && skillBlows.delete(target);
}

export function _dealHit(attacker: ActorObject | null, defender: ActorObject, amount: number, flags: number): void {
  const kills = (flags & HIT_FLAG_DEAD) !== 0;
  // The server tells a killing blow again when the body goes.
  if (kills && defender.isDead) return;
  if (kills) doom(defender);
  // No report of damage names its skill.
  const skillIdx = attacker?._castingSkillIdx ?? -1;
  const blow = { attacker, defender, amount, flags, skillIdx, kills, isMiss: amount <= 0 && !kills };
  if (skillIdx >= 0 && !blow.isMiss) skillBlows.set(defender, blow);
  const pawn = pawnOf(attacker);
  if (globalThis.HITDEBUG) {
    hitLog(pawn, 'PACKET arrived', `dmg=${amount} skillIdx=${skillIdx} swinging=${pawn?.isSwinging() ?? false}`);
  }
  if (MC && attacker === MC && skillIdx >= 0) MC._lastSkillHitAt = Date.now();
  if (!attacker || !pawn) {
    _landHit(blow, false);
    return;
  }

  const hasNumber = amount > 0 && pawnOf(defender) !== null;
  const placement =
    skillIdx < 0 ? pawn.noteMeleePacket(defender.serverObjectIdx, swingPeriodOf(attacker), hasNumber) : null;
  const isHeld = hasNumber && placement !== null && CombatPace.openingHitHoldEnabled;
  // An opening miss travels with its reaction.
  const numberShown = hasNumber || (blow.isMiss && (placement === null || placement === 'now'));
  if (isHeld) pawn.holdOpeningHit(() => showNumber(blow), placement);
  else if (numberShown) {
    pawn.flushHeldNumbers();
    showNumber(blow);
  }
  const waitsForMarker = isHeld && (placement === 'next' || placement === 'later');
  pawn.queueAttackHit(() => _landHit(blow, numberShown), skillIdx >= 0, waitsForMarker, kills);
}

function _landHit(blow: Blow, numberShown: boolean): void {
  if (!pawnOf(blow.defender)) return;
  if (!numberShown) showNumber(blow);
  _applyCombatResult(blow);
}

function _applyCombatResult({ attacker, defender, flags, skillIdx, kills, isMiss }: Blow): void {
  if (kills && defender.isDead) return;
  const skill = _skillRowForEffects(skillIdx);
  if (skill) _playSkillHitEffect(attacker, defender, skill, isMiss);
  else _playHitEffect(attacker, defender, flags, isMiss);

  if (kills && isDoomed(defender)) fall(defender);
  // The dead are idle too, and a flinch would stand them up. While the page is hidden nothing would end it.
  else if (!isMiss && !document.hidden && defender.isIdle() && !defender.isDead) {
    defender.pawn?.playHitMotion(() => defender.isDead || defender.pawn?.playIdleMotion());
  }
}

/** The defender floats the number and loses that much health. */
function showNumber(blow: Blow): void {
  const { defender, amount } = blow;
  const pawn = pawnOf(defender);
  if (blow.isMiss) pawn?.newMiss(DamageRender.MISS_COLOR[sideOf(blow)]);
  else if (pawn && amount > 0) defender.emit('damage', amount, DamageRender.COLOR[sideOf(blow)]);
}

/** As the player sees it. What the player's summons deal is the player's. */
function sideOf({ attacker, defender }: Blow): keyof typeof DamageRender.COLOR {
  if (defender === MC) return 'TAKEN';
  const isOwnSummon = attacker instanceof MobObject && attacker.summonOwnerIdx === MC?.serverObjectIdx;
  return attacker === MC || isOwnSummon ? 'DEALT' : 'NEUTRAL';
}
