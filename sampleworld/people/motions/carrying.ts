import type { FightingStyle } from '../../tables/motions';
import { type Pose, partOf, STANDING } from './poses';

/** Where the arms hold each kind of weapon between fights, and where once their owner sits on the ground. */
const HOLDS: Readonly<Record<FightingStyle, readonly [standing: string, seated?: string]>> = {
  HANDS: [''],
  ONEHAND: ['rSwing 6  rOut 17  rElbow 42  lSwing 4  lOut 16  lElbow 36'],
  // Over the shoulder.
  TWOHAND: ['rSwing 16  rOut 3  rElbow 122  rRoll -22', 'rSwing 44  rOut 3  rElbow 100  rRoll -24'],
  // Upright; in sitting, its foot on the ground in front.
  SPEAR: ['rSwing 6  rOut 4  rElbow 80  rRoll -24', 'rSwing 52  rOut 8  rElbow 92  rRoll -16'],
  STAFF: ['rSwing 6  rOut 4  rElbow 80  rRoll -24', 'rSwing 52  rOut 8  rElbow 92  rRoll -16'],
  BOW: ['lSwing 6  lOut 12  lElbow 50  lRoll -20', 'lSwing 52  lOut 8  lElbow 92  lRoll -16'],
  GUN: ['rSwing 4  rOut 15  rElbow 56'],
  WAND: ['rSwing 8  rOut 15  rElbow 64'],
  CLAWS: ['rSwing 2  rOut 19  rElbow 44  lSwing 2  lOut 19  lElbow 44'],
};

/** Of what an empty arm would do, a laden one still does so much. */
const PLAY = 0.3;
/** How low the hips are in sitting. */
const SEAT = -0.745;

/** The same movement with a weapon in hand. */
export function carrying(style: FightingStyle, move: (part: number) => Partial<Pose>): (part: number) => Pose {
  const [standing, seated] = HOLDS[style].map((hold = '') => partOf(hold));
  return (part) => {
    const pose = { ...STANDING, ...move(part) };
    const sunk = Math.max(0, pose.hipUp / SEAT) ** 2;
    for (const [key, held] of Object.entries(standing) as [keyof Pose, number][]) {
      const upright = held + PLAY * (pose[key] - STANDING[key]);
      pose[key] = upright + sunk * ((seated?.[key] ?? pose[key]) - upright);
    }
    return pose;
  };
}
