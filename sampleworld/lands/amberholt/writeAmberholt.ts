import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { EVENT_OBJECT_RANGE } from '#src/maps/const';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { bench, lampPost, signpost, woodpile } from '../../landscaping/buildings/props';
import { campfire, elderTree, fallenTrunk, menhir, mushrooms, tent, trestle } from '../../landscaping/buildings/wilds';
import { bump } from '../../landscaping/curves';
import { isGlade } from '../../landscaping/glades';
import type { LandMaker } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { flowers, tuft } from '../../landscaping/plants/meadow';
import { birch, boulder, broadleaf, bush, farPine, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { writeLand } from '../../landscaping/writeLand';
import { ease } from '../../maths';
import type { Random } from '../../randomFrom';
import { PLACES } from '../../tables/zones/places';
import { AMBERHOLT, BRIDGE, CAMP, CLEARING, ELDER, path, ravine, STONES, woods } from './land';

const MAPLES = kinds(5, (seed) =>
  broadleaf(seed + 40, {
    height: 7 + (seed % 3),
    leaves: (['amber', 'russet', 'thatch', 'russet', 'gold'] as const)[seed - 1],
  }),
);
const BIRCHES = kinds(4, (seed) => birch(seed + 50, { height: 8 + seed, leaves: seed % 2 ? 'amber' : 'gold' }));
const PINES = kinds(2, (seed) => pine(seed + 60, { height: 11 + seed }));
const NEAR = [...MAPLES, ...BIRCHES, ...PINES];
const FAR = kinds(3, (seed) => farPine(seed, (['pine', 'thatch', 'amber'] as const)[seed - 1]));
const BUSHES = kinds(3, (seed) => bush(seed + 70, { size: 0.5 + 0.15 * seed, leaves: seed % 2 ? 'russet' : 'thatch' }));
const HEATHER = kinds(4, (seed) => flowers(seed + 74, 'heather', { count: 16, height: 0.34, spread: 1.9 }));
const TUFTS = kinds(5, (seed) => tuft(seed + 80, { paint: seed % 2 ? 'thatch' : 'amber', height: 0.5 }));
const FLOWERS = kinds(3, (seed) => flowers(seed + 90, (['heather', 'charm', 'snow'] as const)[seed - 1]));
const ROCKS = kinds(5, (seed) => boulder(seed + 20, [1, 0.8, 0.75]));
const CAPS = kinds(3, (seed) => mushrooms(seed, seed === 1 ? 'ember' : 'saddle', 0.24));
const LOGS = kinds(3, fallenTrunk);

/** Metres from the middle of the ring to its stones. */
const RING = 8.5;

const upright = new THREE.Vector3();

/** Writes the autumn wood behind the pass. */
export const writeAmberholt = (folder: string) => writeLand(folder, AMBERHOLT, furnish);

function furnish(maker: LandMaker): void {
  build(maker);
  grow(maker);
}

function build(maker: LandMaker): void {
  const { terrain } = maker;

  const [west, east] = PLACES[5].gates;
  gatehouse(maker, west, Math.PI / 2);
  gatehouse(maker, east, -Math.PI / 2);
  maker.plant(elderTree('amber'), ...ELDER);
  maker.lamp([ELDER[0], ELDER[1], terrain.heightAt(...ELDER) + 7], 17, [0.7, 0.42, 0.14]);

  const { from, to } = BRIDGE;
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const ends = [from, to].map(([x, y]) => terrain.heightAt(x, y));
  const { deck, rails } = trestle(Math.hypot(dx, dy), 15);
  const { POLYGON, HEIGHT_ONLY, NOT_MOVEABLE } = COLLISION_MODE;
  maker.build(
    [
      { name: 'TRESTLE_DECK', shape: new LitShape(deck, 192), collisionMode: POLYGON | HEIGHT_ONLY },
      { name: 'TRESTLE_RAILS', shape: new LitShape(rails, 192), collisionMode: POLYGON | NOT_MOVEABLE },
    ],
    [from[0], from[1], Math.max(...ends) + 0.12],
    Math.atan2(dy, dx),
  );

  for (let i = 0; i < 9; i++) {
    const angle = (i / 9) * 2 * Math.PI;
    const [x, y] = [STONES[0] + RING * Math.cos(angle), STONES[1] + RING * Math.sin(angle)];
    // One of them has fallen.
    if (i !== 5) maker.prop(menhir(i, 3.1 + (i % 3) * 0.5), x, y, { turn: angle - Math.PI / 2 });
    else maker.prop(menhir(i, 3.4).turn(Math.PI / 2 - 0.12), x, y, { turn: 1, lift: 0.4 });
  }
  maker.lamp([STONES[0], STONES[1], terrain.heightAt(...STONES) + 3], 13, [0.4, 0.24, 0.6]);

  // In their middle grows one who speaks to whoever steps between them for a glowcap.
  maker.plant(mushrooms(7, 'frost', 1.1), ...STONES);
  const position = new THREE.Vector3(...STONES, terrain.heightAt(...STONES));
  const scale = new THREE.Vector3().setScalar(RING / EVENT_OBJECT_RANGE);
  maker.put('events', { funcName: 'glowcap-wake', conFilePath: '', position, scale });

  const [campX, campY] = CAMP;
  maker.prop(tent('moss'), campX - 4, campY + 3, { turn: 0.9 });
  maker.prop(tent('ember'), campX + 4.5, campY + 4, { turn: -0.7 });
  maker.prop(campfire(), campX, campY);
  maker.effect('CAMPFIRE', campX, campY, terrain.heightAt(campX, campY) + 0.1);
  maker.prop(woodpile(5), campX + 6, campY - 2, { turn: 0.4 });
  maker.prop(bench(), campX - 2.4, campY - 1.4, { turn: -0.9 });
  maker.lamp([campX, campY, terrain.heightAt(campX, campY) + 0.8], 9, [1, 0.5, 0.14]);

  maker.prop(signpost([0.2, 3.1, -1.4]), 2, 72);
  for (const [x, y] of [[ELDER[0] - 9, ELDER[1] - 9], STONES, [14, 60]] as const) {
    maker.effect('FIREFLIES', x, y, terrain.heightAt(x, y) + 0.6);
  }
  for (const [x, y, turn] of [
    [-50, 68, -1.5],
    [94, 103.5, -1.4],
    [143, 99, 1.6],
    [214, 124, 1.5],
  ]) {
    maker.prop(lampPost(), x, y, { turn });
    maker.lamp([x, y, terrain.heightAt(x, y) + 2.3], 8);
  }
}

function grow(maker: LandMaker): void {
  const land = maker.terrain;
  const free = (x: number, y: number, room: number) =>
    path.at(x, y) > 1.8 + room &&
    [
      [...ELDER, 7],
      [...STONES, 11],
      [...CAMP, 9],
    ].every(([atX, atY, radius]) => Math.hypot(x - atX, y - atY) > radius + room);
  const loose = (random: Random) => ({
    turn: random() * 6.28,
    scale: 0.95 + 0.5 * random(),
    tone: (random() - 0.5) * 0.16,
  });

  scatter(land, 8.6, 1, (x, y, random) => {
    if (random() > woods.at(x, y) * 1.1 || !free(x, y, 2)) return;
    const pick = random();
    const tree = any(pick < 0.5 ? MAPLES : pick < 0.9 ? BIRCHES : PINES, random);
    const stance = loose(random);
    // Asked last, so that the other trees stay as they are.
    if (!isGlade(5, x, y) && free(x, y, 5)) maker.plant(tree, x, y, stance);
  });
  scatter({ west: -330, south: -330, east: 490, north: 490 }, 19, 2, (x, y, random) => {
    const out = -Math.min(x + 80, 240 - x, y + 80, 240 - y);
    if (out < 3 || random() < 0.1 + out / 420 || ravine.at(x, y) < 18) return;
    maker.plant(any(out < 60 ? NEAR : FAR, random), x, y, {
      turn: random() * 6,
      scale: (1.1 + 0.5 * random()) * (1 + out / 240),
      tone: out / 1200,
    });
  });
  scatter(land, 6, 3, (x, y, random) => {
    if (random() > 0.12 + 0.2 * woods.at(x, y) || ravine.at(x, y) < 16 || !free(x, y, 0.6)) return;
    if (bump(x, y, CLEARING, 60) > 0.2 && random() < 0.7) return;
    const pick = random();
    maker.plant(any(pick < 0.4 ? BUSHES : pick < 0.88 ? HEATHER : LOGS, random), x, y, loose(random));
  });
  // Rocks line the ravine.
  scatter(land, 4.4, 4, (x, y, random) => {
    const edge = ease(9, 13, ravine.at(x, y)) * ease(21, 15, ravine.at(x, y));
    if (random() > 0.03 + 0.5 * edge || !free(x, y, 1.5)) return;
    const rock = any(ROCKS, random);
    // Whoever slides down a wall must not end up below the ground, on the buried half of a rock.
    const isSteep = land.normalAt(x, y, upright).z < 0.8;
    maker.plant(isSteep ? { soft: rock.solid } : rock, x, y, {
      turn: random() * 6,
      scale: 0.6 + (edge > 0.2 ? 2.4 : 0.7) * random(),
    });
  });
  scatter(land, 3, 5, (x, y, random) => {
    const near = ease(0.2, 2.4, path.at(x, y)) * ease(10, 3, path.at(x, y));
    if (random() > 0.16 + 0.55 * near || ravine.at(x, y) < 17 || !free(x, y, -0.5)) return;
    const pick = random();
    maker.plant(any(pick < 0.76 ? TUFTS : pick < 0.92 ? FLOWERS : CAPS, random), x, y, loose(random));
  });
}
