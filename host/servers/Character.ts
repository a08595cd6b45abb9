import * as THREE from 'three';
import { ITEMTYPE } from '../../src/constants/items';
import type { CharacterPart } from '../../src/net/packets/world/characters';
import { Bag } from './Bag';

/** A character as the servers keep it. */
export interface Character {
  id: number;
  name: string;
  gender: number;
  level: number;
  job: number;
  exp: number;
  hp: number;
  mp: number;
  /** By `AVTBODYPART`. */
  parts: CharacterPart[];
  bag: Bag;
  zoneNo: number;
  /** In metres. */
  position: THREE.Vector2;
  /** When the character goes for good, in milliseconds since 1970; 0 for never. */
  deleteAt: number;
}

/** Where new characters arrive. */
const START = { zoneNo: 1, x: 0, y: 0 } as const;

/** What new characters carry, as kind, number and quantity. */
const BELONGINGS = [
  [ITEMTYPE.WEAPON, 1],
  [ITEMTYPE.HELMET, 1],
  [ITEMTYPE.ARMOR, 1],
  [ITEMTYPE.USE, 1, 10],
  [ITEMTYPE.USE, 4, 2],
  [ITEMTYPE.USE, 6, 5],
  [ITEMTYPE.USE, 8, 3],
  [ITEMTYPE.GEM, 301, 4],
  [ITEMTYPE.NATURAL, 1, 30],
  [ITEMTYPE.NATURAL, 2, 30],
  [ITEMTYPE.NATURAL, 11, 200],
] as const;

let lastId = 1000;

export function makeCharacter(name: string, gender: number, face: number, hairStyle: number): Character {
  const parts = Array.from({ length: 10 }, () => ({ itemNo: 0, refine: 0 }));
  parts[0].itemNo = face;
  parts[1].itemNo = hairStyle;
  const position = new THREE.Vector2(START.x, START.y);
  const { zoneNo } = START;
  return {
    id: ++lastId,
    name,
    gender,
    level: 1,
    job: 0,
    exp: 0,
    hp: 100,
    mp: 50,
    parts,
    bag: new Bag().fill(BELONGINGS),
    zoneNo,
    position,
    deleteAt: 0,
  };
}
