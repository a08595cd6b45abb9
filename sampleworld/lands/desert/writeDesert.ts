/*
 * Furnishes the desert with a gatehouse, a row of ribs over the track, a stepped deck ringed by
 * stones and fires, and plants. Positions come from `PLAZA` and `toTrack` in the land, so
 * buildings and plants follow the track's end. The ribs are the exception: their place and turn
 * are written out by hand and must be changed along with the track.
 */
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { brazier } from '../../landscaping/buildings/fortress';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { arch } from '../../landscaping/buildings/masonry';
import { menhir } from '../../landscaping/buildings/wilds';
import type { LandMaker } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { tuft } from '../../landscaping/plants/meadow';
import { boulder } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { writeLand } from '../../landscaping/writeLand';
import { randomFrom } from '../../randomFrom';
import { blob } from '../../shapes/blob';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { PLACES } from '../../tables/zones/places';
import { DESERT, PLAZA, toTrack } from './land';

const STEP_RISE = 0.2;
const STEP_RADII = [9, 7.8, 6.6];
const STONES = 12;
const FIRE_HEIGHT = 1.5;

/** Writes the desert at the end of the couriers' road, which leads through a dragon's ribs to the deck of the nest. */
export const writeDesert = (folder: string) => writeLand(folder, DESERT, furnish);

function furnish(maker: LandMaker): void {
  gatehouse(maker, PLACES[24].gates[0], -Math.PI / 2);
  // The track's points (22, -4) and (4, 20) give a heading of atan(18 / 24) = 0.64 from north, so
  // this turn lays the ribs' y axis along that stretch.
  maker.prop(ribs(), 14, 6.5, { turn: 0.64 });
  buildPlaza(maker);
  grow(maker);
}

function buildPlaza(maker: LandMaker): void {
  const ground = maker.terrain.heightAt(...PLAZA);
  const deck = new Shape();
  STEP_RADII.forEach((width, i) => {
    // Every step starts half a rise below the top of the one under it, so no gap shows: the first
    // spans -0.1 to 0.2, the second 0.1 to 0.4, the third 0.3 to 0.6.
    const rings = [i - 0.5, i + 1].map((step) => ({ at: [0, 0, step * STEP_RISE] as const, width }));
    deck.add(tube(rings, { sides: 24, paint: i % 2 ? 'russet' : 'linen' }).facet());
  });
  const collisionMode = COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY;
  maker.build([{ name: 'DECK', shape: new LitShape(deck, 128), collisionMode }], [...PLAZA, ground]);
  // The first place of the ring is the way in.
  maker.prop(arch(5, 6, randomFrom(24)).tone(0.2), PLAZA[0] + 12, PLAZA[1] - 1, { turn: Math.PI / 2 });
  // Starts at 1 because the arch has taken place 0. Odd places get a fire, even ones a standing
  // stone.
  for (let i = 1; i < STONES; i++) {
    const turn = (2 * Math.PI * i) / STONES;
    const [x, y] = [PLAZA[0] + 12 * Math.cos(turn), PLAZA[1] + 12 * Math.sin(turn)];
    if (i % 2 === 0) {
      maker.prop(menhir(i, 7), x, y, { turn: turn - Math.PI / 2 });
      continue;
    }
    maker.prop(brazier(FIRE_HEIGHT), x, y);
    // Effect and lamp take heights in the land's own measure, so the ground under the plaza is
    // added.
    maker.effect('CAMPFIRE', x, y, ground + FIRE_HEIGHT).lamp([x, y, ground + FIRE_HEIGHT + 0.6], 6);
  }
}

/** One walks through them along y. */
function ribs(): Shape {
  const shape = new Shape();
  for (let i = -4; i <= 4; i++) {
    // The size shrinks with the square of the distance from the middle, from 1 at i = 0 to 0.648
    // at both ends.
    const [y, size] = [2.4 * i, 1 - 0.022 * i * i];
    // One rib, from foot to backbone. At k = 0 its height is 1.6 - 2.07 = -0.47, so the foot is
    // buried; at k = 6 it is 8.58, just under the spine at 8.6. Only the side with positive x is
    // made, and pair() supplies the other.
    const bow = Array.from({ length: 7 }, (_, k) => {
      const angle = -0.3 + 0.3 * k;
      const at = [6.5 * size * Math.cos(angle), y - 0.1 * k, (1.6 + 7 * Math.sin(angle)) * size] as const;
      return { at, width: 0.16 + 0.05 * k };
    });
    const top = 8.6 * size;
    shape.add(
      tube(bow, { sides: 6, paint: 'linen', front: [0, 1, 0] }).pair(),
      blob([0, y - 0.6, top], [0.7, 1.35, 0.6], { sides: 7, paint: 'linen' }),
      blob([0, y - 0.4, top + 0.9], [0.14, 0.45, 0.9], { sides: 5, paint: 'linen' }),
    );
  }
  return shape.tone(0.3);
}

function cactus(seed: number): Shape {
  const random = randomFrom(seed);
  // A place with x = 0 counts as trunk and is made thicker. Arms must therefore never pass through
  // x = 0, and they start 0.1 to the side.
  const stem = (...places: [number, number, number][]) =>
    tube(
      places.map((at) => ({ at, width: at[0] ? 0.16 : 0.24 })),
      { sides: 7, paint: 'moss', front: [0, 1, 0], end: 0.16 },
    );
  const arm = (side: number, z: number) =>
    stem([0.1 * side, 0, z], [0.55 * side, 0, z + 0.05], [0.72 * side, 0, z + 0.3], [0.72 * side, 0, z + 1]);
  return stem([0, 0, -0.4], [0, 0, 2.6 + random()]).add(arm(1, 0.9 + random() / 2), arm(-1, 1.2 + random() / 2));
}

function grow(maker: LandMaker): void {
  const grass = kinds(3, (seed) => tuft(seed + 24, { paint: 'thatch', height: 0.55 }));
  const tall = [
    ...kinds(3, (seed) => ({ solid: cactus(seed) })),
    ...kinds(3, (seed) => boulder(seed + 24, [1.6, 1.2, 0.6 * seed], 'russet')),
  ];
  scatter(maker.terrain, 6, 1, (x, y, pick) => {
    const aside = toTrack.at(x, y);
    if (aside > 3 && aside < 16) maker.plant(any(grass, pick), x, y, { turn: pick() * 6 });
  });
  scatter(maker.terrain, 15, 2, (x, y, pick) => {
    // The ribs' feet stand about 6.5 from the track, so 9 keeps cacti and boulders outside them.
    if (toTrack.at(x, y) > 9) maker.plant(any(tall, pick), x, y, { turn: pick() * 6, scale: 0.8 + 0.7 * pick() });
  });
}
