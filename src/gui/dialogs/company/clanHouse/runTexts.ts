/** How the run of waves reads, in the Event Hall's window and on the strip. */
import type { ClanEvent } from '#src/gamedata/company/clan/ClanHouseData';
import { CE_ENDLESS_ATK_PCT, CE_ENDLESS_HP_PCT, EVENT_PHASE } from '#src/gamedata/company/clan/clanRules';
import { formatTimeLeft } from '#src/util/text/formatClock';

/** Both repaint so often: their clocks run on between the server's reports. */
export const CE_TICK_MS = 250;
/** How long the strip shows a run that is over. */
export const CE_END_HOLD_MS = 8000;

const DOT = '  ·  ';

/** What a wave past the top one adds; nothing for the others. */
export function ceEmpowered(wave: number, topWave: number): string {
  const past = topWave > 0 ? wave - topWave : 0;
  return past > 0 ? `+${past * CE_ENDLESS_HP_PCT}% HP, +${past * CE_ENDLESS_ATK_PCT}% ATK` : '';
}

export function hallLines(run: ClanEvent, now: number): [state: string, detail: string] {
  const { wave, topWave, alive, total, level } = run;
  const clock = formatTimeLeft(run.endsAt - now);
  const best = run.bestCleared || '-';
  switch (run.phase) {
    case EVENT_PHASE.COUNTDOWN:
      return [`Starting -- wave ${wave} in ${clock}`, `Best wave cleared this run: ${best}`];
    case EVENT_PHASE.BREAK:
      return [`Wave ${wave - 1} cleared! Wave ${wave} in ${clock}`, `Best wave cleared this run: ${best}`];
    case EVENT_PHASE.FIGHT: {
      const strength = ceEmpowered(wave, topWave);
      const monsters = strength ? `Empowered monsters (${strength})` : `Level ${level} monsters`;
      return [
        `Wave ${wave} -- ${alive} / ${total} monsters left`,
        [monsters, `${clock} left`, `best this run: ${best}`].join(DOT),
      ];
    }
    default:
      return [
        'The Event Hall is quiet.',
        `Wave N brings level-N monsters (40 up to wave 100, 35 to 150, 30 to 200, then 20), up to wave ${topWave || '?'}. After that the waves never end -- each one ${CE_ENDLESS_HP_PCT}% tougher.`,
      ];
  }
}

interface Strip {
  mark: 'fighting' | 'waiting' | 'ended';
  phase: string;
  info: string;
  clock: string;
  /** Percent of the wave that has fallen. */
  progress: number;
}

/** Nothing while no run goes, and the last has been shown for long enough. */
export function stripLines(run: ClanEvent, now: number): Strip | null {
  const { phase, wave, alive, total, lastEnd } = run;
  const clock = formatTimeLeft(run.endsAt - now);
  if (phase === EVENT_PHASE.IDLE) {
    if (!lastEnd || now - lastEnd.at >= CE_END_HOLD_MS) return null;
    const info = `${lastEnd.text}  Best wave: ${lastEnd.bestCleared || '-'}`;
    return { mark: 'ended', phase: 'CLAN EVENT OVER', info, clock: '', progress: 0 };
  }
  if (phase === EVENT_PHASE.FIGHT) {
    const info = `${ceEmpowered(wave, run.topWave) || `Lv ${run.level}`}${DOT}${alive} / ${total} left`;
    const progress = total && Math.round((100 * (total - alive)) / total);
    return { mark: 'fighting', phase: `WAVE ${wave}`, info, clock, progress };
  }
  const title = phase === EVENT_PHASE.COUNTDOWN ? 'GET READY' : `WAVE ${wave - 1} CLEARED`;
  return { mark: 'waiting', phase: title, info: `Wave ${wave} is coming through the gates`, clock, progress: 0 };
}
