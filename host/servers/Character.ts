import type * as THREE from 'three';
import type { SkillList } from '#src/gamedata/skills/SkillList';
import type { Shortcut } from '#src/net/packets/game/character/character';
import type { QuestState } from '#src/net/packets/game/quests';
import type { CharacterPart } from '#src/net/packets/values/bodyParts';
import type { Item } from '#src/net/packets/values/packedItem';
import type { Bag } from './Bag';

/** A character as the servers keep it. */
export interface Character {
  id: number;
  name: string;
  gender: number;
  level: number;
  job: number;
  exp: number;
  /** Below zero after a killing blow. */
  hp: number;
  mp: number;
  stamina: number;
  /** Invested points. */
  stats: Record<'str' | 'dex' | 'int' | 'con' | 'cha' | 'sen', number>;
  statPoints: number;
  skillPoints: number;
  skills: SkillList;
  hotIcons: Shortcut[];
  /** The item mall's wish list. */
  wishes: (Item | null)[];
  quests: QuestState;
  /** By `AVTBODYPART`. */
  parts: CharacterPart[];
  bag: Bag;
  /** A bit for each creature of the roster that it has tamed. */
  mounts?: number;
  zoneNo: number;
  /** In metres. */
  position: THREE.Vector2;
  /** The zone to return to after death. */
  homeZoneNo: number;
  /** When the character goes for good, in milliseconds since 1970; 0 for never. */
  deleteAt: number;
}
