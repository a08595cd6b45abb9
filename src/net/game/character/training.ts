import * as packets from '../../packets/game/character/training';
import type { GameFamily } from '../GameClientCore';

/** Spending stat and skill points. */
export const training = {
  events: {
    add_stat_reply: packets.statRaised,
    skill_level_up_reply: packets.skillRaised,
    skill_learn_reply: packets.skillLearned,
    reset_book_result: packets.resetDone,
  },

  requests: {
    /** 0 strength, 1 dexterity, 2 intelligence, 3 concentration, 4 charm, 5 sensibility. */
    addStatPoint(statId: number): void {
      this.request(packets.raiseStat, { statId });
    },

    /** The next row is that of the skill's next level. */
    levelUpSkill(slot: number, nextSkillIdx: number): void {
      this.request(packets.raiseSkill, { slot, skillIdx: nextSkillIdx });
    },
  },
} satisfies GameFamily;
