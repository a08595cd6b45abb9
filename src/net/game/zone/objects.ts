import { from } from '../../PacketEvents';
import type { Read } from '../../PacketType';
import * as packets from '../../packets/game/zone/objects';
import { playerSpawn, VISIBILITY } from '../../packets/game/zone/playerSpawn';
import type { GameFamily } from '../GameClientCore';

/** What is around the player, and how the player moves among it. */
export const objects = {
  events: {
    spawn_npc: packets.npcSpawn,
    spawn_mob: from(packets.mobSpawn, handleAddMob),
    spawn_char: from(playerSpawn, handleAddAvatar),
    obj_remove: packets.objectGone,
    obj_moveto: [from(packets.playerMove, (move): ObjectMove => move), from(packets.mobMove, handleMoveCmd)],
    obj_stop: packets.objectStop,
    dropitem: packets.drop,
    pickup_item: packets.pickUpReply,
    event_status: packets.npcVariable,
  },

  requests: {
    /** In metres. With a target it is a walk to that object. */
    moveTo(x: number, y: number, z: number, targetObjectIdx = 0): void {
      if (!this._actionsHeld) this.request(packets.moveTo, { targetObjectIdx, x, y, z });
    },

    /** The only way in which the server hears where the player came to rest. */
    stopChar(x: number, y: number): void {
      if (!this._actionsHeld) this.request(packets.haltReport, { x, y });
    },

    pickupItem(objectIdx: number): void {
      if (!this._actionsHeld) this.request(packets.pickUp, { objectIdx });
    },
  },
} satisfies GameFamily;

type ObjectMove = Read<typeof packets.playerMove> & { moveSpeed?: number; moveMove?: number };

function handleMoveCmd(move: ObjectMove): ObjectMove {
  move.moveSpeed = move.serverDist;
  return move;
}

/** Some summons are sent with a destination that means nothing. */
const FARTHEST = 1_000_000;

function handleAddMob({ bossKind, isCrystal, rage, ...mob }: Read<typeof packets.mobSpawn>) {
  const { position, posTo } = mob;
  return {
    ...mob,
    posTo: posTo.x > FARTHEST || posTo.y > FARTHEST ? position.clone() : posTo,
    isBoss: bossKind === 1,
    bossRage: Boolean(rage),
  };
}

/** The unhasted rate: that of others isn't sent. */
const ATTACK_SPEED = 100;

function handleAddAvatar({ alive, visibility, ...player }: Read<typeof playerSpawn>) {
  return {
    ...player,
    buffs: player.statusFlags.lo,
    runSpeedBase: player.runSpeed,
    gmHidden: visibility === VISIBILITY.HIDDEN,
    hairColor: 0,
    attackSpeed: ATTACK_SPEED,
    attackSpeedBase: ATTACK_SPEED,
  };
}
