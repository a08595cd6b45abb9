/*
 * Turns dressed villager figures into shambling dead with the avatar's rigs. Two figures share
 * face, hands and feet and differ in clothes, hair and gender, and zombie() gives either one the
 * same motions. It recolours the dressed shape and builds each motion around one groping stance,
 * so that string sets the posture for all of them.
 */
import type { Paint } from '../../palette';
import { AVATAR_RIGS } from '../../people/avatarRigs';
import { film } from '../../people/film';
import { WALK_CYCLE, walk } from '../../people/motions/gaits';
import { partOf, poseOf, through } from '../../people/motions/poses';
import { BLOW, wave } from '../../rigs/timing';
import type { Npc } from '../Npc';
import { dress, type Figure } from '../villager';

/** Head awry, arms stretched out. */
const GROPING = 'lean 12  nod 6  headTilt 20  lSwing 82  rSwing 70  lOut 6  rOut 10  lElbow 8  rElbow 16  lWrist -30';
/**
 * Paints that aren't listed here stay as they are. The bare sleeves and hands are painted 'skin'
 * too, so they change along with the face.
 */
const PALLOR: Partial<Record<Paint, Paint>> = { skin: 'meadow', blush: 'moss', lips: 'dusk', eyeWhite: 'lamp' };

const RAGS = {
  face: { iris: 'irisGold', brows: 'raven', open: 1.25, stern: 1, smile: 0 },
  hands: { sleeve: 'skin', hand: 'skin' },
  feet: { boot: 'hide', sole: 'ink', cuff: 'moss', height: 0.2 },
} as const;
const FERRYMAN: Figure = {
  ...RAGS,
  gender: 'male',
  hair: 2,
  body: { shirt: 'earth', vest: 'night', trousers: 'hide', belt: 'ash', buckle: 'iron', hem: 0.26, slit: 0.16 },
};
const BRIDE: Figure = {
  ...RAGS,
  gender: 'female',
  hair: 12,
  body: { shirt: 'silver', trousers: 'dusk', belt: 'moss', buckle: 'iron', hem: 0.5, slit: 0.16, trim: 'moss' },
};

export const drownedMan = (pace: number): Npc => zombie(FERRYMAN, pace);
export const drownedWoman = (pace: number): Npc => zombie(BRIDE, pace);

/** Somebody whom the lake has given back. */
function zombie(figure: Figure, pace: number): Npc {
  // The rig follows the figure's gender, so the clothes and the bones fit each other.
  const rig = AVATAR_RIGS[figure.gender];
  const stance = poseOf(GROPING);
  const once = (seconds: number, way: string) => ({ seconds, pose: through(way, GROPING) });
  // The arms go up to 150 and 140 at 35% and come down by 55%. The blow at 0.52 lands just before
  // the end of that downswing.
  const swipe = `0% lean 12  35% lean -10  lSwing 150  rSwing 140  55% STEP_IN  lean 32  lSwing 50  rSwing 44  100% lean 12`;
  return {
    rig,
    shape() {
      const shape = dress(figure);
      for (const corner of shape.corners) corner.paint = PALLOR[corner.paint] ?? corner.paint;
      return shape;
    },
    acts: {
      STOP: film(rig, {
        seconds: 3,
        loops: true,
        pose: (part) => ({ ...stance, tilt: 6 * wave(part), headTilt: 16 + 8 * wave(part, -0.15) }),
      }),
      RUN: film(rig, {
        seconds: WALK_CYCLE / pace,
        loops: true,
        // Order matters: the groping fields replace those of the walk, the legs keep walking, and
        // the sway goes on top.
        pose: (part) => ({ ...walk(part), ...partOf(GROPING), tilt: 9 * wave(part) }),
      }),
      ATTACK: film(rig, { ...once(1.3, swipe), events: [[0.52, BLOW]] }),
      HIT: film(rig, once(0.5, '0% lean 12  35% STAGGER  100% lean 12')),
      DIE: film(rig, once(1.4, '0% lean 12  25% STAGGER  65% LYING  lean 10  100% LYING')),
    },
  };
}
