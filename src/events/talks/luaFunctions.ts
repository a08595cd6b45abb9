import type { LuaSource } from '../../platform/lua/LuaSource';
import { GF } from './GF';
import { QF } from './QF';
import type { HostFunction } from './types';

/** Older conversations may call these too, but the client does nothing for them. */
const GF_UNIMPLEMENTED = `
  ChangeState DeleteEffectFromObject EffectOnObject GetEffectUseFile GetEffectUseIndex GetMotionUseFile GetTarget
  LogString Random SetMotion WeatherEffectOnObject addUserMoney appraisal checkNumOfInvItem checkTownItem checkUserMoney
  disorganizeClan error getDate getGameVersion getIDXOfInvItem getItemRate getTownRate getTownVar getWorldRate getZone
  giveEquipItemIntoInv giveUsableItemIntoInv log movableXY moveEvent moveXY openBank openDeliveryStore openSeparate
  openStore openUpgrade organizeClan playEffect playSound putoffItem putonItem repair rotateCamera setEquipedItem
  setTownRate setVariable setWorldRate spawnMonAtEvent spawnMonXY takeItemFromInv takeUserMoney warp zoomCamera`;
const QF_UNIMPLEMENTED = `
  CameraworkingNpc CameraworkingPoint CameraworkingSelf ChangetalkImage ChangetalkName EffectCallNpc EffectCallSelf
  MotionCallNpc MotionCallSelf NpcHide NpcTalkinterfaceHide NpcTalkinterfaceView NpcView appendQuest beginCon closeCon
  deleteQuest getClanVAR getSkillLevel givePoint gotoCon`;

/** Gives the script of an older conversation the functions of the host. */
export class _LuaFunctions {
  /** The script that was served last. */
  lua: Pick<LuaSource, 'setGlobal'> | null = null;

  init(lua: Pick<LuaSource, 'setGlobal'>): void {
    this.lua = lua;
    this.GF_Init();
    this.QF_Init();
  }

  /** Without a function the name logs an error when it is called, and gives nothing. */
  setFunc(name: string, func?: HostFunction): void {
    const complain = () => {
      console.error(`LUA called unimplemented function \`${name}\`.`);
      return [];
    };
    this.lua!.setGlobal(name, func ?? complain);
  }

  GF_Init(): void {
    this.#setAll('GF_', GF, GF_UNIMPLEMENTED);
  }

  QF_Init(): void {
    this.#setAll('QF_', QF, QF_UNIMPLEMENTED);
  }

  #setAll(prefix: string, functions: Record<string, HostFunction>, unimplemented: string): void {
    for (const name of unimplemented.trim().split(/\s+/)) this.setFunc(prefix + name);
    for (const [name, func] of Object.entries(functions)) this.setFunc(prefix + name, func);
  }
}

declare global {
  var luaFunctions: _LuaFunctions;
}
globalThis.luaFunctions = new _LuaFunctions();
