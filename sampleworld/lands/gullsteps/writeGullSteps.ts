/*
 * Furnishes the rock: gatehouse, lighthouse, keeper's house and pier, then small props and lamps,
 * and last the plants. Places are written from the rock's middle, and ROCK is added wherever the
 * maker is called, either by put or by hand. Models and lamps need an absolute height, so they ask
 * the terrain, while props stand on the ground unless a lift is given. The planting relies on
 * outward and isWild to keep the way and the light's surroundings free.
 */
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { lampPost, woodpile } from '../../landscaping/buildings/props';
import type { LandMaker, Stance } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { flowers, tuft } from '../../landscaping/plants/meadow';
import { boulder, bush, pine } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { beam, door, window } from '../../landscaping/village/carpentry';
import { cottage, footing } from '../../landscaping/village/cottage';
import { boardwalk, boat, goods } from '../../landscaping/village/shore';
import { writeLand } from '../../landscaping/writeLand';
import { ease } from '../../maths';
import { randomFrom } from '../../randomFrom';
import type { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { PLACES } from '../../tables/zones/places';
import { GULL_STEPS, isWild, LIGHT, outward, ROCK } from './land';

/**
 * Top of the striped tower; the gallery, lamp and roof are added above it.
 */
const HEIGHT = 15;
const SOLID = COLLISION_MODE.POLYGON | COLLISION_MODE.NOT_MOVEABLE;

/** Writes the rock in the lake on which the ferries' light stands. */
export const writeGullSteps = (folder: string) => writeLand(folder, GULL_STEPS, furnish);

function furnish(maker: LandMaker): void {
  // Takes a point from the rock's middle and gives the absolute height of the terrain there.
  const ground = (x: number, y: number) => maker.terrain.heightAt(ROCK[0] + x, ROCK[1] + y);
  const put = (shape: Shape, x: number, y: number, stance?: Stance) =>
    maker.prop(shape, ROCK[0] + x, ROCK[1] + y, stance);

  const [gate] = PLACES[7].gates;
  gatehouse(maker, gate, Math.PI);
  const [x, y] = LIGHT;
  // The tower stands 7 north of the end of the steps. Its door faces -y, so whoever comes up
  // arrives in front of it.
  maker.build(
    [{ name: 'LIGHTHOUSE', shape: new LitShape(lighthouse(), 256), collisionMode: SOLID }],
    [ROCK[0] + x, ROCK[1] + y + 7, ground(x, y + 7)],
  );
  const size = [2.8, 2.2, 2.6] as const;
  const house = cottage({ seed: 71, size, walls: 'linen', roof: 'ember', trim: 'lake', posts: 0.5 });
  const [houseX, houseY] = [ROCK[0] + x - 11, ROCK[1] + y + 3];
  // The floor lies 0.3 above the highest ground within 3, so the slope does not come through it.
  const floor = maker.terrain.rangeAround(houseX, houseY, 3)[1] + 0.3;
  // The footing reaches 0.3 below the lowest ground within 6. With a highest point of 12 and a
  // lowest of 10.5, the floor is at 12.3 and the depth 2.1, which ends at 10.2.
  house.add(footing(size, floor + 0.3 - maker.terrain.rangeAround(houseX, houseY, 6)[0]));
  maker.build(
    [{ name: 'KEEPER', shape: new LitShape(house, 160), collisionMode: SOLID }],
    [houseX, houseY, floor],
    0.7,
  );
  const pier = boardwalk(26, { seed: 9, drop: 5, lanterns: [20] });
  // The turn to the right makes what was built along x run south, out into the lake. The height is
  // fixed, as the bed under the pier falls away.
  maker.build(
    [
      {
        name: 'PIER',
        shape: new LitShape(pier, 128),
        collisionMode: COLLISION_MODE.POLYGON | COLLISION_MODE.HEIGHT_ONLY,
      },
    ],
    [ROCK[0] - 4, ROCK[1] - 116, 10.95],
    -Math.PI / 2,
  );
  // Taking off the height of the bed leaves the boat at 10.06, however deep the lake is there.
  put(boat(2), -1.2, -133, { turn: 1.4, lift: 10.06 - ground(-1.2, -133) });
  put(goods(3), -10.3, -113, { turn: 1 });
  put(woodpile(3), x - 6, y - 1, { turn: 0.4 });
  for (const [atX, atY] of [
    [-9, -104],
    [27, -52],
    [-10, 0],
  ]) {
    put(lampPost(), atX, atY);
    // The light hangs 0.7 beside the post, and unlike the prop it needs the ground's height added.
    maker.lamp([ROCK[0] + atX + 0.7, ROCK[1] + atY, ground(atX, atY) + 2.3], 8);
  }
  grow(maker);
}

/** White and red; its lamp burns day and night. */
function lighthouse(): Shape {
  // The door and the windows draw from this one stream in turn, so another order changes how they
  // look.
  const random = randomFrom(3);
  // Distance of the wall from the axis: 3 at the bottom, 1.9 at HEIGHT. Door and windows use it
  // too, so they follow the wall if the taper changes.
  const width = (z: number) => 3 - (1.1 * z) / HEIGHT;
  const shape = tube(
    [
      { at: [0, 0, -1.5], width: 3.5 },
      { at: [0, 0, 0.6], width: 3.4 },
    ],
    { sides: 12, paint: 'stone' },
  ).facet();
  const bands = 5;
  for (let i = 0; i < bands; i++) {
    // Each band is 2.9 high, the first from 0.5 to 3.4. Neighbours get the same width where they
    // meet, so the wall has no ledges.
    const [low, high] = [i, i + 1].map((at) => 0.5 + (at / bands) * (HEIGHT - 0.5));
    shape.add(
      tube(
        [
          { at: [0, 0, low], width: width(low) },
          { at: [0, 0, high], width: width(high) },
        ],
        { sides: 12, paint: i % 2 ? 'ember' : 'snow' },
      ).facet(),
    );
  }
  shape.add(
    tube(
      [
        { at: [0, 0, HEIGHT], width: 2.7 },
        { at: [0, 0, HEIGHT + 0.25], width: 2.8 },
      ],
      { sides: 12, paint: 'stone' },
    ).facet(),
  );
  // The lamp room starts 0.05 inside the gallery's floor and ends 0.1 inside the roof, which
  // leaves no slit at either end.
  shape.add(
    tube(
      [
        { at: [0, 0, HEIGHT + 0.2], width: 1.25 },
        { at: [0, 0, HEIGHT + 2.4], width: 1.25 },
      ],
      { sides: 8, paint: 'lamp' },
    ).facet(),
  );
  shape.add(
    tube(
      [
        { at: [0, 0, HEIGHT + 2.3], width: 1.9 },
        { at: [0, 0, HEIGHT + 3.9], width: 0.12 },
      ],
      { sides: 8, paint: 'ember' },
    ).facet(),
  );
  // Each step adds one rail and only the post at its start, since the next step brings the other.
  // The last rail comes back to the first post. At 2.6 the railing stays within the gallery's 2.7.
  for (let i = 0; i < 12; i++) {
    const [from, to] = [i, i + 1].map((at) => [
      2.6 * Math.cos((at / 12) * 6.28318),
      2.6 * Math.sin((at / 12) * 6.28318),
    ]);
    shape.add(beam([from[0], from[1], HEIGHT + 1.2], [to[0], to[1], HEIGHT + 1.2], 'iron', 0.04));
    shape.add(beam([from[0], from[1], HEIGHT + 0.2], [from[0], from[1], HEIGHT + 1.2], 'iron', 0.04));
  }
  // The flat sides of the tower lie a little nearer the axis than its corners, hence the 0.97. The
  // door ends up at about y -2.99.
  shape.add(
    door('lake', random)
      .scale(1.1)
      .move(0, -width(1) * 0.97 - 0.15, 0.5),
  );
  for (const [turn, z] of [
    [0, 6],
    [2.1, 4],
    [4.2, 9],
    [0.5, 11],
  ]) {
    // Moved out to the wall first and then turned about the tower's axis, which carries the window
    // around it. The other order would leave them all on the south side.
    shape.add(
      window(0.6, 0.8, undefined, random)
        .move(0, -width(z) * 0.97 - 0.03, z)
        .turn(0, 0, turn),
    );
  }
  return shape;
}

function grow(maker: LandMaker): void {
  const rocks = kinds(5, (seed) => boulder(seed + 10, [1.2, 1, 0.85]));
  const grass = kinds(5, (seed) => tuft(seed + 10));
  // The colours are looked up by seed - 1, so the number of kinds must not exceed the number of
  // colours.
  const blooms = kinds(3, (seed) => flowers(seed, (['heather', 'snow', 'gold'] as const)[seed - 1]));
  const bushes = kinds(3, (seed) => bush(seed + 10, { size: 0.6 }));
  const pines = kinds(2, (seed) => pine(seed + 10, { height: 6 + seed }));
  scatter({ west: -80, south: -160, east: 80, north: 160 }, 4.2, 1, (x, y, random) => {
    const out = outward(x, y);
    // How far the point is from the nearest terrace edge. The four numbers repeat those of
    // TERRACES in land.ts and have to change with them.
    const edge = Math.min(...[0.9, 0.7, 0.5, 0.3].map((at) => Math.abs(out - at)));
    // The default scale draws a random number only when none is passed, so adding or removing a
    // scale shifts the draws that follow.
    const put = (plant: Parameters<LandMaker['plant']>[0], scale = 0.8 + 0.5 * random()) =>
      maker.plant(plant, ROCK[0] + x, ROCK[1] + y, { turn: random() * 6.28, scale });
    if (out > 1.12) return;
    // Boulders gather on the terrace edges, with 1.5 of room to the way.
    if (edge < 0.035 && isWild(x, y, 1.5) && random() < 0.55) put(any(rocks, random), 0.6 + 1.2 * random());
    else if (out > 0.97 && random() < 0.12) put(any(rocks, random), 0.5 + random());
    else if (out < 0.9 && isWild(x, y, 0) && random() < 0.5 * ease(0.02, 0.06, edge)) {
      // Of these plants 62 in 100 are grass, 23 flowers, 9 bushes and 6 pines; where a pine lacks
      // its room of 3, grass takes its place.
      const pick = random();
      put(
        any(
          pick < 0.62 ? grass : pick < 0.85 ? blooms : pick < 0.94 ? bushes : isWild(x, y, 3) ? pines : grass,
          random,
        ),
      );
    }
  });
}
