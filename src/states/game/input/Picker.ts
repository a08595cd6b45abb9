import type * as THREE from 'three';
import { SND } from '#src/audio/SND';
import { rayThrough } from '#src/controls/rayThrough';
import { RareNotice } from '#src/helpers/control/refusals';
import type { MoCommand } from '#src/objects/commands/MoCommand';
import { NpcObject } from '#src/objects/NpcObject';
import type { ZoneObject } from '#src/objects/ZoneObject';
import type { ScreenPoint } from '#src/types/ScreenPoint';
import type { GameState } from '../GameState';
import { openPlayerMenu } from '../menus/playerMenu';
import { ClickMarker } from './ClickMarker';
import { pickWorld } from './pickWorld';
import { groundOf, isNearFinger, objectOf } from './rays';

interface PickedScene<Hit> {
  pick(ray: THREE.Raycaster, isTouch: boolean): Hit | null;
  interact(hit: Hit): void;
}

const RLGL_CLICK_HINT_MS = 3000;

const clickAttacks = () => Settings.get('clickAction') === 'attack';
const clickOpensShop = () => Settings.get('vendShopClick') === 'single';

/** What a click or a tap means in the world, and a double one. */
export class Picker {
  readonly marker = new ClickMarker();
  readonly #game: GameState;
  readonly #raceHint = new RareNotice(RLGL_CLICK_HINT_MS);

  constructor(game: GameState) {
    this.#game = game;
  }

  /** True if it began a walk to a point of the ground, which a held button then keeps up. */
  pick(point: ScreenPoint, isTouch: boolean): boolean {
    if (!isInZone()) return false;
    if (GC.isKeepingStall(true)) return false;
    const ray = rayThrough(point);
    if (this.#useEventThing(GZM.map?.dragonEggWorld, ray, isTouch)) return false;
    if (this.#useEventThing(GZM.map?.eggCourierWorld, ray, isTouch)) return false;
    const hit = pickWorld(ray);
    const object = objectOf(hit, ray, isTouch);
    // Looting in a fight keeps the fight's target.
    if (object && object.type !== 'item') this.#game.targeting.set(object);
    if (object && object !== MC) {
      this.#approach(object);
      return false;
    }

    // With the stick up, bare ground is for resting a thumb.
    if (!object && this.#game.input.isStickOnScreen()) return false;
    if (!hit) SoundEvents.ui(SND.CLICK_FORBIDDEN);
    const ground = groundOf(hit, ray);
    if (!ground || this.#raceRefuses(isTouch)) return false;
    if (!object) this.#game.targeting.clear();
    this.#walkOnGround(ground);
    return true;
  }

  /** Two single picks have come before it. */
  pickTwice(point: ScreenPoint, isTouch: boolean): void {
    if (!MC || !isInZone()) return;
    const game = this.#game;
    const ray = rayThrough(point);
    const hit = pickWorld(ray);
    // From a back seat little of the driver is seen, who lets the player off: beside them is near enough, for a mouse too.
    const isPassenger = MC.backSeatOf !== null;
    if (hit?.object ? hit.object === MC : isTouch && !isPassenger && isNearFinger(ray, MC)) {
      game.gameUI?.toggleRadialBar(point.clientX, point.clientY);
      return;
    }
    const object = objectOf(hit, ray, isTouch || isPassenger);
    if (!object) return;
    if (GC.canAttackObj(object)) {
      if (game.auto.retargets(object)) return;
      game.targeting.set(object);
      GC.attackObj(object);
    } else if (object.vending && !clickOpensShop()) {
      game._openVendShop(object);
    } else if (object.type === 'char') {
      openPlayerMenu(object, MC, game);
    }
  }

  /** The things of the egg events come first: they have no pick boxes. */
  #useEventThing<Hit>(scene: PickedScene<Hit> | undefined, ray: THREE.Raycaster, isTouch: boolean): boolean {
    const hit = scene?.pick(ray, isTouch);
    if (!scene || !hit) return false;
    this.#game.targeting.clear();
    this.#game.following.giveUpFor(null);
    scene.interact(hit);
    return true;
  }

  #approach(object: ZoneObject): void {
    const game = this.#game;
    if (GC.canAttackObj(object)) {
      if (!game.auto.retargets(object) && clickAttacks()) GC.attackObj(object);
    } else if (object.vending && clickOpensShop()) {
      game._openVendShop(object);
    } else if (object instanceof NpcObject) {
      this.#walkTo(object)?.on('finish', () => game._interactNpc(object));
    } else if (object.type === 'item') {
      this.#walkTo(object)?.on('finish', () => pickUp(object));
    } else {
      this.#walkTo(object);
    }
  }

  #walkTo(object: ZoneObject): MoCommand | undefined {
    this.#game.following.giveUpFor(object);
    return GC.moveToObj(object);
  }

  #walkOnGround(ground: THREE.Vector3): void {
    this.#game.following.giveUpFor(null);
    GC.moveTo(ground.x, ground.y, ground.z);
    this.marker.plant(ground);
  }

  /** Who races with a mouse has a keyboard, and runs with that. */
  #raceRefuses(isTouch: boolean): boolean {
    if (isTouch || !RedLight.isRacing()) return false;
    this.#raceHint.tell('[Red Light] Run with W A S D -- clicking the ground does not move you in this race.');
    return true;
  }
}

/** Before a join and during a teleport, an order would be one for a place where the player isn't. */
function isInZone(): boolean {
  return MC !== null && GZM.centerObj === MC;
}

/** The motion is for show: the server moves the item. */
function pickUp(item: ZoneObject): void {
  MC?.pawn?.playPickupMotion?.();
  netGame?.pickupItem(item.serverObjectIdx);
}
