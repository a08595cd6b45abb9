/** What comes into view, and goes out of it. The zone manager owns an object from the moment it is added. */
import * as THREE from 'three';
import { CharStats } from '#src/gamedata/character/CharStats';
import { NpcStats } from '#src/gamedata/character/NpcStats';
import { IngStatus } from '#src/gamedata/combat/IngStatus';
import { MOVE_MODE, NETOBJCMD } from '#src/net/packets/values/objectCodes';
import type { ActorObject } from '#src/objects/ActorObject';
import { CharObject } from '#src/objects/CharObject';
import { ItemObject } from '#src/objects/ItemObject';
import { MobObject } from '#src/objects/MobObject';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { NpcObject } from '#src/objects/NpcObject';
import { CharPawn } from '#src/pawns/avatar/CharPawn';
import { ItemPawn } from '#src/pawns/ItemPawn';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';
import { lieDown } from '../combat/death';
import type { Session } from '../Session';
import type { ZoneEvents } from '../types';
import { goTo, refTo } from './movement';

/** Metres; until the zone manager has found the ground. */
const PLACEHOLDER_HEIGHT = 10;

export function onPlayer(spawn: ZoneEvents['spawn_char'], { gn }: Session): void {
  if (spawn.gmHidden) return;
  const char = new CharObject(NetManager.world);
  char.serverObjectIdx = spawn.objectIdx;
  char.name = spawn.name;
  char.level = spawn.level;
  char.gender = spawn.gender;
  char.job = spawn.job;
  char.hairColor = spawn.hairColor;
  char.moveSpeed = spawn.runSpeed;
  char.hp = spawn.hp;
  char.maxHp = spawn.maxHp;
  char.mp = spawn.mp;
  char.maxMp = spawn.maxMp;
  char.accessLevel = spawn.accessLevel;
  char.visParts = spawn.parts;
  char.clanName = spawn.clanName;
  char.clanId = spawn.clanId ?? 0;
  char.clanGrade = spawn.clanGrade ?? 0;
  // Before the pawn, whose plate shows the stall from its first paint.
  char.vending = spawn.shopName !== undefined;
  char.shopName = spawn.shopName ?? '';
  char.shopType = spawn.shopType ?? 0;
  char.cartParts = spawn.cartParts;
  char.ammoItemNos = spawn.ammoItemNos;
  char.driving = spawn.moveMode === MOVE_MODE.DRIVE;
  const { attackSpeed, attackSpeedBase } = spawn;
  char.stats = Object.assign(new CharStats(char), { attackSpeed, attackSpeedBase });
  char.setPosition(spawn.position.x, spawn.position.y, PLACEHOLDER_HEIGHT);

  const pawn = new CharPawn(char);
  char.pawn = pawn;
  if (char.vending) char.pawn.setVendingModel(char.shopType);
  if (char.driving) char._refreshCart();
  // The spawn has no room for a mount.
  gn.queryMount(spawn.objectIdx);
  char.ingStatus = new IngStatus(pawn.rootObj, spawn.statusFlags, spawn.statusTimers, spawn.statusValues);
  char.refreshWeaponGemEffect();
  char.refreshGradeGlow();
  char.debugValidate();
  enter(char, spawn);
}

export function onMonster(spawn: ZoneEvents['spawn_mob'], { gn, player }: Session): void {
  const mob = new MobObject(NetManager.world);
  const charIdx = Math.abs(spawn.charIdx);
  mob.serverObjectIdx = spawn.objectIdx;
  mob.isSummon = spawn.isSummon;
  mob.summonOwnerIdx = spawn.summonOwnerIdx ?? 0;
  // What a pet wears reached only those who stood by when it was dressed.
  if (Pet.isPetNpc(spawn.charIdx)) gn.petQueryCosmetic(spawn.objectIdx);
  // Before the kind is set, which loads the model and looks up the name.
  mob.teamNo = spawn.teamNo;
  mob.isBoss = spawn.isBoss;
  mob.clanWarOwner = spawn.clanWarOwner;
  if (spawn.clanWarName) mob.serverName = spawn.clanWarName;
  mob.stats = new NpcStats(mob, spawn.charIdx);
  // A sighting tells no speed, and one that is met on its stroll shouldn't race to the end of it.
  const speed = spawn.command === NETOBJCMD.MOVE ? mob.stats.getWalkSpeed() : mob.stats.getRunSpeed();
  if (speed && !mob.isSummon) mob.moveSpeed = speed;
  mob.hp = spawn.hp;
  mob.maxHp = spawn.bossMaxHp || spawn.clanWarMaxHp || mob.stats.getMaxHp(spawn.isSummon);
  mob.bossRageSpeedPct = spawn.bossRage ? spawn.bossRageSpeedPct : 0;
  mob.setPosition(spawn.position.x, spawn.position.y, PLACEHOLDER_HEIGHT);

  const pawn = new NpcPawn(mob);
  mob.pawn = pawn;
  if (spawn.bossRage) mob.pawn.setBossRage(true, false);
  mob.setChar(charIdx);
  mob.ingStatus = new IngStatus(Pet.isPetNpc(charIdx) ? null : pawn.rootObj, spawn.statusFlags, spawn.statusTimers);
  if (spawn.charIdx < 0) mob.setVisible(false);
  enter(mob, spawn);
  if (mob.isSummon && mob.summonOwnerIdx === player.serverObjectIdx) watchSummon(mob, player);
}

export function onVillager(spawn: ZoneEvents['spawn_npc']): void {
  const npc = new NpcObject(NetManager.world);
  npc.serverObjectIdx = spawn.objectIdx;
  npc.eventIdx = spawn.eventIdx;
  npc.stats = new NpcStats(npc, spawn.charIdx);
  npc.hp = spawn.hp;
  npc.maxHp = spawn.maxHp;
  npc.setPosition(spawn.position.x, spawn.position.y, PLACEHOLDER_HEIGHT);
  npc.setDirection(THREE.MathUtils.degToRad(spawn.modelDir));

  const pawn = new NpcPawn(npc);
  npc.pawn = pawn;
  npc.setChar(Math.abs(spawn.charIdx));
  npc.ingStatus = new IngStatus(pawn.rootObj, spawn.statusFlags, spawn.statusTimers);
  if (spawn.charIdx < 0) npc.setVisible(false);
  Object.assign(npc.eventVar, spawn.eventStatuses);
  enter(npc, spawn);
}

export function onDrop({ objectIdx, ownerObjectIdx, position, item }: ZoneEvents['dropitem']): void {
  if (!item) return;
  const drop = new ItemObject(NetManager.world);
  drop.serverObjectIdx = objectIdx;
  drop.ownerTag = ownerObjectIdx;
  drop.droppedAt = Date.now();
  drop.setPosition(position.x, position.y, PLACEHOLDER_HEIGHT);
  drop.pawn = new ItemPawn(drop);
  // Before it is added: where it comes to lie depends on its kind.
  drop.setItem(item);
  GZM.addObject(drop);
}

/** The player leaves a zone only by a teleport or an exit, whatever those around are told. */
export function onRemove({ objectIdx }: ZoneEvents['obj_remove'], { player }: Session): void {
  const object = GZM.findByServerObjectIdx(objectIdx);
  if (!object || object === player) return;
  const game = StateManager.get('game');
  if (game.targetGo === object) game._clearTarget();
  GZM.removeObject(object);
}

export function onEventVariable({ objectIdx, id, value }: ZoneEvents['event_status']): void {
  const npc = GZM.findByServerObjectIdx(objectIdx);
  if (npc instanceof NpcObject) npc.setEventVar(id, value);
}

type Sighting = Pick<ZoneEvents['spawn_mob'], 'command' | 'targetObj' | 'posTo'>;

/** Added first: one that comes dead and has no death motion goes again at once. */
function enter(actor: ActorObject, sighting: Sighting): void {
  if (GZM.addObject(actor)) _setCommand(actor, sighting);
}

function _setCommand(actor: ActorObject, { command, targetObj, posTo }: Sighting): void {
  switch (command) {
    case NETOBJCMD.DIE:
      lieDown(actor);
      break;
    case NETOBJCMD.SIT:
      if (actor instanceof CharObject) actor._sit();
      break;
    case NETOBJCMD.STOP:
      actor._stop();
      break;
    case NETOBJCMD.ATTACK:
      actor._attackObj(refTo(targetObj, posTo));
      break;
    case NETOBJCMD.MOVE:
    case NETOBJCMD.PICKITEM:
    case NETOBJCMD.RUNAWAY:
      goTo(actor, targetObj, posTo);
  }
}

/** The server's figure of the summon gauge follows with its next tick; this repaints it at once. */
function watchSummon(summon: MobObject, player: MyCharacter): void {
  const objects = GZM.objects!;
  const onRemoved = (object: object) => {
    if (object !== summon) return;
    player.changed();
    // Taken off in the middle of the emit, it would make the next listener miss it.
    queueMicrotask(() => objects.removeEventListener('object_removed', onRemoved));
  };
  player.changed();
  summon.on('died', () => player.changed());
  objects.on('object_removed', onRemoved);
}
