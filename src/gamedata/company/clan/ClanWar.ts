import type { WarringClan } from '#src/net/packets/game/company/clanHouse';
import type { ZoneObject } from '#src/objects/ZoneObject';
import { EventEmitter } from '#src/util/EventEmitter';

export interface ClanWarState {
  active: boolean;
  /** By the wall clock; the war ends sooner when a clan loses its last crystal. */
  endsAt: number;
  clans: WarringClan[];
}

const isCrystal = (object: ZoneObject): boolean => Boolean(object.clanWarOwner);

/** The war between the clans that own a house. */
export class _ClanWar extends EventEmitter<{ state: [ClanWarState]; denied: [reason: number] }> {
  state: ClanWarState | null = null;

  updateState({ active, secondsLeft = 0, clans = [] }: Partial<ClanWarState & { secondsLeft: number }>): void {
    this.state = { active: Boolean(active), endsAt: Date.now() + secondsLeft * 1000, clans };
    this.emit('state', this.state);
  }

  denied(reason: number): void {
    this.emit('denied', reason);
  }

  isActive(): boolean {
    return this.state?.active ?? false;
  }

  /** Crystals come a packet before the war begins, and stay a little after its end. */
  isWarMap(): boolean {
    return GZM.objects?.liveObjects.some(isCrystal) ?? false;
  }

  blocksLocalCombat(): boolean {
    return !this.isActive() && this.isWarMap();
  }

  requestState(): void {
    netGame?.clanWarRequestState();
  }

  raid(clanId: number): void {
    netGame?.clanWarRaid(clanId);
  }
}

declare global {
  var ClanWar: _ClanWar;
}
globalThis.ClanWar = new _ClanWar();
