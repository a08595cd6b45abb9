import { ABILTYPE } from '../../gamedata/character/ABILTYPE';
import { ZONE_TABLE } from '../../loaders/columns';
import type { LuaValue } from '../lua/Lua4VM';
import { countDeed } from './countDeed';

/** How scripts number what they can ask about the character. */
export const VAR_INDEX = {
  SEX: 0,
  BIRTH: 1,
  CLASS: 2,
  UNION: 3,
  RANK: 4,
  FAME: 5,
  STR: 6,
  DEX: 7,
  INT: 8,
  CON: 9,
  CHA: 10,
  SEN: 11,
  EXP: 12,
  LEVEL: 13,
  POINT: 14,
} as const;

/** Each reads the ability of its own name; `POINT` has none. */
function abilityOf(index: LuaValue): number | undefined {
  const key = (Object.keys(VAR_INDEX) as (keyof typeof VAR_INDEX)[]).find((each) => VAR_INDEX[each] === index);
  return key && key !== 'POINT' ? ABILTYPE[key] : undefined;
}

/** The game's functions, as scripts call them behind `GF_`. Each gives a list of results. */
export const GF = {
  getVariable(index: LuaValue): [number] {
    const ability = abilityOf(index);
    return [ability === undefined ? -1 : MC!.getAbilityValue(ability)];
  },

  getName: (): [string] => [MC!.name],

  /** Throws while the zones' tables aren't loaded. */
  getReviveZoneName(): [string] {
    const key = GDM.getNow('list_zone').row(MC!.reviveZoneNo)[ZONE_TABLE.STRING_KEY];
    return [GDM.getNow('zone_names').getByKey(key).text];
  },

  setRevivePosition(): [number] {
    countDeed();
    netGame!.setRevivePosition();
    MC!.reviveZoneNo = MC!.zoneNo;
    return [0];
  },
};

declare global {
  var GF: typeof import('./GF').GF;
  var VAR_INDEX: typeof import('./GF').VAR_INDEX;
}
Object.assign(globalThis, { GF, VAR_INDEX });
