/*
 * Puts up the village and what lies around it, from houses and plaza to jetty, bridge, mill,
 * abbey, camp and farm. On the way it gathers circles of ground in use, and the function it
 * returns checks a place against them. The planting takes such a check, so the building has to
 * come first. Built models, lamps and effects take their full height, for which the terrain is
 * asked here, while props stand on the ground and take only a lift.
 */
import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { MAP_ORIGIN } from '#src/maps/const';
import { abbey } from '../../landscaping/buildings/abbey';
import { bridge } from '../../landscaping/buildings/bridge';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { pitRoof } from '../../landscaping/buildings/pitRoof';
import {
  bench,
  dryWallPiece,
  fence,
  haystack,
  lampPost,
  scarecrow,
  signpost,
  stall,
  well,
  woodpile,
} from '../../landscaping/buildings/props';
import { campfire, tent } from '../../landscaping/buildings/wilds';
import { windmill } from '../../landscaping/buildings/windmill';
import type { LandMaker, Stance } from '../../landscaping/LandMaker';
import type { LitModel } from '../../landscaping/light/LitModel';
import { LitShape } from '../../landscaping/light/LitShape';
import { cabbage, cornRow } from '../../landscaping/plants/crops';
import { broadleaf } from '../../landscaping/plants/trees';
import { type CottageLook, cottage, cottageLamp, footing } from '../../landscaping/village/cottage';
import { boardwalk, boat, flagpole, goods, walkLamp } from '../../landscaping/village/shore';
import { MORPH } from '../../landscaping/village/writeFlags';
import { randomFrom } from '../../randomFrom';
import type { WorldFiles } from '../../shapes/ModelMaker';
import type { Shape } from '../../shapes/Shape';
import { PLACES } from '../../tables/zones/places';
import { LAKE } from './lake';
import { ABBEY, BRIDGE, FIELDS, MILL, PIT } from './land';

const SOLID = COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE;
const FLOOR = COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY;

/** The village's houses; each door looks to the south before the house is turned. */
const HOUSES: readonly (CottageLook & { at: readonly [x: number, y: number]; turn: number })[] = [
  { seed: 11, size: [3.4, 2.5, 2.7], walls: 'linen', roof: 'dusk', trim: 'lake', at: [-5, 25], turn: 0.1 },
  { seed: 12, size: [2.8, 2.2, 2.6], walls: 'sand', roof: 'ember', trim: 'moss', at: [-22, 27], turn: 0.62 },
  { seed: 13, size: [3.2, 2.4, 2.7], walls: 'linen', roof: 'ember', trim: 'rose', at: [21, 15], turn: -1.05 },
  { seed: 14, size: [3, 2.3, 2.6], walls: 'sand', roof: 'night', trim: 'ember', at: [35, -8], turn: -1.5 },
  { seed: 15, size: [2.6, 2.1, 2.5], walls: 'linen', roof: 'lake', trim: 'dusk', at: [-45, -14], turn: -0.25 },
  { seed: 16, size: [2.6, 2.1, 2.5], walls: 'sand', roof: 'ember', trim: 'lake', at: [44, 19], turn: -0.12 },
  { seed: 17, size: [2.9, 2.2, 2.6], walls: 'linen', roof: 'hide', trim: 'moss', at: [-38, 32], turn: 0.3 },
  { seed: 18, size: [2.4, 2, 2.5], walls: 'linen', roof: 'dusk', trim: 'rose', at: [20, 42], turn: 1.35 },
];

const JETTY_LAMPS = [4, 18, 32];

/** Builds the village, and answers whether a place keeps so much room from everything that stands. */
export function buildWillowmere(maker: LandMaker, files: WorldFiles): (x: number, y: number, room: number) => boolean {
  const taken = [{ x: 0, y: 0, radius: 16 }];
  const { terrain } = maker;
  const keep = (x: number, y: number, radius: number) => taken.push({ x, y, radius });
  // Only a prop with a room is recorded. Others, such as lamp posts and fences, don't keep plants
  // away by themselves.
  const prop = (shape: Shape, x: number, y: number, stance: Stance & { room?: number } = {}) => {
    maker.prop(shape, x, y, stance);
    if (stance.room) keep(x, y, stance.room);
  };
  const one = (name: string, shape: Shape, texels: number, collisionMode = SOLID): LitModel => [
    { name, shape: new LitShape(shape, texels), collisionMode },
  ];

  for (const [i, { at, turn, ...look }] of HOUSES.entries()) {
    const [x, y] = at;
    const [w, d] = look.size;
    const house = cottage({ ...look, posts: 0.5 });
    // The house is set by the highest ground close to it, so that a slope doesn't come through its
    // floor, and the footing reaches down to the lowest ground a bit further out. With 12 and
    // 11.2, the footing is 1.5 tall.
    const [, ground] = terrain.rangeAround(x, y, 3);
    const [lowest] = terrain.rangeAround(x, y, 6);
    house.add(footing(look.size, ground + 0.7 - lowest));
    maker.build(one(`HOUSE${i}`, house, 144), [x, y, ground + 0.42], turn);
    // The lamp's place is given in the house's own axes and has to turn with the house. A point at
    // (0, -3), before the door, lands about 3 metres to the west when the turn is -1.5. The
    // chimney's smoke is turned in the same way.
    const [lampX, lampY, lampZ] = cottageLamp(look);
    const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
    maker.lamp([x + lampX * cos - lampY * sin, y + lampX * sin + lampY * cos, ground + lampZ], 6);
    // Somebody cooks in every other house.
    const [chimneyX, chimneyY] = [w * 0.55, d * 0.35];
    if (i % 2 === 0) {
      const top = ground + look.size[2] + d * 1.05 + 1.7;
      maker.effect('CHIMNEY', x + chimneyX * cos - chimneyY * sin, y + chimneyX * sin + chimneyY * cos, top);
    }
    keep(x, y, 6.5);
  }

  // Down into the cellars, and through the pass
  const [cellars, pass] = PLACES[1].gates;
  // Points the gatehouse's y axis outwards, from the root to the gate. A gate due east would get
  // -PI / 2, which is the turn written out for the pass.
  gatehouse(maker, cellars, Math.atan2(MAP_ORIGIN - cellars.x, cellars.y - MAP_ORIGIN));
  gatehouse(maker, pass, -Math.PI / 2);
  for (const gate of [cellars, pass]) keep(gate.x - MAP_ORIGIN, gate.y - MAP_ORIGIN, 6);

  // The plaza
  // No higher, or the camera of whoever turns around on the plaza ends up in its crown.
  const linden = broadleaf(31, { height: 8.5 });
  maker.plant(linden, -10, 9, { turn: 1 });
  prop(well(), 8.5, 9.5, { turn: 0.4 });
  for (const [x, y, turn] of [
    [-9, 5.4, 0.1],
    [-12.3, 8.5, 1.5],
    [13, 1, -1.4],
  ])
    prop(bench(), x, y, { turn });
  prop(stall('ember', 1), 14.5, 8, { turn: -1.05 });
  prop(stall('lake', 2), 4.5, 15.5, { turn: -0.1 });
  for (const [x, y, turn] of [
    [-7, -8, 1.1],
    [11.5, -5, 2.4],
    [-11, 14, -1],
    [10, 15, -2.2],
    [-31, -24, -0.7],
    [23, -34, 2.7],
    [31, 7.5, -1.6],
    [13, 42, 0],
    // On through the wood, they lead to the pass.
    [57, 11.5, -1.4],
    [83, 17.3, -1.3],
    [109, 25, -1.25],
    [135.7, 30.7, -1.45],
    [163, 30, -1.6],
    [189.3, 31.6, -1.35],
  ]) {
    prop(lampPost(), x, y, { turn });
    // The light hangs 0.72 metres from the post in the direction of its turn: for the first post,
    // at about (-6.67, -7.36).
    maker.lamp([x + 0.72 * Math.cos(turn), y + 0.72 * Math.sin(turn), terrain.heightAt(x, y) + 2.3], 8);
  }
  prop(signpost([0.1, -1.2, 2.6, 1.3]), 3.5, -9.5);
  prop(goods(1), 24, 6, { turn: 1 });
  prop(goods(2), 30, -13, { turn: 2 });
  prop(woodpile(1), 41, -10, { turn: 1.6 });
  prop(woodpile(2), -28, 30, { turn: 0.6 });

  // The jetty
  const way = -2.46;
  let [x, y] = [-42, -37];
  // Walks south-west in half metres until the ground is no higher than 10.85, just below the deck
  // at 10.95. This relies on the ground sinking along the line; the loop has no other end.
  while (terrain.heightAt(x, y) > LAKE + 0.85) {
    x += 0.5 * Math.cos(way);
    y += 0.5 * Math.sin(way);
  }
  // Turns metres along the jetty and metres to its left into a place. It starts from x and y as
  // the walk above leaves them, so it can't be used before that.
  const jetty = (reach: number, aside = 0) =>
    [x + reach * Math.cos(way) - aside * Math.sin(way), y + reach * Math.sin(way) + aside * Math.cos(way)] as const;
  const deck = LAKE + 0.95;
  keep(x, y, 9);
  // The same list sets the lanterns of the boardwalk, so lanterns and lights move together.
  for (const at of JETTY_LAMPS) {
    const [along, aside, high] = walkLamp(at);
    maker.lamp([...jetty(along, aside), deck + high], 7);
  }
  maker.build(one('JETTY', boardwalk(34, { lanterns: JETTY_LAMPS, drop: 7 }), 192, FLOOR), [x, y, deck], way);
  // Lies across the jetty 30 metres out, from 6 metres on one side to 6 on the other. It is a
  // centimetre higher, as two decks at one height would flicker where they overlap.
  maker.build(
    one('JETTY_END', boardwalk(12, { seed: 2, drop: 7 }), 96, FLOOR),
    [...jetty(30, -6), deck + 0.01],
    way + Math.PI / 2,
  );
  for (const [reach, aside, turn] of [
    [14, -2.6, 0.2],
    [24, 2.7, 3.3],
    [36.5, 3, 1.4],
  ]) {
    const [boatX, boatY] = jetty(reach, aside);
    // Taking off the height of the lake's bed makes the boats float at the water's level, however
    // deep it is below them.
    prop(boat(reach), boatX, boatY, { turn: way + turn, lift: LAKE + 0.06 - terrain.heightAt(boatX, boatY) });
  }
  for (const [kind, reach, aside] of [
    [MORPH.BANNER, 0, 2.2],
    [MORPH.PENNANT, 31.5, 7],
  ]) {
    const [poleX, poleY] = jetty(reach, aside);
    const lift = deck - terrain.heightAt(poleX, poleY);
    prop(flagpole(6, 7), poleX, poleY, { lift });
    const position = new THREE.Vector3(poleX, poleY, deck + 5.75);
    const rotation = new THREE.Quaternion().setFromAxisAngle(new THREE.Vector3(0, 0, 1), 0.7);
    // The cloth isn't part of the pole but an object of its own, so it needs its full height and
    // must be moved together with the pole.
    maker.put('animations', { objectId: kind, position, rotation });
  }

  const [bridgeX, bridgeY] = BRIDGE;
  // The lower of the two banks counts, so that neither end of the bridge hangs above its bank.
  const bank = Math.min(terrain.heightAt(bridgeX - 1, bridgeY + 12), terrain.heightAt(bridgeX + 1, bridgeY - 12));
  maker.build(bridge(25, 2), [bridgeX, bridgeY, bank + 0.05], 0.08);

  const [millX, millY] = MILL;
  maker.build(windmill(files), [millX, millY, terrain.heightAt(millX, millY) + 0.1], -0.75);
  keep(millX, millY, 7);
  const [abbeyX, abbeyY] = ABBEY;
  prop(abbey(), abbeyX, abbeyY, { turn: 0.5, lift: -0.3, room: 13, tone: 0.12 });

  const [pitX, pitY] = PIT.at;
  maker.build(one('PIT_ROOF', pitRoof(PIT.half[0] + 1.6, PIT.half[1] + 1.6), 128, SOLID), [pitX, pitY, LAKE + 3], 0);

  for (const [fireflyX, fireflyY] of [
    [-12, 6],
    [-70, -22],
    [26, -72],
    [-104, 34],
    [48, -152],
  ]) {
    maker.effect('FIREFLIES', fireflyX, fireflyY, terrain.heightAt(fireflyX, fireflyY) + 0.5);
  }

  // Somebody watches the herons where the marsh path ends.
  const [hideX, hideY] = [-131, 45];
  prop(campfire(), hideX, hideY, { room: 5 });
  maker.effect('CAMPFIRE', hideX, hideY, terrain.heightAt(hideX, hideY) + 0.1);
  maker.lamp([hideX, hideY, terrain.heightAt(hideX, hideY) + 0.8], 7);
  prop(tent('ember'), hideX - 4, hideY + 3, { turn: 0.9 });
  prop(bench(), hideX + 1.5, hideY - 2.4, { turn: 0.3 });

  farm(maker, prop);
  // Circles that only touch don't count. Around a house, with its radius of 6.5, a plant that
  // wants 2 metres is refused at a distance of 8 and allowed at 9. A negative room lets things
  // come closer.
  return (atX, atY, room) => taken.some((each) => Math.hypot(atX - each.x, atY - each.y) < each.radius + room);
}

function farm(maker: LandMaker, prop: (shape: Shape, x: number, y: number, stance?: Stance) => void): void {
  // One source of random numbers runs through all fields, so a draw added in one field changes
  // those after it. Nothing here claims a circle: isTilled in growWillowmere keeps other plants
  // off the fields.
  const random = randomFrom(9);
  for (const [i, { from, to, crop }] of FIELDS.entries()) {
    const [width, depth] = [to[0] - from[0], to[1] - from[1]];
    if (crop === 'wheat') {
      const rows = [1, 2, 3].map((seed) => cornRow(4, seed));
      for (let y = from[1] + 1.2; y < to[1] - 1; y += 0.85) {
        // A row is 4 long, and none starts in the last 4.5 metres, so rows don't run over the
        // field's edge.
        for (let x = from[0] + 1; x < to[0] - 4.5; x += 4)
          maker.plant(rows[Math.floor(random() * 3)], x, y, { tone: 0.2 * (random() - 0.5) });
      }
    } else {
      const heads = [1, 2, 3].map(cabbage);
      for (let y = from[1] + 1.4; y < to[1] - 1; y += 1.4) {
        for (let x = from[0] + 1.2; x < to[0] - 1; x += 1) {
          if (random() < 0.85)
            maker.plant(heads[Math.floor(random() * 3)], x, y, { turn: random() * 6, scale: 0.8 + 0.5 * random() });
        }
      }
    }
    const border = i === 1 ? dryWallPiece : fence;
    // Pieces are 8 long and the last one is shorter: a width of 20 gives 8, 8 and 4. A rest of 1
    // or less stays open. On the south side, the piece that would start at 8 is left out as the
    // way in.
    for (let x = 0; x < width - 1; x += 8) {
      for (const y of [from[1] - 0.6, to[1] + 0.6]) {
        // A gap to get in.
        if (y < from[1] && x > 6 && x < 14) continue;
        prop(border(Math.min(8, width - x), x + i), from[0] + x, y);
      }
    }
    for (let y = 0; y < depth - 1; y += 8) {
      for (const x of [from[0] - 0.2, to[0] + 0.2])
        prop(border(Math.min(8, depth - y), y + i + 50), x, from[1] + y, { turn: Math.PI / 2 });
    }
  }
  prop(scarecrow(), 44, 46, { turn: 0.4, scale: 1.45 });
  for (const [x, y, i] of [
    [66, 62, 1],
    [70, 57, 2],
    [104, 44, 3],
  ])
    prop(haystack(i), x, y, { scale: 0.85 + 0.1 * i });
}
