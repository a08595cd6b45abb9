/** Where the fairground's games are played, in metres. Its land is laid out around these. */
import * as THREE from 'three';

/** The race runs east. */
export const TRACK = { start: new THREE.Vector2(5135, 5200), finish: new THREE.Vector2(5265, 5200), halfWidth: 10 };
/** The boss is pushed north or south. */
export const LANE = { redGoal: new THREE.Vector2(5200, 5155), blueGoal: new THREE.Vector2(5200, 5245) };
export const MAYOR = { npcNo: 3835, x: 5269, y: 5200 };
/** A square for those who are out. */
export const PEN = { x: 5262, y: 5218, half: 4 };
