import * as THREE from 'three';
import type { BossRage } from '../../gamedata/seasons/BossHunt';
import type { MobObject } from '../../objects/MobObject';
import { SWING_EVENT_MAX, SWING_EVENT_MIN } from '../../pawns/hits/const';
import { RAGE_FRENZY_PEAK_MS as PEAK_MS } from '../../pawns/npc/boss/frenzyPose';
import { NPCANI, type NpcPawn } from '../../pawns/npc/NpcPawn';
import { ONCE } from '../../pawns/SkelAnimPawn';
import { CameraScene, type Shot } from './CameraScene';

const RAGE_SOUND_URL = '/public/sounds/boss_rage_mode.mp3';
const ENTER_MS = 450;
const RETURN_MS = 650;
/** At the eruption the camera closes in by this share, for so long. */
const PUNCH = 0.14;
const PUNCH_MS = 380;
const ARC = Math.PI / 5;
/** Metres. */
const NEAREST = 5;
const HEIGHT = { least: 1.2, unknown: 2.4 };
const ROAR_TIME_SCALE = [0.5, 1.8] as const;
const ROAR_MAX_MARKER_SECONDS = 4;

/** While the server holds a boss that has fallen into rage, the camera circles it for those who fight it. */
class _BossRageScene {
  #scene: CameraScene | null = null;

  isActive(): boolean {
    return this.#scene?.isRunning ?? false;
  }

  start(rage: BossRage, boss: MobObject | null): void {
    this.end();
    const pawn = boss?.pawn;
    pawn?.playRageFrenzy(rage.sceneMs);
    // Without a length nobody would know when to give the input back.
    if (!(rage.sceneMs > 0)) {
      BossHunt.noteRage(rage);
      return;
    }
    SoundManager.playSolo(RAGE_SOUND_URL);
    const height = boss && pawn ? heightOf(boss, pawn) : 0;
    let hasPeaked = false;
    const scene = new CameraScene({
      duration: rage.sceneMs,
      enterMs: ENTER_MS,
      returnMs: RETURN_MS,
      mayFrame: () => Boolean(pawn) && !MC?.isDead,
      goesOn(elapsed) {
        if (boss && GZM.findByServerObjectIdx(rage.objectIdx) !== boss) return false;
        if (!hasPeaked && elapsed >= PEAK_MS) BossHunt.noteRage(rage);
        hasPeaked ||= elapsed >= PEAK_MS;
        return true;
      },
      pose: (shot, progress, elapsed, start) => circle(shot, boss!.position, height, { progress, elapsed, start }),
      onEnd: () => BossHunt.emit('rage_end'),
    });
    this.#scene = scene;
    if (pawn && scene.isFramed) roar(pawn, scene);
  }

  end(): void {
    this.#scene?.end();
  }
}

function heightOf({ stats }: MobObject, { boundingBox, rootObj }: NpcPawn): number {
  const own = stats.getHeight() || (boundingBox.isEmpty() ? 0 : boundingBox.max.z - boundingBox.min.z);
  return Math.max(HEIGHT.least, (own || HEIGHT.unknown) * (Math.abs(rootObj.scale.z) || 1));
}

/** From the player's side on, slowly around and a little nearer, looking at its middle from just above. */
function circle(
  { position, target }: Shot,
  feet: THREE.Vector3,
  height: number,
  { progress, elapsed, start }: { progress: number; elapsed: number; start: Shot },
): boolean {
  const angle = Math.atan2(start.position.y - feet.y, start.position.x - feet.x) + ARC * progress;
  const punch = PUNCH * Math.sin(Math.PI * THREE.MathUtils.clamp((elapsed - PEAK_MS) / PUNCH_MS, 0, 1));
  const distance = Math.max(NEAREST, height * (2.4 - 0.35 * progress)) * (1 - punch);
  position.set(distance * Math.cos(angle), distance * Math.sin(angle), Math.max(HEIGHT.least, 0.6 * height)).add(feet);
  target.copy(feet).setZ(feet.z + height / 2);
  return true;
}

/** Its attack, timed to strike at the eruption. One that had to be loaded first might look like its next real blow. */
function roar(pawn: NpcPawn, scene: CameraScene): void {
  const motion = pawn.motionCache.get(NPCANI.ATTACK)?.data;
  if (!motion) return;
  const frame = motion.eventFrames.findIndex((event) => event >= SWING_EVENT_MIN && event <= SWING_EVENT_MAX);
  const marker = frame > 0 && motion.fps > 0 ? frame / motion.fps : 0;
  if (marker > ROAR_MAX_MARKER_SECONDS) return;
  const timeScale = marker ? THREE.MathUtils.clamp((1000 * marker) / PEAK_MS, ...ROAR_TIME_SCALE) : 1;
  pawn.playMotion(NPCANI.ATTACK, timeScale, ONCE, (animator) => {
    animator.on('finish', () => scene.isRunning && pawn.activeMotions[0] === animator && pawn.playIdleMotion());
  });
}

declare global {
  var BossRageScene: _BossRageScene;
}
globalThis.BossRageScene = new _BossRageScene();
