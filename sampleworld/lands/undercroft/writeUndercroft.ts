/*
 * Furnishes the cave in steps that share one maker: the rock, then pillars and arches, banners,
 * the light from above, and at last what grows. Positions are metres from the root, while gates
 * come in map coordinates and need MAP_ORIGIN taken off. Props and plants stand on the terrain and
 * take a lift above it; hung pieces, lamps and effects take their full height. So where a prop
 * must sit at a fixed height, the terrain's height is subtracted from its lift.
 */
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { MAP_ORIGIN } from '#src/maps/const';
import { encodeTexture, type Pixels } from '../../formats/textures/encodeTexture';
import { gatehouse } from '../../landscaping/buildings/gatehouse';
import { arch } from '../../landscaping/buildings/masonry';
import { lampPost } from '../../landscaping/buildings/props';
import { mushrooms } from '../../landscaping/buildings/wilds';
import { SHAFT_PATH } from '../../landscaping/ground/writeGround';
import type { LandMaker } from '../../landscaping/LandMaker';
import { LitShape } from '../../landscaping/light/LitShape';
import { StillSurface } from '../../landscaping/light/StillSurface';
import { reeds, tuft } from '../../landscaping/plants/meadow';
import { boulder, dapple } from '../../landscaping/plants/trees';
import { any, kinds, scatter } from '../../landscaping/scatter';
import { writeLand } from '../../landscaping/writeLand';
import { PALETTE, rampColour } from '../../palette';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { WorldFiles } from '../../shapes/ModelMaker';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import { PLACES } from '../../tables/zones/places';
import { caveWalls, crystals, dripstone } from './cave';
import { ISLET, POOL, UNDERCROFT, wallAt } from './land';

const FOLDER = '3DDATA/MAPS/UNDERCROFT';
const PILLARS = 10;
/**
 * Radius of the ring of pillars. It lies five metres inside the level floor of land.ts, whose
 * constant of the same name is 35; a ring wider than that would stand on uneven ground.
 */
const CLOISTER = 30;
/** As many as there are clans that may fly one. */
const BANNERS = 11;
const FROST = [0.35, 0.8, 1] as const;
const CHARM = [0.8, 0.45, 1] as const;

/** Writes the cellars of the old abbey, half under water, with a hole through which the day comes in. */
export const writeUndercroft = (folder: string) => writeLand(folder, UNDERCROFT, furnish);

function furnish(maker: LandMaker, files: WorldFiles): void {
  const { POLYGON, NOT_MOVEABLE } = COLLISION_MODE;
  maker.build(
    [{ name: 'CAVE', shape: new LitShape(caveWalls(), 448), collisionMode: POLYGON | NOT_MOVEABLE }],
    [0, 0, 0],
  );
  buildCloister(maker);
  hangBanners(maker, files);
  letLightIn(maker);
  grow(maker);
}

/**
 * The half step leaves the south open for the way in: pillar 0 stands at -72 degrees, about (9.3,
 * -23.5), and pillar 9 mirrors it at (-9.3, -23.5).
 */
const around = (i: number, radius: number) => {
  const angle = ((i + 0.5) / PILLARS) * 2 * Math.PI - Math.PI / 2;
  return { x: POOL.at[0] + radius * Math.cos(angle), y: POOL.at[1] + radius * Math.sin(angle), angle };
};

/** A walk under arches went around the pool. Some of it still does. */
function buildCloister(maker: LandMaker): void {
  const random = randomFrom(4);
  const { terrain } = maker;
  for (let i = 0; i < PILLARS; i++) {
    const { x, y, angle } = around(i, CLOISTER);
    // One height for each pillar, so the list has to grow with PILLARS. Those of 9 are whole and
    // get a capital; the others are broken off.
    const high = [9, 9, 4.5, 9, 9, 9, 2.6, 9, 9, 6][i];
    const pillar = box([0, 0, 0.3], [1.15, 1.15, 0.5], { paint: 'stone' });
    // Drums are stacked from the base's top at 0.8 as long as one starts below the height, so the
    // last one overshoots: 9 gives seven drums up to 9.55, where the capital begins, and 2.6 gives
    // two up to 3.3.
    for (let z = 0.8; z < high; z += 1.25) {
      const drum = tube(
        [
          { at: [0, 0, z], width: 0.86 },
          { at: [0, 0, z + 1.25], width: 0.84 },
        ],
        { sides: 8, paint: 'stone' },
      );
      pillar.add(
        drum
          .facet()
          .tone((random() - 0.5) * 0.2)
          .turn(0, 0, random()),
      );
    }
    if (high === 9) pillar.add(box([0, 0, 9.9], [1.2, 1.2, 0.35], { paint: 'stone', taper: 1.15 }).tone(0.08));
    maker.prop(dapple(pillar, random, 0.07), x, y, { turn: angle });
  }
  // Each number is the pillar where an arch starts; it ends at the next one. These pairs are all
  // whole, while an arch from pillar 2 would start on a stump.
  for (const i of [0, 3, 4, 7]) {
    const [from, to] = [around(i, CLOISTER), around(i + 1, CLOISTER)];
    const span = Math.hypot(to.x - from.x, to.y - from.y);
    const bow = arch(span - 1.6, span / 2 + 0.4, random, { thick: 0.8 });
    const lift = 9.4 + 1 - terrain.heightAt((from.x + to.x) / 2, (from.y + to.y) / 2);
    maker.prop(bow, (from.x + to.x) / 2, (from.y + to.y) / 2, {
      turn: Math.atan2(to.y - from.y, to.x - from.x),
      lift,
    });
  }
  // Steps lead across the water.
  for (let i = 0; i < 6; i++) {
    // The first stone lies on the bank, as the pool's edge is at y = -17, and the last about nine
    // metres from the islet's middle. The sine makes the row wind.
    const stone = boulder(i + 3, [1.15, 0.9, 0.45]);
    maker.plant(stone, -1 + 0.8 * i + 0.6 * Math.sin(i * 2), -18.5 + 3.1 * i, {
      turn: i,
      lift: 0.5 - terrain.heightAt(-1 + 0.8 * i, -18.5 + 3.1 * i),
    });
  }
  const [stairs, clanDoor, roadDoor] = PLACES[2].gates;
  gatehouse(maker, stairs, Math.PI);
  gatehouse(maker, clanDoor, -Math.PI / 2);
  gatehouse(maker, roadDoor, -Math.PI / 2);
  for (const { x, y } of [clanDoor, roadDoor])
    maker.lamp([x - MAP_ORIGIN - 3, y - MAP_ORIGIN, 4], 12, [1.2, 0.76, 0.32]);
  // Both posts turn their arms to the middle of the way, and the light hangs there too, at 3.57
  // instead of 4.2.
  for (const x of [-4.2, 4.2]) {
    maker.prop(lampPost(), x, -56, { turn: x > 0 ? Math.PI : 0 });
    maker.lamp([x * 0.85, -56, terrain.heightAt(x, -56) + 2.4], 15, [1.2, 0.76, 0.32]);
  }
}

/** Cloths between the pillars and on the walls; clans may put their own signs on them. */
function hangBanners(maker: LandMaker, files: WorldFiles): void {
  const picture = encodeTexture(paintBanner());
  for (let i = 0; i < BANNERS; i++) {
    // All banners start with the same picture, but each has a file of its own, 01 to 11, so that
    // one can change without the others.
    const texturePath = `${FOLDER}/CLANFLAG_DEFAULT${String(i + 1).padStart(2, '0')}.DDS`;
    files.set(texturePath, picture);
    // Spreads them along the northern wall, from 14.4 to 165.6 degrees in steps of about 15.
    // Dividing by BANNERS - 1 puts one at either end, and needs at least two banners.
    const angle = Math.PI * (0.08 + (0.84 * i) / (BANNERS - 1));
    const reach = wallAt(angle) * 0.93;
    const [x, y] = [reach * Math.cos(angle), reach * Math.sin(angle)];
    const rod = tube(
      [
        { at: [-1.5, 0, 0], width: 0.07 },
        { at: [1.5, 0, 0], width: 0.07 },
      ],
      { sides: 6, paint: 'gold', front: [0, 0, 1] },
    );
    for (const side of [-1.1, 1.1])
      rod.add(
        tube(
          [
            { at: [side, 0, 0], width: 0.03 },
            { at: [side, 0, 9], width: 0.03 },
          ],
          { sides: 4, paint: 'iron' },
        ),
      );
    const top = 9.5;
    const turn = angle + Math.PI / 2;
    maker.prop(rod, x, y, { turn, lift: top - maker.terrain.heightAt(x, y) });
    // They look into the hall, and their sign isn't mirrored there.
    const cloth = {
      vertices: [-1.3, 0, 0, 1.3, 0, 0, 1.3, 0, -4.16, -1.3, 0, -4.16],
      faces: [0, 2, 1, 0, 3, 2],
      uv: [[0, 0, 1, 0, 1, 1, 0, 1]],
    };
    maker.hang(
      {
        name: 'BANNER',
        shape: () => new StillSurface(cloth),
        collisionMode: COLLISION_MODE.NONE,
        useLightmap: false,
        material: { texturePath, twoSided: true },
      },
      [x, y, top],
      turn + Math.PI,
    );
  }
}

function paintBanner(): Pixels {
  // The picture has the cloth's proportions, 2.6 by 4.16 metres. The factor 1.6 on y further down
  // rests on this and keeps the moon round.
  const [width, height] = [160, 256];
  const data = new Uint8ClampedArray(4 * width * height).fill(255);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [((i % width) + 0.5) / width, (Math.floor(i / width) + 0.5) / height];
    const fold = 0.5 + 0.16 * Math.sin(19 * x + 2 * y) + 0.06 * Math.sin(41 * x);
    // The limits are parts of different lengths: 0.07 of 160 and 0.045 of 256 are both about 11
    // pixels, so the border is equally wide all around.
    const border = Math.min(x, 1 - x) < 0.07 || Math.min(y, 1 - y) < 0.045;
    const [dx, dy] = [x - 0.5, (y - 0.42) * 1.6];
    const moon = Math.hypot(dx, dy) < 0.27 && Math.hypot(dx + 0.1, dy + 0.06) > 0.23;
    const wave = [0.74, 0.81].some((at) => Math.abs(y - at - 0.012 * Math.sin(25 * x)) < 0.012 && Math.abs(dx) < 0.32);
    data.set(rampColour(border || moon || wave ? PALETTE.gold : PALETTE.lake, fold), 4 * i);
  }
  return { width, height, data };
}

function letLightIn(maker: LandMaker): void {
  // The sheets are translucent and cross each other. If they wrote depth, a nearer one could hide
  // those behind it.
  const material = {
    texturePath: SHAFT_PATH,
    alphaEnabled: true,
    twoSided: true,
    depthWriteEnabled: false,
    alpha: 0.4,
  };
  const [x, y] = ISLET;
  for (let i = 0; i < 4; i++) {
    // Each sheet is a bit narrower than the one before and turned 45 degrees further. As a sheet
    // reaches to both sides of the middle, four are enough for the whole circle.
    const [top, foot] = [9 - i * 0.7, 13 - i];
    const sheet = {
      vertices: [-top, 0, 31, top, 0, 31, foot, 0, 0, -foot, 0, 0],
      faces: [0, 2, 1, 0, 3, 2],
      uv: [[0, 0, 1, 0, 1, 1, 0, 1], new Array(8).fill(0.98)],
    };
    const piece = {
      name: `SHAFT${i}`,
      shape: () => new StillSurface(sheet),
      collisionMode: COLLISION_MODE.NONE,
      material,
    };
    maker.hang(piece, [x, y, 0.4], (i * Math.PI) / 4 + 0.3);
  }
  const sky = new Shape();
  for (let i = 0; i < 12; i++)
    sky.corner(14 * Math.cos((i / 12) * 6.28318), 14 * Math.sin((i / 12) * 6.28318), 0, 'frost', 1);
  // A fan of ten triangles from corner 0. Going from i + 1 back to i turns their faces downwards,
  // to whoever stands below.
  for (let i = 1; i < 11; i++) sky.faces.push(0, i + 1, i);
  const mesh = sky.toMesh();
  const day = new StillSurface({ ...mesh, uv: [mesh.uv![0], new Array(24).fill(0.98)] });
  maker.hang({ name: 'DAYLIGHT', shape: () => day, collisionMode: COLLISION_MODE.NONE }, [x, y, 34]);
}

function grow(maker: LandMaker): void {
  const land = maker.terrain;
  const random = randomFrom(7);
  const glow = (x: number, y: number, high: number, reach: number, light: readonly [number, number, number]) =>
    maker.lamp([x, y, land.heightAt(x, y) + high], reach, light);

  maker.prop(crystals(1, 'frost', 5.6, 9), ISLET[0] - 1.4, ISLET[1] + 2.2);
  glow(ISLET[0], ISLET[1] + 2, 3, 16, FROST);
  // The pool throws the day back at the cloister: without it, a pillar would be as dark on all its sides.
  glow(ISLET[0], ISLET[1], 9, 75, [0.75, 1.1, 1.1]);

  maker.effect('FIREFLIES', ISLET[0], ISLET[1], 1.5);
  const clusters = 15;
  for (let i = 0; i < clusters; i++) {
    // The jitter stays below 0.3 and the step is about 0.42, so neighbours keep their order and
    // some distance.
    const angle = (i / clusters) * 6.28 + 0.3 * random() + 0.25;
    const reach = wallAt(angle) * (0.72 + 0.17 * random());
    const [x, y] = [reach * Math.cos(angle), reach * Math.sin(angle)];
    if (Math.abs(x) < 9 && y < 0) continue;
    const isCrystal = i % 3 === 0;
    if (isCrystal) maker.prop(crystals(i, 'charm', 2.6 + 2 * random()), x, y);
    else
      for (let k = 0; k < 3; k++)
        maker.plant(mushrooms(i + k, 'frost', 0.8 + 0.5 * random()), x + 3 * random(), y + 3 * random());
    glow(x, y, 1.8, 15, isCrystal ? CHARM : FROST);
  }
  const [teeth, spikes] = [
    kinds(4, (seed) => dripstone(seed, 3 + seed, true)),
    kinds(4, (seed) => dripstone(seed, 1.4 + 0.7 * seed, false)),
  ];
  for (let i = 0; i < 40; i++) {
    const angle = random() * 6.28;
    const part = 0.45 + 0.42 * random();
    const [x, y] = [wallAt(angle) * part * Math.cos(angle), wallAt(angle) * part * Math.sin(angle)];
    // The roof is taken in three steps, lower towards the wall: a part of 0.7 gives 21, and the
    // stone is set at 22.5.
    const roof = part > 0.8 ? 17.5 : part > 0.62 ? 21 : 24;
    // Not solid: whoever appears below one would be put on top of it.
    maker.plant({ soft: any(teeth, random) }, x, y, { lift: roof + 1.5 - land.heightAt(x, y), turn: angle });
  }
  const rocks = kinds(5, (seed) => boulder(seed + 30, [1.1, 0.9, 0.8]));
  const [ferns, rushes] = [
    kinds(3, (seed) => tuft(seed, { paint: 'moss', height: 0.55 })),
    kinds(2, (seed) => reeds(seed, { height: 1.3 })),
  ];
  scatter(land, 5.5, 3, (x, y, pick) => {
    const out = Math.hypot(x, y) / wallAt(Math.atan2(y, x));
    const pool = Math.hypot(x - POOL.at[0], y - POOL.at[1]);
    if (out > 0.97 || (Math.abs(x) < 5 && y < -20)) return;
    // A failed draw falls through to the next case. At 23 metres from the pool's middle, 40 in 100
    // places get reeds and the others ferns; at 20 metres, a place without reeds stays empty
    // unless it is on the islet. Near the wall no later case fits, so what fails here stays bare.
    if (out > 0.8 && pick() < 0.62)
      maker.plant(pick() < 0.3 ? { solid: any(spikes, pick) } : any(rocks, pick), x, y, {
        turn: pick() * 6,
        scale: 0.7 + 1.4 * pick(),
      });
    else if (Math.abs(pool - POOL.radius) < 3 && pick() < 0.4)
      maker.plant(any(rushes, pick), x, y, { turn: pick() * 6 });
    else if ((pool < CLOISTER + 6 && pool > POOL.radius) || Math.hypot(x - ISLET[0], y - ISLET[1]) < 6)
      maker.plant(any(ferns, pick), x, y, { turn: pick() * 6 });
  });
}
