/*
 * Sells the mall's goods and buys gems back. A purchase goes from the catalogue into the vault's
 * claim box, and a separate request moves it from there to the bag. Catalogue rows are known by
 * their position among the goods that the world has, so the list sent and the list bought from
 * must be filtered alike. The mall's own requests pass a gate that answers players who may not use
 * it; the wish list does not.
 */
import type { Vault } from '#host/servers/Account';
import { makeItem } from '#host/servers/itemRows';
import { movePoints } from '#host/servers/movePoints';
import { serve } from '#host/servers/PacketServer';
import { unixTime } from '#host/servers/unixTime';
import { ITEMTYPE } from '#src/constants/items';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { SOURCE } from '#src/gamedata/staff/pointSources';
import {
  GEM_RESULT,
  gemBuyerPayout,
  MALL_CURRENCY,
  MALL_MIN_LEVEL,
  MALL_RESULT,
  NO_CAP,
} from '#src/gamedata/trade/mall/mallRules';
import * as packets from '#src/net/packets/game/trade/itemMall';
import { tellSlots } from '../../rules/belongings';
import { noticeFullBag } from '../../rules/notices';
import type { Player, ZoneFamily } from '../../types';
import { MALL_CATALOG, mayUseMall } from './mallCatalog';
import { isTrading } from './trade';

/** Rows a packet; the client puts them together again. */
const CHUNK = 32;
const RATION = { count: 3, seconds: 7 * 24 * 60 * 60 };

/** Of each account: what is left of its ration, and once that is nothing, when it refills. */
const rations = new WeakMap<Vault, { capLeft: number; capResetAt: number }>();

/**
 * Returns the stored object itself, which buy() counts down in place. It starts anew when there is
 * none yet, or when it is spent and its time has come. A ration with 1 or 2 left does not refill.
 */
function rationOf(vault: Vault) {
  let ration = rations.get(vault);
  if (!ration || (ration.capLeft === 0 && ration.capResetAt <= unixTime())) {
    ration = { capLeft: RATION.count, capResetAt: 0 };
    rations.set(vault, ration);
  }
  return ration;
}

/** As far as the world has the items. */
const onSale = () => MALL_CATALOG.filter(({ itemType, itemNo }) => makeItem(itemType, itemNo));

const balances = ({ account: { vault } }: Player) => ({ points: vault.diamonds, rewardPoints: vault.rewardPoints });

/**
 * Wraps a handler so that whoever may not use the mall hears the level needed, and the handler
 * never runs.
 */
function gated<Request>(answer: (player: Player, request: Request) => void) {
  return (player: Player, request: Request): void => {
    if (mayUseMall(player)) answer(player, request);
    else player.push(packets.mallLocked, { minLevel: MALL_MIN_LEVEL });
  };
}

function tellCatalog(player: Player): void {
  const ration = rationOf(player.account.vault);
  const rows = onSale().map((row) => ({
    ...row,
    setItems: [...row.setItems],
    ...(row.isRationed ? ration : { capLeft: NO_CAP, capResetAt: 0 }),
  }));
  // At least one chunk, so that an empty list still sends one marked as last. 70 rows make 3
  // chunks, starting at 0, 32 and 64.
  const chunks = Math.max(1, Math.ceil(rows.length / CHUNK));
  for (let chunk = 0; chunk < chunks; chunk++) {
    const firstIndex = chunk * CHUNK;
    const part = { chunk, last: chunk === chunks - 1, firstIndex, rows: rows.slice(firstIndex, firstIndex + CHUNK) };
    player.push(packets.mallCatalogChunk, { ...part, ...balances(player) });
  }
}

/** An empty claim box is answered with silence. */
function tellClaims(player: Player): void {
  // Empty places are left out, but each item keeps its own place number, by which it is asked for
  // later.
  const items = player.account.vault.claimBox.flatMap((item, slot) => (item ? [{ slot, item }] : []));
  if (items.length === 0) return;
  player.push(packets.mallListStart, {});
  player.push(packets.mallListReply, { items });
  player.push(packets.mallListEnd, {});
}

function buy({ account: { vault }, character }: Player, index: number, currency: number): number {
  // The index counts within the filtered list, as it does in tellCatalog(); on the whole catalogue
  // it could hit another row.
  const row = onSale()[index];
  if (!row) return MALL_RESULT.NO_ENTRY;
  // Whatever is not Diamonds counts as Reward Points.
  const withStars = currency !== MALL_CURRENCY.DIAMONDS;
  const [purse, price] = withStars ? (['rewardPoints', row.rewardPrice] as const) : (['diamonds', row.price] as const);
  // Stays null for purchases with Diamonds, which neither ask for the ration nor use it up.
  const ration = withStars && row.isRationed ? rationOf(vault) : null;
  const place = vault.claimBox.indexOf(null);
  // A reward price of 0 means not sold for points, whereas a Diamond price of 0 means free. All
  // refusals come before the first change, so a refused purchase costs nothing.
  if (withStars && price === 0) return MALL_RESULT.ONLY_DIAMONDS;
  if (ration?.capLeft === 0) return MALL_RESULT.CAP_SPENT;
  if (place < 0) return MALL_RESULT.BOX_FULL;
  if (price > vault[purse]) return MALL_RESULT.NO_POINTS;
  if (withStars) movePoints(vault, -price, SOURCE.MALL_BUY, character.name, itemName(row));
  else vault.diamonds -= price;
  vault.claimBox[place] = makeItem(row.itemType, row.itemNo, row.quantity);
  // The third rationed purchase brings this to 0 and sets the refill a week from that moment, not
  // from the first.
  if (ration && --ration.capLeft === 0) ration.capResetAt = unixTime() + RATION.seconds;
  return MALL_RESULT.OK;
}

function take(player: Player, mallSlot: number, quantity: number): void {
  const { claimBox } = player.account.vault;
  const { bag } = player.character;
  const slot = bag.fetch(claimBox, mallSlot, quantity);
  if (slot > 0) {
    const [update] = bag.now(slot);
    // Reads the claim box after the fetch, so the packet carries what is left there: 8, when 12 of
    // 20 were taken.
    player.push(packets.mallTaken, { mallSlot, update, left: { index: mallSlot, item: claimBox[mallSlot] } });
  } else noticeFullBag(player);
}

function sellGems(player: Player, bagSlot: number, count: number): { result: number; sold?: number; paid?: number } {
  const { bag } = player.character;
  // Read before the gems are taken, as the item is still needed afterwards for its name.
  const gem = bag.at(bagSlot);
  const each = gem?.itemType === ITEMTYPE.GEM ? gemBuyerPayout(onSale(), gem.itemNo) : 0;
  // Goods in the bag may be on offer in a stall or a trade, so no gem is sold from under either.
  if (player.stallSign || isTrading(player)) return { result: GEM_RESULT.BUSY };
  if (each === 0) return { result: GEM_RESULT.NOT_TAKEN };
  // Taking comes before paying: if the count cannot be taken, no points move.
  if (!bag.take(bagSlot, count)) return { result: GEM_RESULT.BAD_COUNT };
  movePoints(player.account.vault, each * count, SOURCE.MALL_GEM_SELL, player.character.name, itemName(gem!));
  tellSlots(player, bagSlot);
  return { result: GEM_RESULT.OK, sold: count, paid: each * count };
}

/** The item mall with its claim box and gem buyer, and the wish list. */
export const itemMall: ZoneFamily = {
  answers: [
    serve(packets.mallList, gated(tellClaims)),
    serve(packets.mallCatalog, gated(tellCatalog)),

    serve(
      packets.mallBuy,
      gated((player, { index, currency }) => {
        const result = buy(player, index, currency);
        player.push(packets.mallBought, { result, ...balances(player) });
        // The refreshed claim box follows the result, and after a refusal it is not sent.
        if (result === MALL_RESULT.OK) tellClaims(player);
      }),
    ),

    serve(
      packets.mallTake,
      gated((player, { slot, quantity }) => take(player, slot, quantity)),
    ),

    serve(
      packets.mallSellGem,
      gated((player, { bagSlot, quantity }) => {
        // The sale is spread first and so runs first, which makes the balances those after
        // payment.
        player.push(packets.mallGemSold, { ...sellGems(player, bagSlot, quantity), ...balances(player) });
      }),
    ),

    serve(packets.addWishList, ({ character: { wishes } }, { slot, item }) => {
      // A slot past the end is ignored, so the list does not grow.
      if (slot < wishes.length) wishes[slot] = item;
    }),
  ],
};
