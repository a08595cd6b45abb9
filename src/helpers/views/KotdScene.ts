/*
 * Flies the camera around the throne or the winner of a match by handing CameraScene a pose
 * function. Both flights start through `#play`, which ends this object's former scene and may then
 * refuse the new one. The pose turns progress into an angle, distance and height around a centre.
 * Progress reaches 1 when the blend back begins, so the sweep is complete by then.
 */
import * as THREE from 'three';
import { CameraScene, type SceneScript, type Shot } from './CameraScene';

const ENTER_MS = 650;
const RETURN_MS = 900;
const SHORTEST_MS = 2500;
const OPENING_MS = 5200;
const VICTORY_MS = 5600;
/** Each from the scene's start to its end; metres and radians. */
const SWEEP = { angle: [-0.55 * Math.PI, 0.9 * Math.PI], distance: [82, 36], height: [50, 18], aim: [6, 2] } as const;
const AROUND_WINNER = { distance: [9, 5.5], height: [3.4, 2.4] } as const;
const AROUND_THRONE = { distance: [22, 16], height: 9 } as const;
const VICTORY = { arc: 0.55 * Math.PI, aim: 1.4 };

type Point = THREE.Vector3Like;

const { lerp, smoothstep } = THREE.MathUtils;
const along = ([from, to]: readonly [number, number], share: number) => lerp(from, to, share);

function orbit(
  { position, target }: Shot,
  centre: Point,
  angle: number,
  distance: number,
  height: number,
  aim: number,
): true {
  // Height and aim count from the centre, not from the world's zero, since the centre is added
  // last.
  position.set(distance * Math.cos(angle), distance * Math.sin(angle), height).add(centre);
  target.set(0, 0, aim).add(centre);
  return true;
}

/** The two scenes of a match for the throne. Each answers whether it got the camera. */
class _KotdScene {
  #scene: CameraScene | null = null;

  isActive(): boolean {
    return this.#scene?.isRunning ?? false;
  }

  /** Around the fortress, ever nearer. */
  playOpening(throne: Point | null, durationMs = 0): boolean {
    if (!throne) return false;
    // A length of 0 takes the default.
    return this.#play(durationMs || OPENING_MS, (shot, progress) => {
      // Halfway, the share is 0.5: the distance is 59, the height 34 and the aim 4.
      const share = smoothstep(progress, 0, 1);
      const { angle, distance, height, aim } = SWEEP;
      return orbit(shot, throne, along(angle, share), along(distance, share), along(height, share), along(aim, share));
    });
  }

  /** Around the winner, from the player's side on; around the throne while the winner is out of sight. */
  playVictory(winnerIdx: number, throne: Point | null, durationMs = 0): boolean {
    let startAngle: number | undefined;
    return this.#play(durationMs || VICTORY_MS, (shot, progress, _elapsed, { position }) => {
      // Looked up anew for each pose, so the shot follows a moving winner and falls back to the
      // throne when the lookup finds nothing.
      const winner = winnerIdx ? GZM.findByServerObjectIdx(winnerIdx)?.position : undefined;
      const centre = winner ?? throne;
      if (!centre) return false;
      // Fixed at the first pose from the player's saved view. Taking it again later would make the
      // arc jump whenever the centre moves or changes.
      startAngle ??= Math.atan2(position.y - centre.y, position.x - centre.x);
      const distance = winner
        ? along(AROUND_WINNER.distance, smoothstep(progress, 0, 1))
        : along(AROUND_THRONE.distance, progress);
      const height = winner ? along(AROUND_WINNER.height, progress) : AROUND_THRONE.height;
      return orbit(shot, centre, startAngle + VICTORY.arc * progress, distance, height, VICTORY.aim);
    });
  }

  end(): void {
    this.#scene?.end();
  }

  #play(durationMs: number, pose: SceneScript['pose']): boolean {
    this.end();
    // A new CameraScene ends the current one, so without this check it would cut a running boss
    // scene short.
    if (!CameraScene.canFrame() || BossRageScene.isActive()) return false;
    // Even the shortest scene keeps 1600 ms before the way back, of which the entry takes 650.
    const duration = Math.max(SHORTEST_MS, durationMs);
    this.#scene = new CameraScene({
      duration,
      enterMs: ENTER_MS,
      returnMs: RETURN_MS,
      pose,
      // Ends the scene outright; losing the framing alone would still hold the input.
      goesOn: () => !FreeCam.isCamera(),
    });
    return true;
  }
}

declare global {
  var KotdScene: _KotdScene;
}
globalThis.KotdScene = new _KotdScene();
