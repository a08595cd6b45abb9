import * as packets from '../../packets/game/combat/combat';
import type { GameFamily } from '../GameClientCore';

/** Blows and skills. The server reckons all of it; a refused cast gets no answer. */
export const combat = {
  events: {
    obj_attack: packets.attackStart,
    self_skill: packets.selfCast,
    target_skill: packets.targetCast,
    damage: packets.blow,
    skill_damage: packets.skillBlow,
    skill_effect: packets.skillEffect,
    status_refresh: packets.statusRefresh,
    pvm_policy: packets.pvmPolicy,
  },

  requests: {
    attackObj(objectIdx: number): void {
      this.request(packets.attack, { objectIdx });
    },

    /** Also for skills that work around the caster, and for summons. */
    useSkillOnSelf(slot: number): void {
      this.request(packets.castOnSelf, { slot });
    },

    useSkillOnTarget(slot: number, objectIdx: number): void {
      this.request(packets.castOnTarget, { slot, objectIdx });
    },
  },
} satisfies GameFamily;
