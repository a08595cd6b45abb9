/*
 * Makes a windmill from two models, a tower that blocks the way and sails that don't, and writes
 * the motion that turns the sails into the given files. The sails are built around their own
 * origin, since they are placed at the hub and turn about it. Tower parts that sit against the
 * wall take their distance from one width function, so that they follow its taper.
 */
import * as THREE from 'three';
import { COLLISION_MODE } from '#src/loaders/models/ModelList';
import { CHANNEL_TYPE, MotionChannel } from '#src/loaders/models/MotionChannel';
import { encodeMotion } from '../../formats/models/encodeMotion';
import { randomFrom } from '../../randomFrom';
import { box } from '../../shapes/box';
import type { WorldFiles } from '../../shapes/ModelMaker';
import type { Place } from '../../shapes/Place';
import { Shape } from '../../shapes/Shape';
import { tube } from '../../shapes/tube';
import type { LitModel } from '../light/LitModel';
import { LitShape } from '../light/LitShape';
import { beam, door, shingles, window } from '../village/carpentry';

const TURN_PATH = '3DDATA/MAPS/WILLOWMERE/MILL_TURN.QMO';
const FRAMES = 60;
const SIDES = 8;
const HEIGHT = 8.4;
/**
 * In front of the tower, at the outer end of the axle that tower() adds at the same height.
 */
const HUB = new THREE.Vector3(0, -2.75, HEIGHT + 0.9);

/**
 * Distance from the middle to a corner of the wall: 3.1 at the ground, 1.95 at the top.
 */
const widthAt = (z: number) => 3.1 - (1.15 * z) / HEIGHT;

/** A windmill whose sails turn; they face -y. */
export function windmill(files: WorldFiles): LitModel {
  const turn = new MotionChannel(CHANNEL_TYPE.Rotation, 0);
  const axis = new THREE.Vector3(0, 1, 0);
  // Steps of 6 degrees, the last at 354: a frame at 360 would repeat the first and make the sails
  // pause. At 4 frames a second a turn takes 15 seconds.
  for (let i = 0; i < FRAMES; i++)
    turn.frames.push(new THREE.Quaternion().setFromAxisAngle(axis, (i / FRAMES) * 2 * Math.PI));
  files.set(TURN_PATH, encodeMotion({ fps: 4, frameCount: FRAMES, channels: [turn] }));
  const { POLYGON, NOT_MOVEABLE, NONE } = COLLISION_MODE;
  return [
    { name: 'MILL', shape: new LitShape(tower(), 224), collisionMode: POLYGON | NOT_MOVEABLE },
    { name: 'MILL_SAILS', shape: new LitShape(sails(), 64), collisionMode: NONE, position: HUB, animPath: TURN_PATH },
  ];
}

function tower(): Shape {
  const random = randomFrom(4);
  // The height 1.5 comes twice, first 0.14 wider, which gives the stone base a ledge.
  const rings = [-0.6, 1.5, 1.5, HEIGHT * 0.55, HEIGHT].map((z, i) => ({
    at: [0, 0, z] as const,
    width: widthAt(z) + (i < 2 ? 0.14 : 0),
  }));
  const shape = tube(rings, { sides: SIDES, paint: 'linen' }).paint(({ z }) => (z < 1.6 ? 'stone' : 'linen'));
  shape.facet();
  for (let i = 0; i < shape.corners.length; i += 3) {
    // Goes by the lowest corner of a face, so a face has one paint throughout: the base reaches
    // down to -0.6 and is stone, while the ledge at 1.5 is linen.
    const low = Math.min(...shape.corners.slice(i, i + 3).map(({ place }) => place.z)) < 1;
    for (const corner of shape.corners.slice(i, i + 3)) corner.paint = low ? 'stone' : 'linen';
  }
  // A place on an edge of the tower, slightly outside the wall. The half step puts the flat sides,
  // not the edges, towards the axes, where door and windows go.
  const corner = (i: number, z: number, out = 0.03): Place => {
    const angle = ((i + 0.5) / SIDES) * 2 * Math.PI;
    return [(widthAt(z) + out) * Math.cos(angle), (widthAt(z) + out) * Math.sin(angle), z];
  };
  for (let i = 0; i < SIDES; i++) {
    shape.add(beam(corner(i, 1.5), corner(i, HEIGHT), 'oak', 0.1));
    for (const z of [1.58, HEIGHT * 0.55, HEIGHT - 0.15]) shape.add(beam(corner(i, z), corner(i + 1, z), 'oak', 0.09));
    const half = 2.75 * Math.sin(Math.PI / SIDES);
    const roof = shingles(
      [half, 0.05],
      [-2.75 * Math.cos(Math.PI / SIDES), HEIGHT - 0.1],
      [-0.05, HEIGHT + 3.1],
      'ember',
      random,
    );
    // Each piece is built facing -y; the extra quarter turn brings the first one to +x, and the
    // rest follow side by side.
    shape.add(roof.turn(0, 0, (i / SIDES) * 2 * Math.PI + Math.PI / 2));
  }
  // A flat side lies nearer to the middle than its corners, by this factor of 0.92. Without it the
  // door would float in front of the wall.
  const face = Math.cos(Math.PI / SIDES);
  shape.add(
    door('lake', random)
      .scale(1.1)
      .move(0, -widthAt(0.6) * face - 0.12, 0),
  );
  for (const [side, z] of [
    [0, 5.2],
    [2, 3.6],
    [4, 5.4],
    [6, 3.2],
  ]) {
    const pane = window(0.75, 0.95, undefined, random).move(0, -widthAt(z) * face - 0.04, z);
    // Two sides are a quarter turn, so the windows look to -y, +x, +y and -x.
    shape.add(pane.turn(0, 0, (side / SIDES) * 2 * Math.PI));
  }
  shape.add(box([0, -2.1, HEIGHT + 0.9], [0.2, 0.75, 0.2], { paint: 'oak' }));
  return shape;
}

function sails(): Shape {
  const shape = tube(
    [
      { at: [0, -0.35, 0], width: 0.12 },
      { at: [0, 0.3, 0], width: 0.34 },
    ],
    { sides: 8, paint: 'oak', front: [0, 0, 1] },
  );
  for (let i = 0; i < 4; i++) {
    const sail = beam([0, 0, 0], [0, 0, 6], 'oak', 0.085);
    for (let z = 1.1; z < 6; z += 0.7) sail.add(beam([0, -0.02, z], [1.25, 0.12, z], 'ash', 0.03));
    sail.add(beam([1.25, 0.12, 1.1], [1.25, 0.12, 5.9], 'ash', 0.035));
    const cloth = new Shape();
    for (const [x, y, z] of [
      [0.1, 0, 1.1],
      [1.2, 0.1, 1.1],
      [1.2, 0.1, 5.85],
      [0.1, 0, 5.85],
    ]) {
      cloth.corner(x, y - 0.06, z, 'linen', 0.72);
    }
    cloth.quad(0, 1, 2, 3);
    // The back lies 0.02 behind the front, so that the two don't flicker through each other.
    sail.add(cloth, cloth.copy().flip().move(0, 0.02, 0).tone(-0.15));
    // Turned about y, the axis of the motion, so the four sails stay in one plane as they go
    // round.
    shape.add(sail.turn(0, (i * Math.PI) / 2, 0));
  }
  return shape;
}
