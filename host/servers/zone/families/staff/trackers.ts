/*
 * Answers look-ups of items, characters and points from what the accounts hold at that moment.
 * Nothing is recorded: gear() walks the bags anew for an item question, and fields about an item's
 * past go out as fixed values. Accounts are numbered by their place in accounts.all, counted from
 * 1. The answers pass through forStaff() as a whole, and greet() tells staff their level.
 */
import type { Account } from '#host/servers/Account';
import type { Accounts } from '#host/servers/Accounts';
import type { Character } from '#host/servers/Character';
import { type Answer, serve } from '#host/servers/PacketServer';
import * as packets from '#src/net/packets/game/staff/trackers';
import { type Item, isStackable } from '#src/net/packets/values/packedItem';
import { forStaff, isStaff } from '../../rules/forStaff';
import type { Player, ZoneFamily } from '../../types';

/**
 * Longer lists lose their tail without a word to the asker.
 */
const MOST_ROWS = 255;
/** Custody codes. */
const STARTER_GEAR = 20;
const IN_BAG = 1;

interface Owned {
  /**
   * Slot 12 of character 7 gives 7012. The number names a place and not the thing: moved to
   * another slot, the same hat has another uid. Slots must stay below 1000, or two characters
   * could share a number.
   */
  uid: number;
  slot: number;
  item: Item;
  account: Account;
  character: Character;
}

/** The staff's look-ups. The village keeps no journal: an item's life is where it is now. */
export function trackers(accounts: Accounts): ZoneFamily {
  const characters = () =>
    accounts.all.flatMap((account) => account.characters.map((character) => ({ account, character })));

  /** All that doesn't stack, with a serial made of its owner and place. */
  const gear = (): Owned[] =>
    characters().flatMap(({ account, character }) =>
      character.bag.slots.flatMap((item, slot) =>
        item && !isStackable(item.itemType)
          ? [{ uid: character.id * 1000 + slot, slot, item, account, character }]
          : [],
      ),
    );

  // Origin, birth and death are the same for whatever is found, as no past is known. The location
  // is fixed too, because gear() looks nowhere but in the bags' slots.
  const registryEntry = ({ uid, account, character }: Owned) => ({
    uid,
    origin: STARTER_GEAR,
    originRef: 0,
    born: 0,
    holder: character.id,
    holderName: character.name,
    holderAcct: account.name,
    location: IN_BAG,
    dead: 0,
    death: 0,
  });

  // Upper and lower case are alike here, so "torv" finds Torv. A name that nobody has gives
  // undefined, which the callers answer with a not-found packet.
  const byCharacter = (name: string) =>
    characters().find(({ character }) => character.name.toLowerCase() === name.toLowerCase());

  function tellAccount(player: Player, account: Account | undefined): void {
    if (!account) {
      player.push(packets.accountNotFound, {});
      return;
    }
    const accountId = accounts.all.indexOf(account) + 1;
    const { diamonds, rewardPoints } = account.vault;
    player.push(packets.trackedAccount, {
      accountId,
      accountName: account.name,
      diamonds,
      rewardPoints,
      accessLevel: account.accessLevel,
      online: [...player.zones.players].some((each) => each.account === account),
      characters: account.characters,
    });
    // No ledger is read here, so the history names the account and nothing more.
    player.push(packets.pointsHistory, { accountId });
  }

  // The outer call fixes the currency, and the function it returns is the handler. The same flag
  // goes out with the list, to say which ranking it is.
  const tellRichest = (diamonds: boolean) => (player: Player) => {
    const currency = diamonds ? 'diamonds' : 'rewardPoints';
    // The ids are given before the sort, so they stay places in accounts.all and don't become
    // ranks: if the third account is the richest, the first row has id 3. Accounts with nothing
    // are listed too.
    const entries = accounts.all.map(({ name, vault, characters }, i) => ({
      accountId: i + 1,
      accountName: name,
      diamonds: vault.diamonds,
      rewardPoints: vault.rewardPoints,
      topChar: characters.toSorted((a, b) => b.level - a.level)[0]?.name ?? '',
    }));
    // Sorts the fresh array that map() made, so accounts.all keeps its order. The cut has to come
    // after this, or a rich account late in the list would be missed.
    entries.sort((a, b) => b[currency] - a[currency]);
    player.push(packets.richestAccounts, { diamonds, entries: entries.slice(0, MOST_ROWS) });
  };

  const answers: Answer<Player>[] = [
    serve(packets.trackItemSerial, (player: Player, { uid }) => {
      const found = gear().find((each) => each.uid === uid);
      if (!found) return player.push(packets.itemNotFound, {});
      const { itemType, itemNo } = found.item;
      player.push(packets.trackedItem, { ...registryEntry(found), itemType, itemNo, slot: found.slot, rows: [] });
    }),
    serve(packets.trackCharacter, (player: Player, { name }) => {
      const found = byCharacter(name)?.character;
      // Name and id are sent without rows, since there are no movements to show.
      if (found) player.push(packets.trackedCharacter, { charId: found.id, charName: found.name });
      else player.push(packets.itemNotFound, {});
    }),
    serve(packets.trackItemKind, (player: Player, { itemType, itemNo }) => {
      // Matches come in the order of accounts, then characters, then slots, and that order decides
      // who is left out when there are too many.
      const same = gear().filter(({ item }) => item.itemType === itemType && item.itemNo === itemNo);
      player.push(packets.trackedKind, { itemType, itemNo, entries: same.slice(0, MOST_ROWS).map(registryEntry) });
    }),
    serve(packets.trackSuspicious, (player: Player) => player.push(packets.suspiciousRows, {})),
    serve(packets.trackPointsOfCharacter, (player: Player, { name }) =>
      tellAccount(player, byCharacter(name)?.account),
    ),
    serve(packets.trackPointsOfAccount, (player: Player, { name }) => tellAccount(player, accounts.find(name))),
    serve(packets.mostDiamonds, tellRichest(true)),
    serve(packets.mostRewardPoints, tellRichest(false)),
  ];

  return {
    // With the character: the interface is built by what it knows then.
    greet(player) {
      const gmLevel = player.account.accessLevel;
      if (!isStaff(player)) return;
      player.push(packets.itemTrackLevel, { gmLevel });
      player.push(packets.pointsTrackLevel, { gmLevel });
    },
    answers: forStaff(answers),
  };
}
