import { isTargetFriendly } from '../../gamedata/skills/skillRows';
import { SKILL } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import type { ActorObject } from '../ActorObject';
import type { GORef } from '../GORef';
import type { ZoneObject } from '../ZoneObject';
import { AttackCmd } from './AttackCmd';
import { CastCmd, type SkillRow } from './CastCmd';
import type { MoCommand } from './MoCommand';
import { SkillToObjCmd } from './SkillToObjCmd';

/** Stealth and cloaking, after which the server stops the fight. */
const HIDING_STATUSES = [33, 34];
const STATUS_COLUMNS = [SKILL.BUFF_STATUS1, SKILL.BUFF_STATUS2, SKILL.BUFF_STATUS3];

/** A cast on the spot. It plays to its end, whatever is ordered meanwhile. */
export class SkillToSelfCmd extends CastCmd {
  override readonly isSkillCast = true;
  /** Whom the caster was fighting, by its newest order. */
  readonly engagedTarget: GORef | null;

  constructor(object: ActorObject, skillData: SkillRow) {
    super(object, skillData);
    this.engagedTarget = _engagedTarget(object.nextCmd ?? object.activeCmd);
  }

  override enter(): void {
    this.castActive = true;
    this.castStartedAt = Date.now();
    super.enter();
  }

  _followUp(): GORef | null {
    const { type, _lastAtkTargetIdx } = this.object;
    const isAttack = !isTargetFriendly(this.skillData);
    const engaged = isAttack || !_endsFight(this.skillData) ? this.engagedTarget?.object : null;
    if (this.object === MC) {
      // A blessing never starts a fight with whatever happens to be selected.
      const foe = isAttack ? MC.target?.object : standing(engaged);
      return foe && !GC.isKeepingStall(false) && GC.canAttackObj(foe) ? foe.ref : null;
    }
    const foeIdx = type === 'char' ? engaged?.serverObjectIdx : _lastAtkTargetIdx;
    const foe = standing(foeIdx ? GZM.findByServerObjectIdx(foeIdx) : null);
    return foe && (type !== 'char' || foe === engaged) ? foe.ref : null;
  }
}

/** A proxy has no pawn. */
const standing = (object: ZoneObject | null | undefined) => (object?.pawn && !object.isDead ? object : null);

const _endsFight = (row: SkillRow): boolean =>
  STATUS_COLUMNS.some((column) => HIDING_STATUSES.includes(cellNumbers(row)[column]));

function _engagedTarget(cmd: MoCommand | null): GORef | null {
  if (cmd instanceof AttackCmd) return cmd.target;
  if (cmd instanceof SkillToObjCmd) return isTargetFriendly(cmd.skillData) ? null : cmd.target;
  return cmd instanceof SkillToSelfCmd ? cmd.engagedTarget : null;
}
