import { isPetNpc } from '#src/gamedata/pets/petKinds';
import type { CharObject } from '#src/objects/CharObject';
import type { MobObject } from '#src/objects/MobObject';
import type { CharPawn } from '../../avatar/CharPawn';
import type { NpcPawn } from '../NpcPawn';
import { Perch } from './Perch';

/** Centimetres a second. A pet follows its owner more slowly than this, haste included, and fetches faster. */
const FETCH_SPEED_MIN = 1600;

/**
 * While its owner drives a cart, a pet rides on their shoulder. Only the client knows: for the server it follows on
 * foot. The pet's object decides and the owner's pawn places it, in either order within a frame.
 */
export class _PetPerch {
  readonly #ofPet = new WeakMap<NpcPawn, Perch>();
  readonly #ofOwner = new WeakMap<CharPawn, Perch>();

  /** For every summon, at the start of its frame. */
  updatePet(pet: MobObject): void {
    if (!pet.pawn || !pet.isSummon || !isPetNpc(pet.charIdx)) return;
    const perch = this.#ofPet.get(pet.pawn) ?? new Perch(pet.pawn);
    this.#ofPet.set(pet.pawn, perch);
    const owner = GZM.findByServerObjectIdx(pet.summonOwnerIdx);
    if (!isAvatar(owner) || !owner.pawn?.skel) {
      perch.owner = null;
      perch.drop();
      return;
    }
    perch.owner = owner.pawn;
    this.#ofOwner.set(owner.pawn, perch);
    // One that has reached the drop may leap back, though its last speed is still high.
    const isFetching = pet.moveSpeed > FETCH_SPEED_MIN && !pet.isIdle();
    perch.shouldBeUp = offersShoulder(owner) && !pet.isDead && !isFetching;
  }

  /** For every avatar, once its pose is final. */
  place(owner: CharPawn, delta: number): void {
    const perch = this.#ofOwner.get(owner);
    if (perch?.owner === owner && !perch.pet._destroyed) perch.place(owner, delta);
    else if (perch) this.#ofOwner.delete(owner);
  }

  /** From its take-off until it lands. */
  isPerched(pet: NpcPawn | null | undefined): boolean {
    return !!pet && pet._perchT > 0;
  }
}

const isAvatar = (object: object | null | undefined): object is CharObject => !!object && 'driving' in object;

function offersShoulder(owner: CharObject): boolean {
  const keepsStall = owner.vending || (owner === MC && MC.myShopOpen);
  return owner.driving && owner.pawn!._nativeCartSeat() && !owner.isDead && !keepsStall;
}

export const PetPerch = new _PetPerch();

declare global {
  var PetPerch: _PetPerch;
}
globalThis.PetPerch = PetPerch;
