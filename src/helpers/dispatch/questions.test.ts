/*
 * Checks how many boxes two requests in a row leave open. Each row names an event, two records and
 * the expected state of the boxes in order of opening. `ui.messageBox` is replaced by one that
 * keeps its boxes, so both their number and whether they are still open can be read.
 */
import { expect, test } from 'vitest';
import { PARTY_REQ_JOIN, PARTY_REQ_MAKE } from '#src/constants/serverCodes';
import { serveTables } from '#src/gamedata/testing/serveTables';
import type { EventEmitter } from '#src/util/EventEmitter';
import { Box } from './testing/Box';
import { openSession } from './testing/openSession';

test.each<[event: string, first: object, then: object, open: boolean[]]>([
  ['friend_request', { name: 'Ann' }, { name: 'Ann' }, [true]],
  ['friend_request', { name: 'Ann' }, { name: 'Bob' }, [true, true]],
  ['clan_invited', { inviterName: 'Ann' }, { inviterName: 'Ann' }, [true]],
  ['ride_request', { riderIdx: 7 }, { riderIdx: 7 }, [true]],
  ['party_req', { request: PARTY_REQ_MAKE, objectIdx: 7 }, { request: PARTY_REQ_MAKE, objectIdx: 7 }, [true]],
  // Only the newer one can still be accepted.
  ['party_req', { request: PARTY_REQ_MAKE, objectIdx: 7 }, { request: PARTY_REQ_JOIN, objectIdx: 7 }, [false, true]],
  ['party_finder_applicant', { charId: 7 }, { charId: 7 }, [true]],
])('%s of %o, and then of %o, is put in so many boxes', (event, first, then, open) => {
  serveTables({});
  const { gn, wn } = openSession();
  const boxes: Box[] = [];
  // `push` returns the new length, so one less is the index of the box just added.
  Object.assign(ui, { messageBox: (message: string) => boxes[boxes.push(new Box(message)) - 1] });
  // The event is sent on both connections, because the rows mix zone and world events; only the
  // one that knows the name reacts.
  for (const record of [first, then]) for (const line of [gn, wn]) (line as EventEmitter).emit(event, record);
  expect(boxes.map(({ isOpen }) => isOpen)).toEqual(open);
  // Open requests are remembered outside the session, so a box left open would swallow the same
  // request in a later row.
  for (const box of boxes) box.close();
});
