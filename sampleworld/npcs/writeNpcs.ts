/*
 * Makes the files for villagers, creatures and pets, gathers them in one map and writes them out
 * at the end. For each skeleton in the table it finds the body by the folder's name, then stores
 * the skeleton, the motions and the model, and for villagers a portrait. The same skin serves all
 * of these, so they can't disagree.
 */
import * as THREE from 'three';
import { MODEL_LIST_PATHS } from '#src/datamanagers/dataPaths';
import { encodeMotion } from '../formats/models/encodeMotion';
import { encodeSkeleton } from '../formats/models/encodeSkeleton';
import { encodeTexture } from '../formats/textures/encodeTexture';
import { petModels } from '../pets/petModels';
import { keepAboveGround } from '../rigs/keepAboveGround';
import { ModelMaker, type WorldFiles } from '../shapes/ModelMaker';
import { NPC_LOOKS, paceOf } from '../tables/npcs/npcs';
import { PET_SKELETON } from '../tables/npcs/pets';
import { writeFiles } from '../writeFiles';
import { boar } from './creatures/boar';
import { crab } from './creatures/crab';
import { crystal } from './creatures/crystal';
import { dummy } from './creatures/dummy';
import { hearth } from './creatures/hearth';
import { heron } from './creatures/heron';
import { hopper } from './creatures/hopper';
import { moth } from './creatures/moth';
import { undertow } from './creatures/undertow';
import { drownedMan, drownedWoman } from './creatures/zombie';
import { MOUNT_BODIES } from './mounts/MOUNT_BODIES';
import type { Npc } from './Npc';
import { portrait } from './portrait';
import { villager } from './villager';

const CREATURES: Readonly<Record<string, (pace: number) => Npc>> = {
  ...MOUNT_BODIES,
  HOPPER: hopper,
  CRAB: crab,
  HERON: heron,
  MOTH: moth,
  BOAR: boar,
  UNDERTOW: undertow,
  HEARTH: hearth,
  DUMMY: dummy,
  DROWNEDMAN: drownedMan,
  DROWNEDWOMAN: drownedWoman,
  CRYSTAL: crystal,
};

/** Writes the bodies of villagers and creatures, each in a folder of its own, in the order of their skeletons; and the villagers' portraits. */
export async function writeNpcs(folder: string): Promise<void> {
  const files: WorldFiles = new Map();
  const models = new ModelMaker(files, '3DDATA/NPC');
  NPC_LOOKS.skeletons.forEach((skeleton, index) => {
    // Pets are left to petModels below. The index still counts them, so every model keeps the
    // number of its skeleton.
    if (skeleton === PET_SKELETON) return;
    const home = skeleton.slice(0, skeleton.lastIndexOf('/'));
    // The last folder in the path is the name: 'A/B/HEN/bones' has the home 'A/B/HEN' and the name
    // HEN.
    const name = home.slice(home.lastIndexOf('/') + 1);
    // Creatures come first, so a name in both tables would give the creature.
    const npc = CREATURES[name]?.(paceOf(name)) ?? villager(name, paceOf(name));
    // Nothing has been written to the folder yet, so a missing body stops the run without leaving
    // half a set behind.
    if (!npc) throw new RangeError(`Nobody has drawn ${name} yet: add it to the villagers or the creatures.`);
    files.set(skeleton, encodeSkeleton(npc.rig));
    const skin = npc.shape();
    for (const [act, motion] of Object.entries(npc.acts)) {
      files.set(`${home}/${act}.QMO`, encodeMotion(keepAboveGround(motion, npc.rig, skin)));
    }
    if (!CREATURES[name]) {
      // A portrait is numbered by the character and not by the skeleton; if several share a
      // skeleton, the first gives the number.
      const npcNo = NPC_LOOKS.characters.findIndex((each) => each?.skeletonIdx === index);
      const head = new THREE.Vector3().setFromMatrixPosition(npc.rig.rest[npc.rig.number('b1_head')]);
      files.set(`3DDATA/NPCFACE/${npcNo}.DDS`, encodeTexture(portrait(skin, head), 'DXT5', { mipmaps: false }));
    }
    models.model(index, [{ name: `${name}/${name}`, shape: () => skin, material: { forSkinning: true } }]);
  });
  petModels(models, files);
  models.write(MODEL_LIST_PATHS.npc_models);
  await writeFiles(folder, files);
}
