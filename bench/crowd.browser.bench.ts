/*
 * Weighs the cost of a crowd in two ways: by how far the worst frame stands out while players
 * arrive, and by our frame against three.js drawing copies of the same figures. For the second,
 * each pawn is rebuilt with a skeleton and a mixer of its own, and both scenes go through the same
 * renderer. A pawn must already have its skeleton and an active motion when it is copied.
 */
import * as THREE from 'three';
import type { AnimationData } from '#src/loaders/models/AnimationData';
import { CHANNEL_TYPE } from '#src/loaders/models/MotionChannel';
import type { CharPawn } from '#src/pawns/avatar/CharPawn';
import { OrthoSprite } from '#src/render/sprites/OrthoSprite';
import type { Comparison, Measurement } from './measure';
import {
  crowd,
  dismiss,
  frame,
  letArrive,
  lights,
  middle,
  openSquare,
  REGULARS,
  STEP,
  tick,
  timeFrame,
  walk,
} from './support/square';

/**
 * Keys lie at 0, 1/fps, 2/fps and so on. Whatever isn't a position channel is taken for a
 * rotation.
 */
function clipOf({ channels, fps, frameCount }: AnimationData, bones: readonly THREE.Bone[]): THREE.AnimationClip {
  const times = Array.from({ length: frameCount }, (_, i) => i / fps);
  const tracks = channels.map(({ type, index, frames }) => {
    // The cast only quiets the compiler: a position gives three numbers a key, a quaternion four,
    // and each track type expects just that many.
    const numbers = (frames as THREE.Vector3[]).flatMap((value) => value.toArray());
    return type === CHANNEL_TYPE.Position
      ? new THREE.VectorKeyframeTrack(`${bones[index].name}.position`, times, numbers)
      : new THREE.QuaternionKeyframeTrack(`${bones[index].name}.quaternion`, times, numbers);
  });
  // The clip lasts one step longer than its last key: 30 frames at 30 fps end at 29/30 s, but the
  // loop takes a full second, so the last pose gets its time too.
  return new THREE.AnimationClip('walk', frameCount / fps, tracks);
}

function plainPlate({ position, renderSprite }: OrthoSprite): THREE.Sprite {
  const plate = new THREE.Sprite(renderSprite.material);
  plate.position.copy(position);
  return plate;
}

/** The same meshes on one skeleton of their own, with a plain sprite for a plate, and without pick box. */
function plainCopy(pawn: CharPawn): { root: THREE.Object3D; mixer: THREE.AnimationMixer } {
  // A cloned SkinnedMesh still points at the skeleton of its source, so without the new one below
  // the copies would follow the pawn's bones and not the mixer's.
  const root = pawn.rootObj.clone();
  const own = root.children.filter((node) => node instanceof OrthoSprite || !node.visible);
  root.remove(...own);
  for (const node of own) if (node instanceof OrthoSprite) root.add(plainPlate(node));
  // Bones are looked up by name in the pawn's own order, because skin indices, boneInverses and
  // the channels' indices all count by it.
  const bones = pawn.skel!.bones.map(({ name }) => root.getObjectByName(name) as THREE.Bone);
  const skeleton = new THREE.Skeleton(bones, pawn.skel!.boneInverses);
  for (const node of root.children) if (node instanceof THREE.SkinnedMesh) node.skeleton = skeleton;
  const mixer = new THREE.AnimationMixer(root);
  mixer.clipAction(clipOf(pawn.activeMotions[0].data, bones)).play();
  return { root, mixer };
}

export default [
  {
    name: 'the worst frame while 60 players arrive / the usual one after it',
    limit: 3,
    async measure() {
      const { stub } = openSquare();
      await letArrive(REGULARS);
      stub();
      // The calmest of five crowds: among a hundred frames the machine nearly always has a hiccup of its own, while a
      // stall of ours comes with every crowd.
      const ratios: number[] = [];
      while (ratios.length < 5) {
        dismiss(REGULARS);
        await timeFrame();
        const worst = Math.max(...(await letArrive(60)));
        const usual: number[] = [];
        while (usual.length < 60) usual.push(await timeFrame());
        ratios.push(worst / middle(usual));
      }
      return Math.min(...ratios);
    },
  },
  {
    name: '200 dressed, walking figures with plates / the same meshes and plates, by three.js alone',
    limit: 1,
    roundMs: 200,
    async prepare() {
      const { renderer, stub } = openSquare();
      await letArrive(REGULARS);
      stub();
      await letArrive(200 - REGULARS);
      const copies = crowd.map(plainCopy);
      const plain = new THREE.Scene().add(...lights(), ...copies.map(({ root }) => root));
      const other = () => {
        tick();
        copies.forEach(({ root, mixer }, i) => {
          walk(root, i);
          mixer.update(STEP);
        });
        renderer.render(plain, camera);
      };
      // One frame is drawn ahead of the timing to count its draw calls. 1500 for 200 figures means
      // at least 7.5 each; with fewer, three.js would win by leaving out what is off screen.
      other();
      const drawn = renderer.info.render.calls;
      if (drawn < 1500) throw new Error(`Only ${drawn} meshes are in sight`);
      return { ours: () => frame(), other };
    },
  },
] satisfies (Comparison | Measurement)[];
