/*
 * Furnishes the crater: floors with their battlements and supports come first, then throne, fires,
 * turrets and pennants, and last the rocks in the lava that is left over. Models and effects are
 * given a height counted from FLOOR, while props and plants get ON_FLOOR as a lift, or none if
 * they stand in the lava. Paving and battlements share one random stream, so the order of rounds
 * and ways is part of the result.
 */
import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { brazier, tower } from '../../landscaping/buildings/fortress';
import type { LandMaker } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { scatter } from '../../landscaping/scatter';
import { post } from '../../landscaping/village/carpentry';
import { MORPH } from '../../landscaping/village/writeFlags';
import { writeLand } from '../../landscaping/writeLand';
import { randomFrom } from '../../randomFrom';
import type { Shape } from '../../shapes/Shape';
import {
  battlementsOfRound,
  battlementsOfWay,
  isFloor,
  onRound,
  onWay,
  PLAZA,
  paveRound,
  paveWay,
  ROUNDS,
  TOWERS,
  WAYS,
} from './floors';
import { ashore, DRAGON_ARENA, FLOOR, LAVA } from './land';
import { crag, dragonThrone, pier, viaduct } from './pieces';

const FIRE_HEIGHT = 1.7;
const ON_FLOOR = { lift: FLOOR - LAVA };

/** Writes the fortress in the crater, where the Dragon Throne is fought for and the Dragon Egg is carried home. */
export const writeDragonArena = (folder: string) => writeLand(folder, DRAGON_ARENA, furnish);

function furnish(maker: LandMaker): void {
  const random = randomFrom(100);
  let floors = 0;
  // The paving arrives in the land's coordinates. It is moved back to its own origin here and put
  // at x, y again by build, so both must use the same point.
  const lay = (paving: Shape, battlements: Shape[], { x, y }: { x: number; y: number }) => {
    const shape = new LitShape(paving.move(-x, -y, 0), paving.faces.length > 900 ? 192 : 48);
    const collisionMode = COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY;
    maker.build([{ name: `FLOOR${floors++}`, shape, collisionMode }], [x, y, FLOOR]);
    for (const solid of battlements) {
      // A battlement is anchored at its first corner, so it needs at least one. The clone keeps
      // that anchor apart from the shape that is then moved.
      const at = solid.corners[0].place.clone();
      maker.prop(solid.move(-at.x, -at.y, 0), at.x, at.y, ON_FLOOR);
    }
  };
  for (const round of ROUNDS) {
    lay(paveRound(round, random), battlementsOfRound(round, random), round);
    maker.plant({ soft: pier(round.radius) }, round.x, round.y);
  }
  for (const way of WAYS) {
    // It belongs to the chunk of its middle, which is near wherever one stands on it.
    const [x, y] = onWay(way, way.length / 2, 0);
    lay(paveWay(way, random), battlementsOfWay(way, random), { x, y });
    maker.plant({ soft: viaduct(way.length, way.half) }, way.x, way.y, { turn: way.turn });
  }
  adorn(maker);
  scatter({ west: -100, south: -140, east: 100, north: 120 }, 26, 1, (x, y, pick) => {
    // Probes the spot itself and 12 to each of the four sides. The largest crag, 27 high, has a
    // foot about 7 in radius, so it stays clear of the floors.
    const isFree = [-12, 0, 12].every((aside) => !isFloor([x + aside, y]) && !isFloor([x, y + aside]));
    // Squaring the pick makes low rocks the more frequent: 0.5 gives a height of 12, not 17.
    if (isFree && ashore(x, y) < 0) maker.plant({ soft: crag(7 + 20 * pick() ** 2) }, x, y, { turn: pick() * 6 });
  });
}

function adorn(maker: LandMaker): void {
  const lightFire = (x: number, y: number) => {
    maker.prop(brazier(FIRE_HEIGHT), x, y, ON_FLOOR);
    maker.effect('CAMPFIRE', x, y, FLOOR + FIRE_HEIGHT).lamp([x, y, FLOOR + FIRE_HEIGHT + 0.6], 8);
  };
  const throne = onRound(PLAZA, Math.PI / 2, PLAZA.radius - 6.5);
  maker.prop(dragonThrone(), ...throne, ON_FLOOR);
  // The half step puts the fires at 22.5 degrees, 67.5 and so on, so none burns at 90 degrees,
  // where the throne stands.
  for (let i = 0; i < 8; i++) lightFire(...onRound(PLAZA, ((i + 0.5) * Math.PI) / 4, PLAZA.radius - 1.4));
  // The causeway has to stay the first of WAYS, and long enough for the fires at 100.
  const [causeway] = WAYS;
  for (const along of [14, 54, 100])
    for (const side of [-1, 1]) lightFire(...onWay(causeway, along, side * (causeway.half - 0.6)));
  for (const round of TOWERS) {
    // Low turrets, which the camera clears.
    const outward = Math.atan2(round.y - PLAZA.y, round.x - PLAZA.x);
    // One turret a quarter turn to either side of the direction away from the plaza, which leaves
    // the inner and outer ends open.
    for (const side of [-1, 1]) {
      const turret = tower(7, 1.2, round.colour).move(0, 0, -6.4);
      maker.plant({ soft: turret }, ...onRound(round, outward + (side * Math.PI) / 2, round.radius + 1), ON_FLOOR);
    }
  }
  for (const round of ROUNDS.filter((each) => each !== PLAZA && !TOWERS.includes(each))) {
    // The pole goes on the side away from x 0: a positive x gives angle 0, a negative one gives
    // pi, and x 0 gives the south.
    const [x, y] = onRound(round, round.x ? Math.acos(Math.sign(round.x)) : -Math.PI / 2, round.radius);
    maker.plant({ soft: post([0, 0, 0], [0, 0, 7], 'iron', 0.09) }, x, y, ON_FLOOR);
    maker.put('animations', { objectId: MORPH.PENNANT, position: new THREE.Vector3(x, y, FLOOR + 6.8) });
  }
}
