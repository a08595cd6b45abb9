/*
 * Sends staff lookups of items, characters and account points, and names the events under which
 * the answers arrive. The request methods return nothing, so a result has to be awaited through
 * those events. The methods pass their arguments on, except that `itemTrackSuspicious` picks a
 * scope and `pointsTrackTop` picks a packet.
 */
import * as packets from '../../packets/game/staff/trackers';
import type { GameFamily } from '../GameClientCore';

/**
 * The two forms carry no tag; the presence of `charName` tells them apart.
 */
type Scope = { charName: string } | { itemType: number; itemNo: number };

/** Staff look up where items went and what accounts own. The server answers nobody else. */
export const trackers = {
  events: {
    itemtrack_gmlevel: packets.itemTrackLevel,
    itemtrack_item: packets.trackedItem,
    itemtrack_char: packets.trackedCharacter,
    itemtrack_find: packets.trackedKind,
    itemtrack_suspicious: packets.suspiciousRows,
    itemtrack_notfound: packets.itemNotFound,
    pointstrack_gmlevel: packets.pointsTrackLevel,
    pointstrack_account: packets.trackedAccount,
    pointstrack_top: packets.richestAccounts,
    pointstrack_history: packets.pointsHistory,
    pointstrack_notfound: packets.accountNotFound,
  },

  requests: {
    // Pass a bigint for serials above 2^53, since a number has lost digits before it gets here.
    // `BigInt` throws on a fraction.
    itemTrackByUid(uid: bigint | number): void {
      this.request(packets.trackItemSerial, { uid: BigInt(uid) });
    },

    itemTrackByChar(name: string): void {
      this.request(packets.trackCharacter, { name });
    },

    itemTrackByItem(itemType: number, itemNo: number): void {
      this.request(packets.trackItemKind, { itemType, itemNo });
    },

    /** Without a scope: on the whole server. */
    itemTrackSuspicious(scope?: Scope | null): void {
      // Type 0 with number 0 is a real item and goes as scope 2. If either is negative, the search
      // covers the whole server.
      if (scope && 'charName' in scope) this.request(packets.trackSuspicious, { scope: 1, ...scope });
      else if (scope && scope.itemType >= 0 && scope.itemNo >= 0) {
        this.request(packets.trackSuspicious, { scope: 2, ...scope });
      } else this.request(packets.trackSuspicious, {});
    },

    pointsTrackByChar(name: string): void {
      this.request(packets.trackPointsOfCharacter, { name });
    },

    pointsTrackByAccount(name: string): void {
      this.request(packets.trackPointsOfAccount, { name });
    },

    pointsTrackTop(diamonds: boolean): void {
      this.request(diamonds ? packets.mostDiamonds : packets.mostRewardPoints, {});
    },
  },
} satisfies GameFamily;
