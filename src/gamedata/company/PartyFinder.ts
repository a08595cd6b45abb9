import type { Read } from '../../net/PacketType';
import * as packets from '../../net/packets/game/company/partyFinder';
import { EventEmitter } from '../../util/EventEmitter';
import { isWithin } from '../../util/isWithin';

const { APPLICATION } = packets;

export type Listing = Read<typeof packets.partyAdverts>['listings'][number];
export interface Applicant {
  charId: number;
  level: number;
  job: number;
  name: string;
}

/** The results that end an application. Of an acceptance the party panel tells. */
const ENDINGS: Record<number, string | null> = {
  [APPLICATION.ACCEPTED]: null,
  [APPLICATION.DECLINED]: 'Your request to join was declined.',
  [APPLICATION.GONE]: 'That party is no longer looking for members.',
  [APPLICATION.FULL]: 'That party is already full.',
  [APPLICATION.LEVEL]: "Your level is too far from that party leader's to join.",
  [APPLICATION.IN_PARTY]: 'You are already in a party.',
  [APPLICATION.BUSY]: 'That party is answering someone else right now -- try again shortly.',
};
export const ALREADY_WAITING = 'You already have a request waiting for an answer.';

/**
 * The board on which players of all zones look for company, the player's own advert, and the requests to join that
 * either side waits for. Only the server's word changes it. It emits `changed`, and `applicant` with the record.
 */
class _PartyFinder extends EventEmitter<{ changed: []; applicant: [Applicant] }> {
  readonly COMMENT_MAX = packets.LONGEST_COMMENT;
  readonly PENDING_TIMEOUT_MS = packets.PATIENCE_MS;

  listings: Listing[] = [];
  published = false;
  comment = '';
  /** Who waits for the player's answer. */
  applicant: Applicant | null = null;
  /** The listing whose answer the player waits for, and since when. */
  appliedTo = 0;
  appliedAt = 0;
  /** The listing that was asked for last: the server's receipt doesn't name it. */
  _sending = 0;

  clear(): void {
    this.listings = [];
    this.published = false;
    this.comment = '';
    this.applicant = null;
    this.appliedTo = this.appliedAt = this._sending = 0;
  }

  refresh(): void {
    netGame?.partyFinderRequest(packets.listAdverts.action!);
  }

  publish(on: boolean, comment?: string | null): void {
    netGame?.partyFinderPublish(on, (comment ?? '').slice(0, this.COMMENT_MAX));
  }

  applyTo(id: number): void {
    this._sending = id;
    netGame?.partyFinderRequest(packets.applyToAdvert.action!, id);
  }

  answer(charId: number, accept: boolean): void {
    netGame?.partyFinderAnswer(charId, accept);
    if (this.applicant?.charId !== charId) return;
    this.applicant = null;
    this.emit('changed');
  }

  /** Milliseconds. */
  waitingTimeLeft(): number {
    const isWaiting = this.appliedTo && isWithin(this.PENDING_TIMEOUT_MS, this.appliedAt);
    return isWaiting ? this.PENDING_TIMEOUT_MS - (Date.now() - this.appliedAt) : 0;
  }

  /** A player without a party advertises for themselves. */
  canPublish(): boolean {
    return !MC?.party.exists || MC.party.isLedByPlayer;
  }

  setListings(listings: Listing[]): void {
    this.listings = listings;
    this.emit('changed');
  }

  setState(published: boolean, waiting: boolean, comment: string): void {
    this.published = published;
    this.comment = comment;
    if (!waiting) this.applicant = null;
    this.emit('changed');
  }

  setApplicant(applicant: Applicant): void {
    this.applicant = applicant;
    this.emit('applicant', applicant);
    this.emit('changed');
  }

  /** Gives back what to tell the player, if anything. */
  applyResult(result: number): string | null {
    if (result === APPLICATION.PENDING) return ALREADY_WAITING;
    if (result === APPLICATION.SENT) {
      this.appliedTo = this._sending;
      this.appliedAt = Date.now();
      this.emit('changed');
      return 'Request sent. Waiting for the party leader to answer.';
    }
    if (!(result in ENDINGS)) return null;
    this.appliedTo = this.appliedAt = this._sending = 0;
    this.emit('changed');
    return ENDINGS[result];
  }
}

declare global {
  var PartyFinder: _PartyFinder;
}
globalThis.PartyFinder = new _PartyFinder();
