import { from, made } from '../../PacketEvents';
import * as packets from '../../packets/game/character/character';
import type { GameClientCore, GameFamily } from '../GameClientCore';

interface SkillList {
  /** 1: the whole list; 2: more of it. */
  result: number;
  skills: packets.LearnedSkill[];
}

/** The player's character as the server knows it. */
export const character = {
  events: {
    char_data: from(packets.characterData, (data) => {
      const { gender, zoneNo, posStart } = data;
      const [x, y] = [posStart.x.toFixed(1), posStart.y.toFixed(1)];
      if (netConsole.enabled) console.log(`[0x715] gender=${gender} zone=${zoneNo} posX=${x} posY=${y}`);
      return { ...data, reviveZoneNo: zoneNo };
    }),
    _preload: from(packets.characterData, (_, client: GameClientCore) => announceLoading(client)),
    preload_char: made<{ state: number }>(),
    /** The character data brings the skills; a server may send them anew. */
    skill_data: made<SkillList>(),

    char_hpmp_info: packets.hpmpInfo,
    set_hp: packets.hpUpdate,
    set_xp: packets.expUpdate,
    level_up: packets.levelUp,
    ability_update: packets.abilityUpdate,
    event_state: packets.dailyEvents,
  },
} satisfies GameFamily;

/**
 * Bag and quests arrive in the same read as the character: each timer lets all that was read be heard first, and lets
 * the listener of the one state wait for the next.
 */
function announceLoading(client: GameClientCore): void {
  setTimeout(() => {
    client._emitPE('preload_char', { state: 1 });
    setTimeout(() => client._emitPE('preload_char', { state: 2 }), 0);
  }, 0);
}
