/*
 * Sets up a clearing with an avatar and four debug buttons that add creatures or play effects
 * there. Preparation collects the usable character numbers before the state is entered, since the
 * crowd button draws from them. Creatures go into a shared list that the update loop walks, while
 * effects are hung into the scene under a node of their own and left to play. The zone, the avatar
 * and the creatures are advanced with the same delta.
 */
import * as THREE from 'three';
import { FreeFlyControls } from '../../controls/FreeFlyControls';
import type { Effect } from '../../effects/Effect';
import type { MapManager } from '../../maps/MapManager';
import type { CharPawn } from '../../pawns/avatar/CharPawn';
import { NpcPawn } from '../../pawns/npc/NpcPawn';
import { State } from '../State';
import { addDressedAvatar } from './addDressedAvatar';
import { FLY_SPEED, openTestZone, updateTestZone } from './openTestZone';

const ZONE = 5;
const CAMERA_AT = new THREE.Vector3(5150, 5333, 39);
const CLEARING = new THREE.Vector3(5200, 5280, -5);
const AVATAR_AT = new THREE.Vector3(5205, 5285, -5);
/** Metres to each side of the clearing's middle. */
const CROWD = { size: 100, reach: 45, belowIdx: 1000 };
const EFFECT_REACH = 10;

const BONFIRE_IDX = 801;
const AVATAR_EFFECT_IDX = 302;
const POINTER_EFFECT_IDX = 296;
const METEORS = '3Ddata\\EFFECT\\_RUNASTON_01.EFT';

/** For developers: a clearing in which buttons of the debug panel put creatures and play effects. */
export class ParticleTestState extends State {
  controls: FreeFlyControls | undefined;
  world: MapManager | undefined;
  avatar: CharPawn | undefined;
  readonly pawns: NpcPawn[] = [];
  /** The numbers that have a character. */
  #kinds: number[] = [];

  override prepare(callback: () => void): void {
    GDM.get('npc_chars', ({ characters }) => {
      // Empty entries are dropped, but the others keep their place in the full list as their
      // number: a character, a gap and a character give 0 and 2.
      this.#kinds = characters.slice(0, CROWD.belowIdx).flatMap((character, idx) => (character ? [idx] : []));
      callback();
    });
  }

  override enter(): void {
    debugGui.addButton('Spawn Random NPCs', () => this.#spawnCrowd());
    debugGui.addButton('Spawn Bonfire', () => this.#spawn(BONFIRE_IDX, CLEARING));
    debugGui.addButton('Test Meteors', () => EffectManager.loadEffect(METEORS, playInClearing));
    debugGui.addButton('Test Pointer', () => EffectManager.loadEffectByIdx(POINTER_EFFECT_IDX, playInClearing));
    camera.position.copy(CAMERA_AT);
    // The view direction is worked out from where the camera stands, so the position has to be set
    // first.
    camera.lookAt(CLEARING);
    this.controls = new FreeFlyControls(camera);
    this.controls.movementSpeed = FLY_SPEED;
    this.world = openTestZone(ZONE);
    const avatar = addDressedAvatar(AVATAR_AT);
    this.avatar = avatar;
    // The effect may arrive later, so the callback uses the local constant and stays with this
    // avatar whatever the field holds by then.
    EffectManager.loadEffectByIdx(AVATAR_EFFECT_IDX, (effect) => {
      if (!effect) return;
      avatar.rootObj.add(effect.rootObj);
      effect.play();
    });
  }

  override update(delta: number): void {
    this.controls?.update(delta);
    updateTestZone(this.world, delta);
    this.avatar?.update(delta);
    for (const pawn of this.pawns) pawn.update(delta);
  }

  #spawnCrowd(): void {
    const kinds = this.#kinds;
    // With no kinds the draw below would pick index 0 of an empty list and pass undefined on as a
    // character number.
    if (kinds.length === 0) return;
    for (let i = 0; i < CROWD.size; i++) {
      // Math.random stays below 1, so the index ends at length - 1. Draws are independent, and a
      // kind can turn up several times in one crowd.
      this.#spawn(kinds[Math.floor(Math.random() * kinds.length)], somewhereWithin(CROWD.reach));
    }
  }

  #spawn(charIdx: number, position: THREE.Vector3): void {
    const pawn = new NpcPawn();
    pawn.setModel(charIdx, () => pawn.playIdleMotion());
    pawn.setPosition(position);
    // The update loop reaches creatures through this list; one that was just added to the scene
    // would not be updated.
    this.pawns.push(pawn);
    scene.add(pawn.rootObj);
  }
}

function somewhereWithin(reach: number): THREE.Vector3 {
  const { randFloat } = THREE.MathUtils;
  // The sum goes into a new vector, which leaves the shared CLEARING unchanged. A reach of 10
  // gives x from 5190 to 5210 and y from 5270 to 5290, with z staying at -5.
  return new THREE.Vector3(randFloat(-reach, reach), randFloat(-reach, reach), 0).add(CLEARING);
}

function playInClearing(effect: Effect | null): void {
  if (!effect) return;
  // An effect has two roots; under a common parent, one position moves both.
  const node = new THREE.Object3D().add(effect.rootObj, effect.rootObj2);
  node.position.copy(somewhereWithin(EFFECT_REACH));
  scene.add(node);
  // Attached before play, so that even an effect that finishes at once is heard.
  effect.on('finish', () => console.log('EFFECT FINISHED!'));
  effect.play();
}

declare global {
  interface States {
    particle: ParticleTestState;
  }
}
StateManager.register('particle', ParticleTestState);
