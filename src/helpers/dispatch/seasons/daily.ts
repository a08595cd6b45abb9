/*
 * Greets the player once with the day's running events, and turns earthquake phases into screen
 * shakes. A snapshot is stored in EventState first; the greeting is then built from that state,
 * not from the message, so it can also be given later.
 */
import type { GameUI } from '#src/gui/hud/GameUI';
import { QUAKE } from '#src/net/packets/game/seasons/earthquake';
import { ask } from '../questions';
import type { ZoneEvents } from '../types';

const HOUR_SECONDS = 3600;
/** Metres, and seconds. */
const TREMOR = 0.35;
/**
 * Spread into the trigger call, so the order must stay strength, then duration.
 */
const STRIKE = [1.1, 0.6] as const;

export function onDailyEvents(snapshot: ZoneEvents['event_state']): void {
  EventState.update(snapshot);
  // Without a HUD the greeting is not marked as given, so a later call of greetWithEvents can
  // still make it.
  const hud = StateManager.get('game').gameUI;
  if (hud) greetWithEvents(hud);
}

/** Only the page's first snapshot is announced, and not to a newcomer, who has the tutorial to read. */
export function greetWithEvents(hud: GameUI): void {
  if (!EventState.received || EventState.greeted) return;
  // Set before the level and the list are looked at: a newcomer, or a day without events, uses up
  // the greeting too.
  EventState.greeted = true;
  const lines = MC?.level === 1 ? [] : runningEvents();
  if (lines.length > 0) hud.afterNews(() => void ask(["Today's active events:", ...lines].join('\n\n')));
}

export function onEarthquake({ phase, warningSeconds }: ZoneEvents['earthquake_event']): void {
  if (phase === QUAKE.WARNING) ScreenShake.trigger(TREMOR, warningSeconds);
  else if (phase === QUAKE.STRIKE) ScreenShake.trigger(...STRIKE);
  else if (phase === QUAKE.OVER || phase === QUAKE.CALLED_OFF) ScreenShake.stop();
}

function runningEvents(): string[] {
  const { cursedActive, cursedMonster, motdMapName, goalsMonster, goalsRequired, goalsProgress } = EventState;
  const lines: string[] = [];
  if (cursedActive && cursedMonster) lines.push(`[Cursed Monster Day] Hunt ${cursedMonster} for bonus EXP!`);
  if (motdMapName) lines.push(`[Map of the Day] ${motdMapName} -- bonus EXP and Drop rate.`);
  if (EventState.expRushRunning()) {
    const factor = (100 + EventState.expRushExpBonus) / 100;
    // Rounded to whole hours but at least 1, so that a rotation of 1200 seconds does not read as
    // 0h.
    const hours = Math.max(1, Math.round(EventState.expRushRotateInterval / HOUR_SECONDS));
    const where = EventState.expRushMapName || 'one map';
    lines.push(`[EXP Rush] x${factor} EXP in ${where} -- the bonus map changes every ${hours}h.`);
  }
  if (goalsMonster) {
    const state = EventState.goalsCompleted ? 'Complete! EXP reward active.' : "everyone's kills count.";
    lines.push(
      `[Server Goals] Defeat ${goalsRequired} ${goalsMonster} (${goalsProgress}/${goalsRequired}) -- ${state}`,
    );
  }
  return lines;
}
