/*
 * Compares a crowd that fights in pairs with the same crowd walking, over equally many frames.
 * Time for the blows is counted in frames: timeSwing moves the counter on, runs the timers that
 * are due, then draws the frame. Each round puts the crowd into one state with setAll, lets two
 * swings pass untimed and times the third. The counters and the timer set are shared by the whole
 * module and carry on from round to round.
 */
import '#src/audio/testing/silence';
import '#src/effects/BulletEffect';
import { effectFiles } from '#sampleworld/effects/effectFiles';
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { FILE_EFFECT, LIST_EFFECT } from '#sampleworld/tables/effects';
import { SoundEvents } from '#src/audio/SoundEvents';
import { TABLE_PATHS } from '#src/datamanagers/dataPaths';
import { EffectManager } from '#src/effects/EffectManager';
import { CombatPace } from '#src/gamedata/combat/CombatPace';
import { _dealHit } from '#src/helpers/dispatch/combat/blows';
import { DataTable } from '#src/loaders/tables/DataTable';
import { HIT_FLAG_CRITICAL } from '#src/net/packets/values/objectCodes';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { WALL_CLOCK } from '#src/pawns/hits/Timekeeper';
import type { Measurement } from './measure';
import { crowd, frame, letArrive, middle, openSquare, REGULARS, STEP } from './support/square';

const FIGHTERS = 60;
const FRAMES_A_SWING = Math.round(CombatPace.BASE_SWING_MS / 1000 / STEP);
const CRITICAL_EVERY = 20;
const ROUNDS = 9;

let frames = 0;
let blows = 0;
const timers = new Set<{ at: number; act(): void }>();

/** Blows wait by the frames' time, and what they do when it is up counts as the frame's. */
function keepTimeByFrames(): void {
  // However slowly the frames run, a blow lands after the same number of them, so a slow machine
  // has the same work to do in each frame.
  WALL_CLOCK.now = () => frames * STEP * 1000;
  WALL_CLOCK.after = (delay, act) => {
    const timer = { at: WALL_CLOCK.now() + delay, act };
    timers.add(timer);
    return () => timers.delete(timer);
  };
}

/** Each strikes a neighbour once in every swing, with one of the thirteen weapons: six of them shoot. */
function fight(pawn: CharPawn, i: number): void {
  // The 7 * i spreads the blows over the swing: pawn 0 strikes when frames is a multiple of
  // FRAMES_A_SWING, pawn 1 seven frames sooner. Without it, all would strike in the same frame.
  if ((frames + 7 * i) % FRAMES_A_SWING === 0) {
    // i ^ 1 pairs 0 with 1 and 2 with 3, which needs an even crowd. Blows 20, 40, 60 and so on are
    // critical, as the remainder is then 0.
    _dealHit(pawn.owner, crowd[i ^ 1].owner!, 1, ++blows % CRITICAL_EVERY ? 0 : HIT_FLAG_CRITICAL);
  }
  pawn.update(STEP);
}

/** Milliseconds for the frames of one swing. */
async function timeSwing(move?: typeof fight): Promise<number> {
  // Lets tasks that already wait run before the clock starts.
  await new Promise((go) => setTimeout(go));
  const start = performance.now();
  for (let i = 0; i < FRAMES_A_SWING; i++) {
    frames++;
    // Taken out before it acts, so that it runs once. A Set allows this during a loop, and also
    // visits what is added meanwhile: a timer with no delay still acts in this frame.
    for (const timer of timers) if (timer.at <= WALL_CLOCK.now() && timers.delete(timer)) timer.act();
    frame(move);
    // Gives promise callbacks their turn inside the timed frame.
    await Promise.resolve();
  }
  return performance.now() - start;
}

/** Fighters neither idle nor flinch. */
function setAll(isFighting: boolean): void {
  for (const pawn of crowd) {
    const swing = () => pawn.playAttackMotion(swing);
    Object.assign(pawn.owner!, { hp: 1e6, maxHp: 1e6, isIdle: () => false });
    if (isFighting) swing();
    else {
      // Listeners go first, so that nothing left on an attack motion can call swing again while
      // the crowd should run.
      for (const motion of pawn.activeMotions) motion.clearEventListeners();
      pawn.playRunMotion();
    }
  }
}

export default [
  {
    name: 'sixty figures that fight in pairs, with numbers, sparks and bolts / the same figures walking',
    limit: 1.5,
    async measure() {
      const { stub } = openSquare({
        ...Object.fromEntries(effectFiles()),
        [TABLE_PATHS.file_effect]: encodeDataTable(FILE_EFFECT),
        [TABLE_PATHS.list_effect]: encodeDataTable(LIST_EFFECT),
      });
      for (const key of ['file_effect', 'list_effect'] as const) GDM.register(key, DataTable, TABLE_PATHS[key]);
      Object.assign(globalThis, { EffectManager, SoundEvents, SoundManager: { play() {} } });
      keepTimeByFrames();
      await letArrive(REGULARS);
      stub();
      await letArrive(FIGHTERS - REGULARS);

      const ratios: number[] = [];
      while (ratios.length < ROUNDS) {
        const times: number[] = [];
        for (const move of [fight, undefined]) {
          setAll(move !== undefined);
          // Until what went before is over, and this is in full swing.
          for (let i = 0; i < 2; i++) await timeSwing(move);
          times.push(await timeSwing(move));
          if (move && DamageRender.sprites.length === 0) throw new Error('No numbers float');
        }
        ratios.push(times[0] / times[1]);
      }
      return middle(ratios);
    },
  },
] satisfies Measurement[];
