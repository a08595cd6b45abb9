/*
 * Sells pets and costumes for ruze, reward points and diamonds. Each request passes through
 * `atVendor`, which checks where the player stands, runs the deal and then sends the catalogue
 * with the balances left. A deal that fails just returns, so the buyer learns of it from unchanged
 * numbers. A new pet goes into the kennel and is then called out through pets.ts.
 */
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { ITEMTYPE } from '#src/constants/items';
import { PET_SHOP_NPC } from '#src/constants/npcTypes';
import { PAY } from '#src/gamedata/pets/PetShop';
import { NPC_FIRST } from '#src/gamedata/pets/petKinds';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import * as packets from '#src/net/packets/game/pets/pets';
import { charge, giveItem } from '../../rules/belongings';
import { standsWith } from '../../rules/standsWith';
import type { Player, ZoneFamily } from '../../types';
import { kennelOf } from './kennel/Kennel';
import { COSTUME_STOCK, PET_STOCK } from './kennel/PET_STOCK';
import { tellPouch } from './kennel/pouch';
import { callPet } from './pets';

/** Serves only those who stand at the vendor. Whatever comes of it, they are shown the catalogue anew. */
function atVendor(player: Player, deal?: () => void): void {
  if (!standsWith(player, PET_SHOP_NPC)) return;
  deal?.();
  const { diamonds, rewardPoints: rp } = player.account.vault;
  // One bit for each colour, counted from NPC_FIRST: the ninth colour sets bit 8, which is 256.
  const ownedMask = kennelOf(player).pets.reduce((mask, { kind }) => mask | (1 << (kind.npcIdx - NPC_FIRST)), 0);
  player.push(packets.petShop, { ownedMask, rp, diamonds, pets: [...PET_STOCK], costumes: [...COSTUME_STOCK] });
}

/** The new pet comes out at once. */
function sellPet(player: Player, npcIdx: number, payment: number): void {
  const kennel = kennelOf(player);
  const kind = PET_STOCK.find((each) => each.npcIdx === npcIdx);
  // A second pet of a colour is refused before anything is paid.
  if (!kind || kennel.petOf(npcIdx)) return;
  const { vault } = player.account;

  // Only a price in both currencies leaves a choice. At 150 points or 50 diamonds, PAY.DIAMONDS
  // takes 50 diamonds and any other value 150 points. With a single currency `payment` is ignored.
  const hasChoice = kind.rp > 0 && kind.diamonds > 0;
  const rp = hasChoice && payment === PAY.DIAMONDS ? 0 : kind.rp;
  const diamonds = hasChoice && payment !== PAY.DIAMONDS ? 0 : kind.diamonds;
  // `charge` stands last because it takes the ruze: the other balances must be known to suffice by
  // then.
  if (vault.rewardPoints < rp || vault.diamonds < diamonds || !charge(player, kind.ruze)) return;
  movePoints(vault, -rp, SOURCE.PET_SHOP, player.character.name);
  vault.diamonds -= diamonds;

  // `active` and the entry in `pets` are the same object, so a new name or more familiarity shows
  // in both. It must be set before `callPet`, which brings out the active pet.
  kennel.active = { kind, name: '', familiarity: 0 };
  kennel.pets.push(kennel.active);
  callPet(player, true);
  tellPouch(player);
}

function sellCostume(player: Player, itemNo: number): void {
  const { vault } = player.account;
  const offer = COSTUME_STOCK.find((each) => each.itemNo === itemNo);
  if (!offer || vault.diamonds < offer.diamonds) return;
  // The diamonds go only once the costume is in the bag, so a full bag costs nothing.
  if (giveItem(player, makeItem(ITEMTYPE.USE, itemNo))) vault.diamonds -= offer.diamonds;
}

export const petShop: ZoneFamily = {
  answers: [
    serve(packets.petShopOpen, (player) => atVendor(player)),
    serve(packets.petShopBuyPet, (player, { npcIdx, payment }) =>
      atVendor(player, () => sellPet(player, npcIdx, payment)),
    ),
    serve(packets.petShopBuyCostume, (player, { itemNo }) => atVendor(player, () => sellCostume(player, itemNo))),
  ],
};
