/*
 * Answers the staff's questions about items from one shared ItemJournal, and keeps that journal up
 * to date. The journal learns of movements by stocktaking alone: watch() puts one before and one
 * after the requests that have a cause and the tracker's own queries, and greet() takes one when a
 * player comes. A query therefore reads a journal that was brought up to date just before it ran.
 */
import type { Accounts } from '#host/servers/Accounts';
import { serve } from '#host/servers/PacketServer';
import { isSameKind } from '#src/gamedata/bag/items/isSameItem';
import { CUSTODY, LOCATION } from '#src/gamedata/staff/custody';
import * as packets from '#src/net/packets/game/staff/trackers';
import { forStaff, isStaff } from '../../rules/forStaff';
import type { ZoneFamily } from '../../types';
import { CAUSES } from './CAUSES';
import { type Holder, ItemJournal, type Movement, type Piece } from './ItemJournal';

const namesOf = (holder?: Holder) =>
  [holder?.character.id ?? 0, holder?.character.name ?? '', holder?.account.name ?? ''] as const;

/**
 * From and to follow the sign of the count: Torv's -3 tea with Warden as other, and Warden's 3
 * with Torv as other, both read from Torv to Warden. A side that isn't known goes out as 0 and
 * empty names.
 */
function journalRow({ item, piece, owner, other, money, ...movement }: Movement) {
  const { count } = movement;
  const [fromChar, fromName, fromAcct] = namesOf(count < 0 ? owner : other);
  const [toChar, toName, toAcct] = namesOf(count < 0 ? other : owner);
  return {
    ...item,
    ...movement,
    ruze: money,
    uid: piece?.uid ?? 0n,
    fromChar,
    fromName,
    fromAcct,
    toChar,
    toName,
    toAcct,
  };
}

/**
 * A piece remembers its last holder even when it is gone or dropped, so the holder is blanked here
 * for both. One in storage still shows who put it there.
 */
function registryEntry({ uid, birth, location, end, ...piece }: Piece) {
  const [holder, holderName, holderAcct] = namesOf(end || location === LOCATION.GROUND ? undefined : piece.holder);
  return {
    uid,
    origin: birth.event,
    originRef: 0,
    born: birth.at,
    holder,
    holderName,
    holderAcct,
    location,
    dead: end?.at ?? 0,
    death: end?.event ?? 0,
  };
}

/** Keeps the journal of items, and lets staff read it. */
export function itemTracker(accounts: Accounts): ZoneFamily {
  const journal = new ItemJournal(accounts);
  // The journal's arrays are oldest first, so the last matches are cut off the end and turned
  // round.
  const newest = <T>(all: T[], isWanted: (each: T) => boolean) =>
    all.filter(isWanted).slice(-packets.MOST_ROWS).reverse();
  const rowsOf = (isWanted: (movement: Movement) => boolean) => newest(journal.movements, isWanted).map(journalRow);
  const named = (name: string) => accounts.findCharacter(name)?.character;

  const queries = forStaff([
    serve(packets.trackItemSerial, (player, { uid }) => {
      const piece = journal.pieces.find((each) => each.uid === uid);
      if (!piece) return player.push(packets.itemNotFound, {});
      const [bornChar, bornName, bornAcct] = namesOf(piece.birth.holder);
      const rows = rowsOf((movement) => movement.piece === piece);
      player.push(packets.trackedItem, {
        ...piece.item,
        ...registryEntry(piece),
        bornChar,
        bornName,
        bornAcct,
        slot: piece.slot,
        rows,
      });
    }),

    serve(packets.trackCharacter, (player, { name }) => {
      const character = named(name);
      if (!character) return player.push(packets.itemNotFound, {});
      const rows = rowsOf(({ owner }) => owner.character === character);
      player.push(packets.trackedCharacter, { charId: character.id, charName: character.name, rows });
    }),

    serve(packets.trackItemKind, (player, kind) => {
      const live = newest(journal.pieces, ({ item, end }) => !end && isSameKind(kind, item));
      player.push(packets.trackedKind, { ...kind, entries: live.map(registryEntry) });
    }),

    serve(packets.trackSuspicious, (player, { charName, itemType, itemNo = 0 }) => {
      // null stands for everybody, undefined for a name that nobody has. The two must stay apart,
      // or a mistyped name would list everyone's losses.
      const character = charName === undefined ? null : named(charName);
      if (character === undefined) return player.push(packets.itemNotFound, {});
      const isInScope = ({ owner, item }: Movement) =>
        (!character || owner.character === character) &&
        (itemType === undefined || isSameKind({ itemType, itemNo }, item));
      const rows = rowsOf((each) => each.event === CUSTODY.UNEXPLAINED && each.count < 0 && isInScope(each));
      player.push(packets.suspiciousRows, { rows });
    }),
  ]);

  return {
    answers: queries,

    greet(player) {
      // Without a cause, what changed since the last stocktaking is booked as unexplained. A
      // character seen for the first time gets its belongings booked as starter gear.
      journal.takeStock();
      if (isStaff(player)) player.push(packets.itemTrackLevel, { gmLevel: player.account.accessLevel });
    },

    watch(answer) {
      const cause = CAUSES.get(answer.kind);
      // The queries are known by identity, so watch() must be handed the same objects that
      // `answers` holds.
      if (!cause && !queries.includes(answer)) return answer;
      return {
        ...answer,
        run(player, request) {
          // Books whatever moved earlier, so that it isn't put down to this request.
          journal.takeStock();
          // Has to come before the run: once a hat is picked up its drop is gone, and sweeping
          // then would end the piece before the second stocktaking could find it on the ground.
          journal.sweepGround(player.zones.drops);
          // Read before the run, which may change what it is taken from.
          const ref = cause?.ref?.(player, request);
          answer.run(player, request);
          // Covers what moved until run() returned. Anything later falls to the next stocktaking,
          // which names no cause.
          journal.takeStock(cause, ref);
        },
      };
    },
  };
}
