import {
  as,
  bool,
  given,
  i32,
  list,
  pad,
  point,
  record,
  skipRest,
  str,
  tail,
  times,
  u8,
  u16,
  u32,
} from '#src/net/fields';
import { push } from '#src/net/PacketType';
import { COMMAND } from '#src/net/protocol';
import { wornParts } from '../../values/bodyParts';

export interface LearnedSkill {
  slot: number;
  /** Row of the skill table for the level reached. */
  skillIdx: number;
  expireSec: number;
}

/** What a shortcut holds, by `HOT_ICON_TYPE`. */
export interface Shortcut {
  type: number;
  slot: number;
}

/** Skill slots: 80 of the class, 30 for driving, 30 unique ones, 200 for mileage and 42 basic ones. */
const SKILL_SLOTS = 80 + 30 + 30 + 200 + 42;
export const QUICK_BAR_SLOTS = 48;

/** The refine words say nothing here: the bag knows better. */
const parts = as(
  wornParts,
  (worn) => worn.map(({ itemNo }) => ({ itemNo })),
  (worn) => worn,
);

const skills = as(
  times(SKILL_SLOTS, u16),
  (words) => words.flatMap((skillIdx, slot): LearnedSkill[] => (skillIdx ? [{ slot, skillIdx, expireSec: 0 }] : [])),
  (learned = []) => {
    const words: number[] = new Array(SKILL_SLOTS).fill(0);
    for (const { slot, skillIdx } of learned) words[slot] = skillIdx;
    return words;
  },
);

const quickBar = as(
  times(QUICK_BAR_SLOTS, u16),
  (words) => words.map((word): Shortcut => ({ type: word & 0x1f, slot: word >> 5 })),
  (shortcuts = []) => shortcuts.map(({ type, slot }) => type | (slot << 5)),
);

const unionPoints = times(5, u16);

/** What other places of the game expect of a character, and the server doesn't say. */
const zero = given(() => 0);
const UNSAID = {
  birthStone: zero,
  hairColor: zero,
  rank: zero,
  fame: zero,
  penalExp: zero,
  fameG: zero,
  fameB: zero,
  pkFlag: zero,
  patHp: zero,
  patCoolTime: zero,
  bodySize: given(() => 100),
  headSize: given(() => 100),
  currency: given(() => new Array<number>(10).fill(0)),
  maintainStatus: given(() => Array.from({ length: 40 }, () => ({ expireSec: 0, value: 0, dummy: 0 }))),
  coolTime: given(() => new Array<number>(20).fill(0)),
};

/** The selected character, right behind the handshake. */
export const characterData = push(0x715, {
  gender: u8,
  zoneNo: u16,
  posStart: point,
  _reserved1: pad(2),
  parts,
  _reserved2: pad(3),
  job: u16,
  union: u8,
  _unionFame: pad(2),
  stats: record({ str: u16, dex: u16, int: u16, con: u16, cha: u16, sen: u16 }),
  hp: u16,
  mp: u16,
  exp: u32,
  level: u16,
  bonusPoint: u16,
  skillPoint: u16,
  _sizes: pad(2),
  _reserved3: pad(8),
  unionPoints,
  unionTokens: u32,
  _reserved4: pad(15),
  stamina: u16,
  _reserved5: pad(326),
  skills,
  hotIcons: quickBar,
  uniqueTag: u32,
  _reserved6: pad(80),
  name: str,
  ...UNSAID,
});

/** The character's state each second, with the server's own figures. Each group only comes behind the one before. */
export const hpmpInfo = push(0x7ec, {
  curHp: u16,
  curMp: u16,
  _maxima: tail(4, {
    maxHp: u16,
    maxMp: u16,
    _combat: tail(12, {
      atk: u16,
      def: u16,
      mdef: u16,
      acc: u16,
      dodge: u16,
      crit: u16,
      _speed: tail(2, {
        aspd: u16,
        _summons: tail(4, {
          summonGauge: u16,
          summonGaugeMax: u16,
          _powers: tail(10, {
            magicAtk: u16,
            critDef: u16,
            healPower: u16,
            buffPower: u16,
            craftQuality: u16,
            _recovery: tail(6, { hpRecovery: u16, mpRecovery: u16, blockRate: u16 }),
          }),
        }),
      }),
    }),
  }),
  /** Stamina, when staff heal a player. */
  _rest: skipRest,
});

/** Hit points as they are: below zero after a killing blow. */
export const hpUpdate = push(0x79f, { objectIdx: u16, hp: i32, _player: tail(4, { mp: u16, maxMp: u16 }) });

/** The new total of experience, and whose defeat it came from. */
export const expUpdate = push(0x79b, { xp: u32, stamina: u16, fromObjectIdx: u16 });

/** Of the player, or of someone in view. */
export const levelUp = push(COMMAND.levelUp, {
  objectIdx: u16,
  level: u16,
  xp: u32,
  statPoints: u16,
  skillPoints: u16,
});

/** A new value for an ability of `ABILTYPE`. */
export const abilityUpdate = push(0x721, { offset: u16, value: u16, valueHigh: u16 });

/** What today brings to everybody. Times are seconds since 1970. */
export const dailyEvents = push(0x7f0, {
  cursedActive: bool,
  cursedMonster: str,
  motdMapName: str,
  motdChangedAt: u32,
  motdChangeInterval: u32,
  goalsMonster: str,
  goalsRequired: u32,
  goalsProgress: u32,
  goalsCompleted: bool,
  goalsRewardEndsAt: u32,
  expRushActive: bool,
  expRushMapName: str,
  expRushMapIds: list(u8, u32),
  expRushRotatedAt: u32,
  expRushRotateInterval: u32,
  expRushEndsAt: u32,
  expRushExpBonus: u32,
});
