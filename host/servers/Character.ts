import * as THREE from 'three';
import type { CharacterPart } from '../../src/net/packets/world/characters';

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
  zoneNo: number;
  /** In metres. */
  position: THREE.Vector2;
  /** When the character goes for good, in milliseconds since 1970; 0 for never. */
  deleteAt: number;
}

/** Where new characters arrive. */
const START = { zoneNo: 1, x: 0, y: 0 } as const;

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
    zoneNo,
    position,
    deleteAt: 0,
  };
}
