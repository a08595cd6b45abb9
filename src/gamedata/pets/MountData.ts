import { EventEmitter } from '../../util/EventEmitter';
import { hasBit } from '../../util/hasBit';
import { MOUNTS, type MountRow } from './MOUNTS';

const NO_SLOT = -1;

const SLOT_BY_NPC = new Map(MOUNTS.map(({ npcId }, slot) => [npcId, slot]));
const SLOT_BY_ITEM = new Map(MOUNTS.map(({ item }, slot) => [item, slot]));

interface MountState {
  owned?: number;
  mountNpcId?: number;
  speeds?: readonly number[];
}

/** The player's stable as the server last told of it, and the roster that serves every rider. */
export class _MountData extends EventEmitter<{ changed: [] }> {
  readonly MOUNTS = MOUNTS;
  readonly COUNT = MOUNTS.length;
  /** A bit for each place of the roster. */
  owned = 0;
  /** 0 on foot. */
  mountNpcId = 0;
  speeds: readonly number[] = [];
  loaded = false;

  /** Tells of it even if nothing differs: that is how a request is refused. */
  updateState({ owned = 0, mountNpcId = 0, speeds = [] }: MountState): void {
    Object.assign(this, { owned, mountNpcId, speeds, loaded: true });
    this.emit('changed');
  }

  /** For the next character. */
  reset(): void {
    Object.assign(this, { owned: 0, mountNpcId: 0, speeds: [], loaded: false });
  }

  owns(npcId: number): boolean {
    return this.maskHas(this.owned, npcId);
  }

  ownsAny(): boolean {
    return this.owned !== 0;
  }

  /** The server's figure, which it has capped, before the roster's. */
  speedFor(npcId: number): number {
    return this.speeds[this.slot(npcId)] ?? this.forNpc(npcId)?.speed ?? 0;
  }

  /** -1 for a creature that nobody rides. */
  slot(npcId: number): number {
    return SLOT_BY_NPC.get(npcId) ?? NO_SLOT;
  }

  isMountNpc(npcId: number): boolean {
    return SLOT_BY_NPC.has(npcId);
  }

  forNpc(npcId: number): MountRow | null {
    return MOUNTS[this.slot(npcId)] ?? null;
  }

  isMountItem(itemNo: number): boolean {
    return SLOT_BY_ITEM.has(itemNo);
  }

  /** 0 for a consumable that tames nothing. */
  npcForItem(itemNo: number): number {
    return MOUNTS[SLOT_BY_ITEM.get(itemNo) ?? NO_SLOT]?.npcId ?? 0;
  }

  name(npcId: number): string {
    return this.forNpc(npcId)?.name ?? 'Mount';
  }

  flies(npcId: number): boolean {
    return this.forNpc(npcId)?.fly === true;
  }

  maskHas(mask: number, npcId: number): boolean {
    return this.isMountNpc(npcId) && hasBit(mask, this.slot(npcId));
  }
}

export const MountData = new _MountData();

declare global {
  var MountData: _MountData;
}
globalThis.MountData = MountData;
