/*
 * Turns tracker records into elements: a heading for one item, a journal of gains and losses, and
 * a list of the living copies of a kind. Small helpers give an empty string or false when there is
 * nothing to tell, so that part drops out of the line. Serial links hand their uid to the callback
 * that the dialog supplies.
 */
import { ITEMTYPE } from '#src/constants/items';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { npcName } from '#src/gamedata/quests/guide/wording';
import { CUSTODY, FLAGGED } from '#src/gamedata/staff/custody';
import { ItemTrackerData, type JournalRow, type LiveCopy, type TrackedItem } from '#src/gamedata/staff/ItemTrackerData';
import type { ItemKind } from '#src/net/packets/values/packedItem';
import { createText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { aside, cell, headline, link, timeText, type View } from './trackerParts';

type FollowSerial = (uid: bigint) => void;

/**
 * Called below as bare functions, so neither may rely on `this`.
 */
const { eventName, locationName } = ItemTrackerData;

/** With its numbers, since names repeat. */
export const kindText = (kind: ItemKind): string => `${itemName(kind)} [${kind.itemType}:${kind.itemNo}]`.trimStart();

const person = (name: string, account: string) => (name && account ? `${name} (${account})` : name);
/**
 * The joint appears only together with text, so an empty part leaves no stray ' - '.
 */
const after = (joint: string, text: string) => text && joint + text;
const serialLink = (uid: bigint, follow: FollowSerial) => uid !== 0n && link(`#${uid}`, () => follow(uid));

export function itemHeading(item: TrackedItem): HTMLElement[] {
  const origin = eventName(item.origin) + after(' - ', person(item.bornName, item.bornAcct));
  const holder = person(item.holderName, item.holderAcct);
  const place = locationName(item.location);
  // `dead` is both the time of destruction and the flag: 0 means that the item still exists.
  const now = item.dead
    ? `Destroyed (${eventName(item.death)}) on ${timeText(item.dead)}`
    : holder
      ? `${holder} - ${place} slot ${item.slot}`
      : place;
  return [
    headline(`${kindText(item)}  #${item.uid}`),
    createText('div', '', `Origin: ${origin}${after(' on ', timeText(item.born))}`),
    createText('div', item.dead ? 'bad' : '', `Now: ${now}`),
  ];
}

export function journal(rows: JournalRow[], showsOwner: boolean, follow: FollowSerial): HTMLElement[] {
  return rows.length > 0 ? rows.map((row) => journalRow(row, showsOwner, follow)) : [aside('Nothing recorded.')];
}

function journalRow(row: JournalRow, showsOwner: boolean, follow: FollowSerial): HTMLElement {
  // A count of 0 is a gain and prints as '+0'; a loss brings its own minus sign.
  const isGain = row.count >= 0;
  const sides = [person(row.toName, row.toAcct), person(row.fromName, row.fromAcct)];
  // The owner is the receiver of a gain and the giver of a loss; the other side goes into the
  // reason.
  const [owner, other] = isGain ? sides : sides.reverse();
  // The grade sits above the low four bits: 0x35 >> 4 is 3, shown as '+3'.
  const grade = row.refine >> 4;
  const extras = (grade > 0 ? ` +${grade}` : '') + (row.socketed && row.gem ? ` (gem ${row.gem})` : '');
  // A named other side takes precedence; the text for the row's number, such as ' - Box [10:7]',
  // is used only when there is none.
  const reason = eventName(row.event) + (after(isGain ? ' from ' : ' to ', other) || after(' - ', refText(row)));
  return block(
    `entry ${isGain ? 'gain' : 'loss'} ${FLAGGED[row.event] ?? ''}`,
    cell('when', timeText(row.at)),
    cell('what', `${isGain ? '+' : ''}${row.count} ${kindText(row)}${extras}`),
    block(
      'why',
      showsOwner && owner !== '' && cell('owner', owner),
      cell('reason', reason + (row.ruze ? `  ${row.ruze.toLocaleString()}z` : '')),
    ),
    serialLink(row.uid, follow),
  );
}

/** What the row's number stands for depends on what happened. */
function refText({ event, ref }: JournalRow): string {
  // A ref of 0 makes the switch value 0 whatever the event, so a row without a number falls to the
  // default as long as no listed event is 0.
  switch (ref && event) {
    case CUSTODY.MONSTER_DROP:
    case CUSTODY.BOUGHT_FROM_NPC:
    case CUSTODY.UNION_SHOP:
    case CUSTODY.SOLD_TO_NPC:
      return npcName(ref) ?? `#${ref}`;
    case CUSTODY.OPENED_FROM_CHEST:
      return kindText({ itemType: ITEMTYPE.USE, itemNo: ref });
    case CUSTODY.QUEST_REWARD:
    case CUSTODY.TAKEN_BY_QUEST:
      return `quest ${ref}`;
    case CUSTODY.GM_SPAWNED:
    case CUSTODY.GM_REMOVED:
      return `GM #${ref}`;
    case CUSTODY.CLAN_CHEST_IN:
    case CUSTODY.CLAN_CHEST_OUT:
      return `clan #${ref}`;
    case CUSTODY.WORN_OUT:
      return `durability ${ref}`;
    default:
      return '';
  }
}

export function liveCopies(kind: ItemKind, copies: LiveCopy[], follow: FollowSerial): View {
  const none =
    'No tracked copies of that item exist. Note that stackable items carry no serial, so only equipment appears here.';
  // Rows keep the order of `copies`, so the heading's 'newest serial first' rests on the order
  // they arrive in.
  const rows = copies.map((copy) =>
    block(
      `entry ${FLAGGED[copy.origin] ?? ''}`,
      cell('when', timeText(copy.born)),
      cell('what', person(copy.holderName, copy.holderAcct) || '(nobody)'),
      cell('why', `${eventName(copy.origin)} - ${locationName(copy.location)}`),
      serialLink(copy.uid, follow),
    ),
  );
  return {
    summary: [headline(kindText(kind)), aside(`${copies.length} live copy/copies, newest serial first.`)],
    results: rows.length > 0 ? rows : [aside(none)],
  };
}
