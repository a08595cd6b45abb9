/** What pets do, pick up and bring home. The chat tells of it, for the pet's window is mostly closed meanwhile. */

import { PetEmotes } from '#src/gamedata/pets/PetEmotes';
import { withCommas } from '#src/util/text/withCommas';
import { creatureAt } from '../actors';
import type { Session } from '../Session';
import { setAccountBalances } from '../trade/setAccountBalances';
import type { ZoneEvents } from '../types';

/** Between two questions about a trip that should be over. */
export const PET_TRIP_RETRY_MS = 10_000;

let petTripTimer: ReturnType<typeof setTimeout> | undefined;
let petTripAsked = false;

export function onState(state: ZoneEvents['pet_state']): void {
  Pet.updateState(state);
  schedulePetTripCheck();
}

/** The server settles a trip when it is asked after its end. */
function schedulePetTripCheck(): void {
  clearTimeout(petTripTimer);
  if (!Pet.exploreNpc || !Pet.tripRemain) {
    petTripAsked = false;
    return;
  }
  const ask = () => {
    petTripAsked = true;
    netGame?.petRequestState();
  };
  // A second more, so that the server's clock has passed the end too.
  petTripTimer = setTimeout(ask, petTripAsked ? PET_TRIP_RETRY_MS : (Pet.getTripRemain() + 1) * 1000);
}

export function forgetPets(): void {
  Pet.reset();
  PetShop.reset();
  schedulePetTripCheck();
}

export function onPouchSlot(change: ZoneEvents['pet_pouch_slot']): void {
  Pet.updatePouchSlot(change);
  const found = change.pickedUp;
  if (!found) return;
  const tell = (what: string) => GCM.system(`${Pet.displayName()} picked up ${what}`);
  if ('ruze' in found) {
    tell(`${withCommas(found.ruze)} ruze`);
    return;
  }
  const name = nameOf(found.itemType, found.itemNo);
  if (name) tell(found.quantity > 1 ? `${name} (${found.quantity})` : name);
}

export function onTrick({ objectIdx, emoteIdx }: ZoneEvents['pet_emote']): void {
  const pet = creatureAt(objectIdx);
  if (!pet) return;
  const trick = PetEmotes.byId(emoteIdx);
  if (trick) pet.pawn?.playTrick(trick.motion);
  else console.warn('Unknown pet emote id', emoteIdx);
}

export function onCostume({ objectIdx, worn }: ZoneEvents['pet_cosmetic'], { player }: Session): void {
  const pet = creatureAt(objectIdx);
  pet?.pawn?.setPetCosmetics(worn);
  if (pet?.summonOwnerIdx === player.serverObjectIdx) Pet.setWorn(worn);
}

export function onHome(result: ZoneEvents['pet_explore_result']): void {
  Pet.setExploreResult(result);
  const name = nameOf(result.itemType, result.itemIdx) || 'something';
  GCM.notice(`[Pet] Your pet came home with ${result.quantity}x ${name}.`);
}

/** The catalogue of older servers has no prices that the shop knows: every pet would read "Free". */
export function onCatalogue(catalogue: ZoneEvents['pet_shop']): void {
  if (!('ownedMask' in catalogue)) return;
  PetShop.update(catalogue);
  setAccountBalances(catalogue.diamonds, catalogue.rp);
}

const nameOf = (itemType: number, itemNo: number) => GDM.getIfLoaded('item_data')?.getName(itemType, itemNo);
