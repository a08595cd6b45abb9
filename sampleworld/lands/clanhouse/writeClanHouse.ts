/*
 * Fills the clan house's land by handing pieces to one maker, and adds one texture to the world's
 * files. writeLand is given the land and the furnish callback, which runs a builder each for the
 * houses, the court, the picture, the hall and the plants. They share positions through `court`
 * and `hall`, so that fences, passage and planting line up. Chance starts from fixed numbers here,
 * and what comes out depends on the order of the draws.
 */
import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { EMPTY_HALL, paintPortrait } from '../../clans/paintArms';
import { encodeTexture } from '../../formats/textures/encodeTexture';
import { brazier, den, tower } from '../../landscaping/buildings/fortress';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { arch, wall } from '../../landscaping/buildings/masonry';
import { bench, lampPost, well } from '../../landscaping/buildings/props';
import type { LandMaker } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { StillSurface } from '../../landscaping/light/StillSurface';
import { flowers, tuft } from '../../landscaping/plants/meadow';
import { birch, broadleaf, bush, farPine, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { post } from '../../landscaping/village/carpentry';
import { type CottageLook, cottage, footing } from '../../landscaping/village/cottage';
import { MORPH } from '../../landscaping/village/writeFlags';
import { writeLand } from '../../landscaping/writeLand';
import { type Random, randomFrom } from '../../randomFrom';
import type { WorldFiles } from '../../shapes/ModelMaker';
import type { Shape } from '../../shapes/Shape';
import { PLACES } from '../../tables/zones/places';
import { CLAN_HOUSE, fromPaving, outside } from './land';
import { chest, crystalRing, PICTURE, pictureFrame } from './pieces';
import { SPOTS } from './SPOTS';

/**
 * The texture is stored under this path and the canvas names the same path as its material, so the
 * two uses must stay equal.
 */
const PHOTO_PATH = '3DDATA/MAPS/CLANHOUSE/CH_CLANPHOTO.DDS';
const PICTURE_AT = [0, 3] as const;
const STONES = [1.5, 0.7] as const;
/** The ring of the hall has so many sides, of which the gates and the archway take one each. */
const SIDES = 20;
const FIRE_HEIGHT = 1.5;

const { court, hall } = SPOTS;

/** Writes the house that every clan has one of: a walled court with its picture, and the event hall beside it. */
export const writeClanHouse = (folder: string) => writeLand(folder, CLAN_HOUSE, furnish);

function furnish(maker: LandMaker, files: WorldFiles): void {
  files.set(PHOTO_PATH, encodeTexture(paintPortrait(EMPTY_HALL, 512, 512)));
  buildHouse(maker);
  buildCourt(maker);
  hangPicture(maker);
  buildHall(maker);
  grow(maker);
}

function buildHouse(maker: LandMaker): void {
  const collisionMode = COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE;
  const raise = (name: string, shape: Shape) => [{ name, shape: new LitShape(shape, 256), collisionMode }];
  const house = (seed: number, size: CottageLook['size']) => {
    return cottage({ seed, size, walls: 'linen', roof: 'lake', trim: 'ember', posts: 0.5 }).add(footing(size, 0.6));
  };
  maker.build(raise('MANOR', house(40, [5, 3.2, 3.4])), [0, court.north + 8, 0.6], 0, 1.7);
  const wing = raise('WING', house(41, [3, 2.6, 2.8]));
  const keep = raise('TOWER', tower(13, 2.5, 'lake'));
  // One wing and one tower are made before the loop and then built on both sides, so a change to
  // either shows left and right alike.
  for (const side of [-1, 1]) {
    maker.build(wing, [side * 17.2, court.north + 4, 0.5], 0, 1.25);
    maker.build(keep, [side * 11, court.north + 3.5, 0]);
  }
}

function buildCourt(maker: LandMaker): void {
  const random = randomFrom(40);
  const { half, south, north } = court;
  // Runs a wall from its starting corner along `turn`: east at zero, north at a quarter turn. All
  // calls draw from the same random, so a fence put in between can change the stones of those
  // after it.
  const fence = (x: number, y: number, length: number, turn: number) =>
    maker.prop(wall(length, { height: 2.1, stone: STONES }, random).tone(0.1), x, y, { turn });
  const [, way] = hall.at;
  fence(-half, south, north + 2 - south, Math.PI / 2);
  // The east wall leaves 6 metres open around `way`. Its second piece starts at way + 3 and is
  // north - way - 1 long, so it ends at north + 2, level with the west wall.
  fence(half, south, way - 3 - south, Math.PI / 2);
  fence(half, way + 3, north - way - 1, Math.PI / 2);
  for (const side of [-1, 1]) {
    fence(side < 0 ? -half : 2.8, south, half - 2.8, 0);
    // These two walls line the passage, from the edges of the gap in the east wall to the hall's
    // western side, where buildHall sets the archway.
    fence(half, way + side * 3, hall.at[0] - hall.radius - half, 0);
    maker.prop(tower(5, 1.7, 'lake'), side * half, south, { turn: Math.PI });
    for (const y of [-30, -20, -3]) {
      maker.prop(lampPost(), side * 4, y, { turn: side > 0 ? Math.PI : 0 });
      maker.lamp([side * 3.3, y, 2.3], 7);
    }
    maker.prop(post([0, 0, -0.3], [0, 0, 8], 'ash', 0.09), side * 7, PICTURE_AT[1]);
    maker.put('animations', { objectId: MORPH.BANNER, position: new THREE.Vector3(side * 7, PICTURE_AT[1], 7.8) });
    maker.prop(bench(), -16, way + side * 3.4);
  }
  gatehouse(maker, PLACES[40].gates[0], Math.PI);
  maker.prop(well(), -17.5, way, { turn: Math.PI / 2 });
  maker.prop(chest(), ...SPOTS.chest, { turn: -Math.PI / 2 });
  for (const [x, y] of SPOTS.crystals) maker.plant({ soft: crystalRing() }, x, y);
}

/** The canvas is lit like people are, so that a clan's photo can take the place of its picture. */
function hangPicture(maker: LandMaker): void {
  const { half, low, high } = PICTURE;
  maker.prop(pictureFrame(), ...PICTURE_AT);
  // Corners go from the upper left round to the lower left as seen from the south. The faces wind
  // counter-clockwise from there, so the front looks south, and the picture's first row, at v = 0,
  // lies on top.
  const canvas = {
    vertices: [-half, 0, high, half, 0, high, half, 0, low, -half, 0, low],
    faces: [0, 2, 1, 0, 3, 2],
    uv: [[0, 0, 1, 0, 1, 1, 0, 1]],
  };
  maker.hang(
    {
      name: 'CANVAS',
      shape: () => new StillSurface(canvas),
      collisionMode: COLLISION_MODE.NONE,
      useLightmap: false,
      material: { texturePath: PHOTO_PATH },
    },
    [...PICTURE_AT, 0],
  );
}

function buildHall(maker: LandMaker): void {
  const random = randomFrom(41);
  const step = (2 * Math.PI) / SIDES;
  // The radius reaches to the middle of a side, not to a corner, so this is the full length of one
  // side and neighbouring walls meet at their ends.
  const length = 2 * hall.radius * Math.tan(step / 2);
  const around = (angle: number, radius: number) =>
    [hall.at[0] + radius * Math.cos(angle), hall.at[1] + radius * Math.sin(angle)] as const;
  for (let i = 0; i < SIDES; i++) {
    const angle = i * step;
    // Comparing cosines finds the side within half a step of a direction, and needs no care where
    // angles wrap at a full turn. For Math.PI, side 10 gives 1, which is above cos 9° = 0.988,
    // while side 9 gives only 0.951.
    const isAt = (direction: number) => Math.cos(angle - direction) > Math.cos(step / 2);
    const stance = { turn: angle - Math.PI / 2 };
    const at = around(angle, hall.radius);
    if (isAt(Math.PI)) maker.prop(arch(4.4, 5.6, random, { thick: 1.1 }).tone(0.12), ...at, stance);
    else if (hall.gates.some(isAt)) maker.prop(den(i), ...at, stance);
    else maker.prop(wall(length, { height: 3.5, stone: STONES }, random).move(-length / 2, 0, 0), ...at, stance);
    // Sides 2, 7, 12 and 17 each get a tower at their far corner, which puts the towers at 45,
    // 135, 225 and 315 degrees.
    if (i % 5 === 2) maker.prop(tower(6, 1.4, 'ember'), ...around(angle + step / 2, hall.radius + 0.6), stance);
  }
  // Half a side spans about 0.157 radians, so fires 0.24 off a gate's middle stand clear of its
  // opening.
  for (const angle of hall.gates.flatMap((gate) => [gate - 0.24, gate + 0.24])) {
    const [x, y] = around(angle, hall.radius - 1.7);
    maker.prop(brazier(FIRE_HEIGHT), x, y);
    maker.effect('CAMPFIRE', x, y, FIRE_HEIGHT).lamp([x, y, FIRE_HEIGHT + 0.6], 7);
  }
}

function grow(maker: LandMaker): void {
  // Seeds count from 1, as the choice of flower colours below relies on, so the cherries are 6,
  // 6.5 and 7 high.
  const cherries = kinds(3, (seed) => broadleaf(seed + 100, { height: 5.5 + 0.5 * seed, leaves: 'blossom' }));
  const woods = [
    ...cherries,
    ...kinds(3, (seed) => birch(seed + 104)),
    ...kinds(3, (seed) => pine(seed + 108, { height: 12 })),
  ];
  const far = kinds(3, (seed) => farPine(seed));
  const bushes = kinds(3, (seed) => bush(seed + 112, { size: 0.7 }));
  const beds = kinds(3, (seed) => flowers(seed + 116, (['rose', 'snow', 'gold'] as const)[seed - 1]));
  const grass = kinds(3, (seed) => tuft(seed + 120, { height: 0.35 }));
  const loose = (random: Random) => ({ turn: random() * 6.28, scale: 0.9 + 0.4 * random() });

  const random = randomFrom(42);
  for (const side of [-1, 1]) {
    for (const [x, y] of [
      [16, -33],
      [9, -34],
      [17, -22],
      [16, 3],
    ])
      maker.plant(any(cherries, random), side * x, y, loose(random));
    for (let y = court.south + 3; y < court.north; y += 2.6) {
      // Bushes within 9 metres of the hall's axis are left out on both sides, which keeps the
      // passage mouth free.
      if (Math.abs(y - hall.at[1]) > 9) maker.plant(any(bushes, random), side * (court.half - 1.3), y, loose(random));
    }
  }
  scatter(maker.terrain, 8.5, 1, (x, y, pick) => {
    if (outside(x, y) > 6 && pick() < 0.7) maker.plant(any(woods, pick), x, y, loose(pick));
  });
  scatter({ west: -230, south: -230, east: 230, north: 230 }, 16, 2, (x, y, pick) => {
    // Distance beyond a square reaching 80 metres each way. At x = 100, y = 50 it is 20, which
    // gives a full tree; at x = 150 it is 70, which gives a far pine.
    const out = Math.max(Math.abs(x), Math.abs(y)) - 80;
    if (out > 4) maker.plant(any(out < 40 ? woods : far, pick), x, y, { turn: pick() * 6, scale: 1.3 + pick() });
  });
  scatter(
    { west: -court.half + 2, east: court.half - 2, south: court.south + 2, north: court.north - 3 },
    1.9,
    3,
    (x, y, pick) => {
      const edge = fromPaving(x, y);
      // Nothing grows within 0.9 of the paving or 3.4 of a crystal. Flowers then fill a border up
      // to 2.6 from the paving, and grass takes the rest.
      if (edge < 0.9 || SPOTS.crystals.some(([atX, atY]) => Math.hypot(x - atX, y - atY) < 3.4)) return;
      maker.plant(any(edge < 2.6 ? beds : grass, pick), x, y, loose(pick));
    },
  );
}
