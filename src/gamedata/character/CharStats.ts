import { INVEQUIPIDX, ITMPARTTOTYPE, ITMPARTTOVISPART } from '../../constants/items';
import { debugValidateProps } from '../../util/debug/debugValidateProps';
import { CombatPace } from '../combat/CombatPace';
import { attackReach } from './attackReach';
import type { ActorStats, VisibleParts } from './types';

/** What is known of another player's figures: the rhythm of the swings, and the equipment that one sees. */
export class CharStats implements ActorStats {
  readonly object: { visParts?: VisibleParts | null };
  /** As it is now, learned from the player's swings; 100 is normal. */
  attackSpeed?: number;
  /** As it was when the player came into sight. */
  attackSpeedBase?: number;

  constructor(charObj: { visParts?: VisibleParts | null }) {
    this.object = charObj;
  }

  debugValidate(): void {
    debugValidateProps(this, [
      ['attackSpeed', 1, 999_999],
      ['attackSpeedBase', 1, 999_999],
    ]);
  }

  /** The row of what is worn in a slot of `INVEQUIPIDX`. */
  _getEquipData(equipIdx: number): readonly string[] | null {
    const itemNo = this.object.visParts?.[ITMPARTTOVISPART[equipIdx]]?.itemNo;
    if (!itemNo) return null;
    return GDM.getIfLoaded('item_data')?.getData(ITMPARTTOTYPE[equipIdx], itemNo) ?? null;
  }

  getAttackSpeed(): number {
    return this.attackSpeed ?? CombatPace.BASE_ATTACK_SPEED;
  }

  getAttackDistance(): number {
    return attackReach(this._getEquipData(INVEQUIPIDX.WEAPON));
  }
}

declare global {
  var CharStats: typeof import('./CharStats').CharStats;
}
globalThis.CharStats = CharStats;
