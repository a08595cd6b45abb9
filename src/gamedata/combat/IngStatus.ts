import type { Object3D } from 'three';
import type { Effect } from '../../effects/Effect';
import { SKILL, STATUS } from '../../loaders/columns';
import { cellNumbers } from '../../loaders/tables/cellNumbers';
import { addPlayerModel } from '../../objects/playerModels';
import { Int64 } from '../../types/Int64';
import { EventEmitter } from '../../util/EventEmitter';
import { ABILTYPE } from '../character/ABILTYPE';
import { AURA_DROP, FLAG_ING, FLAG_ING_TO_ING, ING, ING_TO_FLAG, ING_TO_STB } from './statusFlags';

interface TrackedStatus {
  /** Of the status table; several rows may share one status. */
  rowIdx: number;
  /** On the wall clock in milliseconds; 0 when nobody knows. */
  endTime: number;
  /** The change of the move speed. */
  flat: number;
  pct: number;
}

interface ActiveStatus {
  ing: number;
  rowIdx: number;
  name: string;
  iconIdx: number;
  isDebuff: boolean;
  endTime: number;
}

class Property {
  /** Whether the aura is still wanted. */
  active = true;
  effect: Effect | null = null;
}

/** Each effect group of a skill takes four columns. */
const GROUPS = [0, 4, 8];

/**
 * Which buffs and debuffs somebody is under. The server says when one lands and when it is over; the end times are for
 * showing only.
 */
export class IngStatus extends EventEmitter<{ changed: [] }> {
  static readonly Property = Property;

  /** Where auras hang; without one there are none. */
  rootObj: Object3D | null;
  flags: Int64;
  readonly timers: readonly number[];
  readonly values: Readonly<Record<number, number>>;
  /** By the codes of `ING`. */
  readonly statuses: Record<number, TrackedStatus | undefined> = {};
  readonly properties: Record<number, Property | undefined> = {};

  constructor(
    rootObj?: Object3D | null,
    flags?: Int64 | null,
    timers: readonly number[] = [],
    values: Readonly<Record<number, number>> = {},
  ) {
    super();
    this.rootObj = rootObj ?? null;
    this.flags = flags ?? new Int64();
    this.timers = timers;
    this.values = values;
    this.onStatusChange();
  }

  hasFlag(flag: Int64): boolean {
    return this.flags.hasBits(flag);
  }

  setFlag(flag: Int64): void {
    this.flags = new Int64(this.flags.lo | flag.lo, this.flags.hi | flag.hi);
  }

  /** Takes the server's word for which statuses last. */
  setServerFlags(flags: Int64 | number): void {
    this.flags = typeof flags === 'number' ? new Int64(flags) : new Int64(flags.lo, flags.hi);
    this.onStatusChange();
  }

  /** Auras that are wanted hang themselves onto the new node. */
  setRootObj(rootObj: Object3D | null): void {
    if (rootObj === this.rootObj) return;
    for (const code of Object.keys(this.properties)) this._stopAura(Number(code));
    this.rootObj = rootObj;
    this.onStatusChange();
  }

  /** A skill has landed, with those of its three effect groups whose bits are set. */
  applySkill(skillIdx: number, successBits: number, _primaryStat?: number, _secondaryStat?: number): void {
    const row = GDM.getIfLoaded('skill_data')?.getData(skillIdx);
    if (!row) return;
    const skill = cellNumbers(row);
    const table = GDM.getNow('list_status');
    GROUPS.forEach((group, index) => {
      const statusRow = skill[SKILL.BUFF_STATUS1 + group];
      if (!(successBits & (1 << index)) || !(statusRow > 0) || statusRow >= table.rowCount) return;
      const flag = ING_TO_FLAG[cellNumbers(table.row(statusRow))[STATUS.TYPE]];
      if (!flag) return;
      this.setFlag(flag);
      const changesSpeed = skill[SKILL.BUFF_STAT1 + group] === ABILTYPE.SPEED;
      this._trackStatus(
        FLAG_ING_TO_ING.get(flag)!,
        statusRow,
        skill[SKILL.DURATION],
        changesSpeed ? skill[SKILL.BUFF_VALUE1 + group] : 0,
        changesSpeed ? skill[SKILL.BUFF_PERCENT1 + group] : 0,
      );
    });
    this.onStatusChange();
  }

  /** Buffs first, each kind by its codes. */
  getActiveStatuses(): ActiveStatus[] {
    const table = GDM.getNow('list_status');
    const active: ActiveStatus[] = [];
    for (const [code, status] of Object.entries(this.statuses)) {
      if (!status || status.rowIdx >= table.rowCount) continue;
      const row = table.row(status.rowIdx);
      active.push({
        ing: Number(code),
        rowIdx: status.rowIdx,
        name: row[STATUS.NAME],
        iconIdx: cellNumbers(row)[STATUS.ICON],
        isDebuff: cellNumbers(row)[STATUS.IS_DEBUFF] === 1,
        endTime: status.endTime,
      });
    }
    return active.sort((a, b) => Number(a.isDebuff) - Number(b.isDebuff) || a.ing - b.ing);
  }

  /** Brings what is tracked and the auras in line with the flags. */
  onStatusChange(): void {
    const table = GDM.getNow('list_status');
    for (const flag of Object.values(FLAG_ING)) {
      const code = FLAG_ING_TO_ING.get(flag)!;
      if (!this.hasFlag(flag)) {
        this._stopAura(code);
        delete this.statuses[code];
        continue;
      }
      const usualRow = ING_TO_STB[code];
      if (usualRow === undefined || usualRow >= table.rowCount) continue;
      const effect = Number.parseInt(table.item(usualRow, STATUS.EFFECT), 10);
      if (!this.properties[code] && effect >= 0) this._startAura(code, effect);
      if (!this.statuses[code]) this._trackStatus(code, usualRow);
    }
    this.emit('changed');
  }

  /** What the statuses add to a move speed, in its own unit. */
  getMoveSpeedDelta(base: number): number {
    const worth = (status: TrackedStatus | undefined) => {
      if (!status) return 0;
      return status.flat + (status.pct > 0 ? Math.max(1, Math.floor((base * status.pct) / 100)) : 0);
    };
    return worth(this.statuses[ING.INC_MOV_SPEED]) - worth(this.statuses[ING.DEC_MOV_SPEED]);
  }

  _trackStatus(code: number, rowIdx: number, duration = 0, flat = 0, pct = 0): void {
    this.statuses[code] = { rowIdx, endTime: duration > 0 ? Date.now() + duration * 1000 : 0, flat, pct };
  }

  _startAura(code: number, effectRow: number): void {
    // Stored at once: the next change must not start a second one while this one loads.
    const aura = new Property();
    this.properties[code] = aura;
    if (!this.rootObj) return;
    EffectManager.loadEffectByIdx(effectRow, (effect) => {
      const { rootObj } = this;
      if (!effect || !aura.active || !rootObj) return;
      const { rootObj: linked, rootObj2: free } = effect;
      rootObj.add(linked, free);
      const drop = AURA_DROP[effectRow] ?? 0;
      linked.position.z += drop;
      free.position.z += drop;
      aura.effect = effect;
      effect.on('finish', () => {
        effect.dispose();
        if (aura.effect === effect) aura.effect = null;
      });
      effect.play();
    });
  }

  _stopAura(code: number): void {
    const aura = this.properties[code];
    if (!aura) return;
    aura.active = false;
    aura.effect?.dispose();
    aura.effect = null;
    delete this.properties[code];
  }
}

declare global {
  var IngStatus: typeof import('./IngStatus').IngStatus;
  interface PlayerModels {
    ingStatus: IngStatus;
  }
}
globalThis.IngStatus = IngStatus;
addPlayerModel('ingStatus', () => new IngStatus());
