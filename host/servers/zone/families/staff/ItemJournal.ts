import type { Account } from '#host/servers/Account';
import type { Accounts } from '#host/servers/Accounts';
import type { Character } from '#host/servers/Character';
import { FIRST_AMMO_SLOT, FIRST_CART_SLOT } from '#host/servers/itemRows';
import { unixTime } from '#host/servers/unixTime';
import { isSameItem, isSameKind } from '#src/gamedata/bag/items/isSameItem';
import { CUSTODY, LOCATION } from '#src/gamedata/staff/custody';
import { type Item, isStackable } from '#src/net/packets/values/packedItem';
import type { Drop } from '../../types';
import type { Cause } from './CAUSES';

/** The oldest are forgotten. */
const MOST_MOVEMENTS = 20_000;
const MOST_PIECES = 20_000;

export interface Holder {
  account: Account;
  character: Character;
}

/** One thing that doesn't stack, from its first sight to its end. Times are unix seconds. */
export interface Piece {
  uid: bigint;
  item: Item;
  birth: { at: number; event: number; holder: Holder };
  /** Whoever had it last. */
  holder: Holder;
  location: number;
  slot: number;
  end?: { at: number; event: number };
}

export interface Movement {
  at: number;
  event: number;
  item: Item;
  piece?: Piece;
  /** Negative for a loss. */
  count: number;
  owner: Holder;
  other?: Holder;
  /** With whom or what, as the staff's window reads it; 0 for nothing. */
  ref: number;
  /** What the owner paid or got for all that moved at once. */
  money: number;
  /** Where the owner stood. */
  map: number;
  x: number;
  y: number;
}

/** What a character had when it was last looked at. */
interface Stock {
  holder: Holder;
  slots: (Item | null)[];
  pieces: Piece[];
  money: number;
  /** How much that was more or less than the time before. */
  paid: number;
}

/** A movement whose reason isn't known yet; without a count, a change. */
type Difference = Pick<Movement, 'item' | 'piece' | 'count' | 'owner'> & { slot?: number };

const slotsOf = ({ bag }: Character) => [...bag.slots, ...bag.costumes];

/**
 * Where items went. No family writes into it: it takes stock of the bags before and after each request that moves things,
 * and books the difference under that request's cause. So nothing can leave a bag unnoticed, only unexplained.
 */
export class ItemJournal {
  /** Both oldest first. */
  readonly pieces: Piece[] = [];
  readonly movements: Movement[] = [];
  readonly #accounts: Accounts;
  #lastUid = 0n;
  readonly #stocks = new WeakMap<Character, Stock>();

  constructor(accounts: Accounts) {
    this.#accounts = accounts;
  }

  get holders(): Holder[] {
    return this.#accounts.all.flatMap((account) => account.characters.map((character) => ({ account, character })));
  }

  /** `ref` is for the rows that come of it. */
  takeStock(cause: Cause = {}, ref = 0): void {
    const differences: Difference[] = [];
    for (const holder of this.holders) {
      const stock = this.#stocks.get(holder.character);
      if (stock) differences.push(...compare(stock));
      else {
        const empty = { holder, slots: [], pieces: [], money: holder.character.bag.money, paid: 0 };
        this.#stocks.set(holder.character, empty);
        this.#book(compare(empty), { gain: CUSTODY.STARTER_GEAR });
      }
    }
    this.#book(differences, cause, ref);
  }

  /** Ends the pieces that were dropped, and lie there no longer. */
  sweepGround(drops: ReadonlyMap<number, Drop>): void {
    for (const piece of this.pieces) {
      if (piece.location !== LOCATION.GROUND || [...drops.values()].some(({ item }) => isSameKind(piece.item, item)))
        continue;
      Object.assign(piece, { location: LOCATION.GONE, end: { at: unixTime(), event: CUSTODY.EXPIRED } });
    }
  }

  #book(differences: Difference[], { gain, loss, change, place }: Cause, ref = 0): void {
    const at = unixTime();
    // Losses first: what one has lost, another may have gained.
    for (const difference of differences.sort((a, b) => Math.sign(a.count) - Math.sign(b.count))) {
      const { item, count, owner } = difference;
      const event = count === 0 ? change : ((count > 0 ? gain : loss) ?? CUSTODY.UNEXPLAINED);
      if (event === undefined) continue;
      const partner = differences.find(
        (each) => each.count * count < 0 && each.owner !== owner && isSameKind(item, each.item),
      );
      if (count < 0 && difference.piece) {
        Object.assign(difference.piece, {
          location: place ?? LOCATION.GONE,
          slot: 0,
          end: place ? undefined : { at, event },
        });
      } else if (count > 0 && !isStackable(item.itemType)) {
        const lost = differences.find(
          ({ piece }) => piece?.end && piece.holder !== owner && isSameItem(item, piece.item),
        );
        const piece =
          lost?.piece ?? this.#findAt(place, item, owner) ?? this.#register(item, { at, event, holder: owner });
        difference.piece = Object.assign(piece, {
          holder: owner,
          location: LOCATION.INVENTORY,
          slot: difference.slot,
          end: undefined,
        });
        this.#stocks.get(owner.character)!.pieces.push(piece);
      }
      const { zoneNo: map, position } = owner.character;
      const [x, y] = [Math.round(position.x), Math.round(position.y)];
      const money = event === CUSTODY.UNEXPLAINED ? 0 : this.#stocks.get(owner.character)!.paid;
      const row = { at, event, item, piece: difference.piece, count, owner, other: partner?.owner };
      this.movements.push({ ...row, ref, money, map, x, y });
    }
    this.movements.splice(0, this.movements.length - MOST_MOVEMENTS);
  }

  /** A piece that was put away there; of several that are alike, the account's own. */
  #findAt(place: number | undefined, item: Item, { account }: Holder): Piece | undefined {
    const alike = this.pieces.filter((piece) => piece.location === place && isSameItem(item, piece.item));
    const isShared = place === LOCATION.GROUND || place === LOCATION.CLAN_CHEST;
    return alike.find(({ holder }) => holder.account === account) ?? (isShared ? alike[0] : undefined);
  }

  #register(item: Item, birth: Piece['birth']): Piece {
    const piece = { uid: ++this.#lastUid, item, birth, holder: birth.holder, location: 0, slot: 0 };
    const forgotten = this.pieces.length < MOST_PIECES ? -1 : this.pieces.findIndex(({ end }) => end);
    if (forgotten >= 0) this.pieces.splice(forgotten, 1);
    this.pieces.push(piece);
    return piece;
  }
}

/** How the character's belongings differ from the stock, which is up to date afterwards but for new pieces. */
function compare(stock: Stock): Difference[] {
  const { money } = stock.holder.character.bag;
  stock.paid = Math.abs(money - stock.money);
  stock.money = money;
  const slots = slotsOf(stock.holder.character);
  if (slots.every((item, slot) => item === stock.slots[slot])) return [];
  const differences = [...compareStacks(stock, slots), ...comparePieces(stock, slots)];
  stock.slots = slots;
  return differences;
}

function compareStacks({ holder: owner, slots: before }: Stock, slots: (Item | null)[]): Difference[] {
  const kinds = new Map<string, Difference>();
  const add = (item: Item | null, count: number) => {
    if (!item || !isStackable(item.itemType)) return;
    const key = `${item.itemType}:${item.itemNo}`;
    kinds.set(key, { item, owner, count: (kinds.get(key)?.count ?? 0) + count });
  };
  for (const [slot, item] of slots.entries()) {
    const was = before[slot];
    const wasFired = slot >= FIRST_AMMO_SLOT && slot < FIRST_CART_SLOT && was && (!item || isSameKind(was, item));
    const fired = wasFired && !slots.includes(was) ? Math.max(0, was.quantity - (item?.quantity ?? 0)) : 0;
    add(item, item?.quantity ?? 0);
    add(was, fired - (was?.quantity ?? 0));
  }
  return [...kinds.values()].filter(({ count }) => count !== 0);
}

function comparePieces(stock: Stock, slots: (Item | null)[]): Difference[] {
  const owner = stock.holder;
  const unmatched = new Map(
    [...slots.entries()].flatMap(([slot, item]) => (item && !isStackable(item.itemType) ? [[slot, item]] : [])),
  );
  const missing = new Set(stock.pieces);
  const differences: Difference[] = [];
  // Items carry no serial, so a piece is known again by the best likeness that there is.
  const likenesses: ((piece: Piece, item: Item, slot: number) => boolean)[] = [
    (piece, item) => piece.item === item,
    (piece, item, slot) => piece.slot === slot && isSameKind(piece.item, item),
    (piece, item) => isSameItem(piece.item, item),
  ];
  for (const isLike of likenesses) {
    for (const [slot, item] of unmatched) {
      const piece = [...missing].find((each) => isLike(each, item, slot));
      if (!piece) continue;
      if (!isSameItem(piece.item, item)) differences.push({ item, piece, owner, count: 0 });
      Object.assign(piece, { item, slot });
      missing.delete(piece);
      unmatched.delete(slot);
    }
  }
  stock.pieces = stock.pieces.filter((piece) => !missing.has(piece));
  for (const piece of missing) differences.push({ item: piece.item, piece, owner, count: -1 });
  for (const [slot, item] of unmatched) differences.push({ item, slot, owner, count: 1 });
  return differences;
}
