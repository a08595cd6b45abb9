/** Runs in the showroom's room of looks, for `looks.bench.ts`. */
import type * as THREE from 'three';
import { MOUNTS } from '#src/gamedata/pets/MOUNTS';
import { AnimationHandler } from '#src/platform/scene/AnimationHandler';
import { _renderSprites } from '#src/render/sprites/spritePass';
import { adorn, gemOf } from '../../showroom/looks/wearers';
import { dress } from '../../showroom/stage/players';
import { stubDrawing } from './createRenderer';

const FIGURES = 40;
const IN_A_ROW = 8;
const STEP = 1 / 60;
const [BASKET, HERON_WINGS] = [1, 3];

export type Crowd = 'plain' | 'splendid' | 'walkers' | 'riders';

/** Splendour is wings, a top-grade gem, and grades from 21 to 30 on all seven pieces. The others carry baskets. */
export async function gather(kind: Crowd): Promise<void> {
  const inSplendour = kind === 'splendid';
  const stage = looks.stage!;
  stage.clear();
  for (const node of scene.children) node.visible = 'isLight' in node;
  for (let i = 0; i < FIGURES; i++) {
    const outfit = {
      Cap: 1 + (i % 5),
      Body: 1 + (i % 3),
      Arms: 1 + (i % 2),
      Foot: 1 + (i % 2),
      Weapon: 1 + (i % 9),
      SubWeapon: 1 + (i % 2),
    };
    const pawn = dress(`Walker ${i}`, i % 21, { ...outfit, Back: inSplendour ? HERON_WINGS + (i % 3) : BASKET });
    if (inSplendour) adorn(pawn, 21 + (i % 10), gemOf(i % 20, 9));
    if (kind === 'riders') pawn.owner!.setMount(MOUNTS[i % MOUNTS.length].npcId);
    if (kind === 'riders' || kind === 'walkers') pawn.playRunMotion();
    stage.add(pawn, 2 * ((i % IN_A_ROW) - IN_A_ROW / 2), 2 * Math.floor(i / IN_A_ROW));
  }
  stage.frame(20, 1);
  stubDrawing(renderer as unknown as THREE.WebGLRenderer);
  for (let quiet = 0; quiet < 60; quiet++) {
    await new Promise(requestAnimationFrame);
    if (GZM.pawns.some((pawn) => pawn.isLoading) || TORVLoader.inflight + TORVLoader.parseBacklog() > 0) quiet = 0;
  }
  // From here on there are only the frames that are timed.
  globalThis.requestAnimationFrame = () => 0;
  play(120);
}

/** What the game's frame does for its figures. */
export function play(frames: number): void {
  for (let i = 0; i < frames; i++) {
    AnimationHandler.update(STEP);
    Pawn.beginFrame(camera);
    for (const pawn of GZM.pawns) pawn.update(STEP);
    renderer.render(scene, camera);
    _renderSprites();
  }
}
