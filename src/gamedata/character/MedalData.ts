import { addPlayerModel } from '../../objects/playerModels';
import { EventEmitter } from '../../util/EventEmitter';

/** Shaped like a status, so that the buff bar and its tooltip treat both alike. */
export interface ActiveMedal {
  name: string;
  glyph: string;
  isDebuff: false;
  isMedal: true;
  endTime: number;
}

/** When the account's boosts run out, as the server told. It emits `changed` at such news, but not when one runs out. */
export class MedalData extends EventEmitter<{ changed: [] }> {
  /** By the action of the coupon's packet. */
  static readonly INFO: Readonly<Record<number, { label: string; glyph: string } | undefined>> = {
    4: { label: 'EXP', glyph: 'XP' },
    5: { label: 'Drop Rate', glyph: '$' },
    6: { label: 'Stat Drop', glyph: '✦' },
    7: { label: 'Retrieval', glyph: '↻' },
    8: { label: 'Egg Points x2', glyph: 'x2' },
  };

  readonly #expiry: Record<number, number> = {};

  setExpiry(action: number, endTime: number): void {
    if (!MedalData.INFO[action] || !(endTime > Date.now())) return;
    this.#expiry[action] = endTime;
    this.emit('changed');
  }

  /** In the order of their actions. */
  getActiveMedals(): ActiveMedal[] {
    const running = Object.entries(this.#expiry).filter(([, endTime]) => endTime > Date.now());
    return running.map(([action, endTime]) => {
      const { label, glyph } = MedalData.INFO[Number(action)]!;
      return { name: label, glyph, isDebuff: false, isMedal: true, endTime };
    });
  }
}

declare global {
  var MedalData: typeof import('./MedalData').MedalData;
  interface PlayerModels {
    medals: MedalData;
  }
}
globalThis.MedalData = MedalData;
addPlayerModel('medals', () => new MedalData());
