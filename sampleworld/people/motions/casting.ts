/*
 * Supplies the motions for using skills, in two stages: a beginning moves from a ready stance into
 * a gathered or wound-up pose, and an action picks up from that pose, strikes and returns to
 * ready. The poses where the stages meet are shared texts, so that the body doesn't jump between
 * them. A skill number is looked up by name and answered with a motion built once at load.
 */
import { SKILL_MOTIONS } from '../../tables/motions';
import type { Motion } from './avatarMotion';
import { through } from './poses';

/** The frame event at which a skill strikes. */
const IMPACT = 34;

/** Where the two beginnings end, and the actions take over. */
const GATHERED = `FEET_APART  hipUp -0.12  hipAhead -0.04  lean 6  nod 8  turn 30  look -20
  lSwing 34  lOut 8  lElbow 112  lRoll 20  rSwing 24  rOut 26  rElbow 72`;
const WOUND_UP = `FEET_APART  hipUp -0.16  hipAhead -0.06  hipTurn -20  turn -56  look 50  lean 4
  rSwing 50  rOut 78  rElbow 74  lSwing 62  lOut -10  lElbow 60`;
const READY = 'FEET_APART  rSwing 22  rOut 22  rElbow 70  lSwing 22  lOut 22  lElbow 56';

/** A beginning and its action meet the server's blow, 0.7 seconds after the announcement. */
const beginning = (pose: string): Motion => ({ seconds: 0.4, pose: through(`0% ${READY} 100% ${pose}`) });
/**
 * The strike is announced at 0.32 of 0.75 seconds, 0.24 seconds in, just before the frames of full
 * reach at 34 to 40%. The from pose must be the one in which the preceding beginning ended. READY
 * as the second argument fills in what a frame leaves out.
 */
const action = (from: string, way: string): Motion => ({
  seconds: 0.75,
  events: [[0.32, IMPACT]],
  pose: through(`0% ${from} ${way} 100% ${READY}`, READY),
});

/**
 * These objects are shared between all callers, so a returned motion must not be altered.
 */
const CASTS: Readonly<Record<keyof typeof SKILL_MOTIONS, Motion>> = {
  GATHER: beginning(GATHERED),
  WIND_UP: beginning(WOUND_UP),
  THROW: action(
    GATHERED,
    `
      34%  STEP_IN  lean 14  turn -34  look 30  lSwing 94  lOut 16  lElbow 4  lWrist -40  rSwing -12  rOut 44  rElbow 60
      66%  STEP_IN  lean 11  turn -28  look 26  lSwing 90  lOut 18  lElbow 10  lWrist -30  rSwing -6  rOut 42  rElbow 60
    `,
  ),
  BLESS: action(
    GATHERED,
    `
      38%  lean -12  nod -18  hipUp -0.02  lSwing 140  lOut 44  lElbow 14  rSwing 84  rOut 50  rElbow 30  rToes 22
      70%  lean -9  nod -14  hipUp -0.03  lSwing 128  lOut 52  lElbow 20  rSwing 74  rOut 54  rElbow 34  rToes 14
    `,
  ),
  BRACE: action(
    GATHERED,
    `
      36%  hipUp -0.22  lean -8  nod -14  lSwing 6  lOut 62  lElbow 96  rSwing 6  rOut 62  rElbow 96
      70%  hipUp -0.2  lean -5  nod -10  lSwing 8  lOut 56  lElbow 100  rSwing 8  rOut 56  rElbow 100
    `,
  ),
  LOW_CUT: action(
    WOUND_UP,
    `
      38%  STEP_IN  lAhead 0.46  hipAhead 0.22  hipUp -0.32  hipTurn 14  lean 30  nod -22  turn 26  look -20
           rSwing 66  rOut -6  rElbow 8  rWrist -64  lSwing -24  lOut 50
      62%  STEP_IN  lAhead 0.46  hipAhead 0.2  hipUp -0.28  hipTurn 20  lean 24  nod -18  turn 52  look -42
           rSwing 70  rOut -40  rElbow 26  rWrist -56  lSwing -28  lOut 46
    `,
  ),
  SWEEP: action(
    WOUND_UP,
    `
      20%  hipUp -0.2  hipTurn -10  turn -30  look 28  rSwing 40  rOut 82  rElbow 10  rWrist -70  lOut 60
      40%  STEP_IN  hipUp -0.22  hipTurn 16  turn 30  look -20  rSwing 86  rOut 0  rElbow 4  rWrist -74  lSwing -10  lOut 72
      66%  STEP_IN  hipUp -0.18  hipTurn 30  turn 72  look -50  rSwing 80  rOut -40  rElbow 24  rWrist -66  lSwing -30  lOut 64
    `,
  ),
};

/** What people do when they use a skill; it is the same with any weapon. */
export function castingMotion(number: number): Motion {
  // With no match the empty array leaves name undefined, which the next line turns into an error.
  const [name] = Object.entries(SKILL_MOTIONS).find(([, each]) => each === number) ?? [];
  if (!name) throw new RangeError(`There is no avatar motion ${number}.`);
  return CASTS[name as keyof typeof CASTS];
}
