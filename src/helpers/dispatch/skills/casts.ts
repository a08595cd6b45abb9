/**
 * Casts, their blows and the statuses that they leave. Of a caster that goes on attacking the server announces the same
 * cast again with each swing: such a repeat is drawn as a swing of the weapon.
 */
import { FLAG_ING } from '#src/gamedata/combat/statusFlags';
import { ActorObject } from '#src/objects/ActorObject';
import { isPlayer } from '#src/objects/ZoneObject';
import { actorAt } from '../actors';
import { _dealHit, followsBlow } from '../combat/blows';
import { _playSkillHitEffect, _skillRowForEffects } from '../combat/hitEffects';
import type { ZoneEvents } from '../types';
import { refTo } from '../zone/movement';

export function onSelfCast({ sourceObjectIdx, skillIdx }: ZoneEvents['self_skill']): void {
  const caster = casterAt(sourceObjectIdx, 'obj_self_skill');
  if (caster && beginCast(caster, skillIdx, sourceObjectIdx)) caster._skillToSelf(skillIdx);
}

export function onTargetCast({ sourceObjectIdx, destObjectIdx, skillIdx, posTo }: ZoneEvents['target_skill']): void {
  const caster = casterAt(sourceObjectIdx, 'obj_target_skill');
  if (!caster) return;
  const target = refTo(destObjectIdx, posTo);
  if (beginCast(caster, skillIdx, destObjectIdx)) caster._skillToObj(target, skillIdx);
  // The cast itself may still be waiting for its frame.
  else if (caster.isIdle() && !_isCastInProgress(caster)) caster._attackObj(target);
  caster._lastAtkTargetIdx = destObjectIdx;
}

export function onSkillBlow({ sourceObjectIdx, destObjectIdx, amount, flags }: ZoneEvents['skill_damage']): void {
  const defender = actorAt(destObjectIdx);
  if (defender) _dealHit(actorAt(sourceObjectIdx), defender, amount, flags);
}

/** A blessing or a curse has taken hold. */
export function onSkillEffect(effect: ZoneEvents['skill_effect']): void {
  const target = actorAt(effect.destObjectIdx);
  if (!target) return;
  const skill = _skillRowForEffects(effect.skillIdx);
  const caster = actorAt(effect.sourceObjectIdx);
  if (skill && !followsBlow(caster, target, effect.skillIdx)) _playSkillHitEffect(caster, target, skill);
  target.ingStatus?.applySkill(effect.skillIdx, effect.successBits, effect.primaryStat, effect.secondaryStat);
  if (target.ingStatus?.hasFlag(FLAG_ING.FAINTING)) target._holdStunned();
}

function casterAt(objectIdx: number, event: string): ActorObject | null {
  const object = GZM.findByServerObjectIdx(objectIdx);
  if (object instanceof ActorObject) return object;
  if (object && object.type !== 'proxy') console.log(`${event} by unsupported object type`);
  return null;
}

/** Answers false for a repeat. Either way the blows that follow know whose looks they have. */
function beginCast(caster: ActorObject, skillIdx: number, targetIdx: number): boolean {
  const isRepeat = _isSkillAutoRepeat(caster, skillIdx, targetIdx);
  caster._castingSkillIdx = isRepeat ? -1 : skillIdx;
  if (!isRepeat) caster.pawn?.beginSkillHitSequence();
  return !isRepeat;
}

/** A player's cast is announced once, so the same again is a new one as soon as the first has ended. */
function _isSkillAutoRepeat(actor: ActorObject, skillIdx: number, targetIdx: number): boolean {
  const isSame = actor._autoSkillIdx === skillIdx && actor._autoSkillTarget === targetIdx;
  actor._autoSkillIdx = skillIdx;
  actor._autoSkillTarget = targetIdx;
  return isSame && (!isPlayer(actor) || _isCastInProgress(actor));
}

const _isCastInProgress = ({ activeCmd, nextCmd }: ActorObject): boolean =>
  Boolean(activeCmd?.isSkillCast || nextCmd?.isSkillCast);
