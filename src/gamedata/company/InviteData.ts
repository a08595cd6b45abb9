import type { Read } from '../../net/PacketType';
import { FRIEND_STATUS, INVITE_STATE, type inviteInfo } from '../../net/packets/game/company/invites';
import { EventEmitter } from '../../util/EventEmitter';

type Reply = Omit<Read<typeof inviteInfo>, 'action'>;

/** The link is shown and put on the clipboard, so nothing else is taken for one. */
const WEB_ADDRESS = /^https?:\/\/[^\s"'<>\\]+$/;

const NO_REPLY: Reply = {
  state: INVITE_STATE.UNAVAILABLE,
  link: '',
  code: '',
  reward: 0,
  level: 250,
  cap: 0,
  capDays: 30,
  paidWindow: 0,
  invited: 0,
  paid: 0,
  earned: 0,
  rows: [],
};

/** The account's invite link and the friends who came by it, as the last reply told. Emits `changed`, and `paid` when that is out of date. */
export class _InviteData extends EventEmitter<{ changed: []; paid: [] }> {
  readonly OFF = INVITE_STATE.OFF;
  readonly OK = INVITE_STATE.OK;
  readonly UNAVAILABLE = INVITE_STATE.UNAVAILABLE;
  readonly PENDING = FRIEND_STATUS.PENDING;
  readonly PAID = FRIEND_STATUS.PAID;
  readonly REFUSED = FRIEND_STATUS.REFUSED;
  readonly CAPPED = FRIEND_STATUS.CAPPED;

  loaded!: boolean;
  state!: number;
  link!: string;
  code!: string;
  /** Reward Points for each friend who reaches the `level`. */
  reward!: number;
  level!: number;
  /** At most so many friends are paid for in `capDays`; 0 for no limit. */
  cap!: number;
  capDays!: number;
  /** How many were, in this period. */
  paidWindow!: number;
  invited!: number;
  paid!: number;
  earned!: number;
  rows!: Reply['rows'];

  constructor() {
    super();
    this.reset();
  }

  reset(): void {
    Object.assign(this, NO_REPLY, { loaded: false });
  }

  update(reply: Partial<Reply>): void {
    Object.assign(this, NO_REPLY, reply, { loaded: true });
    this.level ||= NO_REPLY.level;
    this.capDays ||= NO_REPLY.capDays;
    if (!WEB_ADDRESS.test(this.link)) this.link = '';
    if (this.state === this.OK && !this.link) this.state = this.UNAVAILABLE;
    this.emit('changed');
  }

  isReady(): boolean {
    return this.loaded && this.state === this.OK;
  }
}

declare global {
  var InviteData: _InviteData;
}
globalThis.InviteData = new _InviteData();
