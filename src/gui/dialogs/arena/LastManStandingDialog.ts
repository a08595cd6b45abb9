/*
 * Shows the state of the Last Man Standing tournament as a banner that doubles as the button to
 * enter it. Each paint reads the global LastManStanding model afresh, for the texts, the prize's
 * colour and whether the banner looks tappable. A tap goes to join, which asks the same model
 * again before anything is sent.
 */
import './lastmanstanding.css';
import { SND } from '#src/audio/SND';
import { TOURNAMENT_PHASE } from '#src/net/packets/game/arena/lastManStanding';
import { EventBanner } from '../events/EventBanner';

ui.loadTemplateFile('lastmanstanding');

const { LOBBY, COUNTDOWN, BATTLE, INTERMISSION } = TOURNAMENT_PHASE;

/** The tournament's round, headcount and clock. While its lobby is open, a tap enters the player. */
export class LastManStandingDialog extends EventBanner {
  constructor() {
    super('lastmanstanding', LastManStanding, {
      prefix: 'lms',
      countdown: COUNTDOWN,
      fight: BATTLE,
      accents: { [LOBBY]: 'lms-lobby', [COUNTDOWN]: 'lms-countdown-phase', [BATTLE]: 'lms-battle' },
    });
    // The listener stays attached in every phase, so join itself has to ignore taps that come at
    // the wrong time.
    this.banner.addEventListener('click', join);
    this.start();
  }

  protected override paint(): void {
    const [word, detail] = this._phaseText();
    this.write('.name', LastManStanding.title());
    this.write('.phase', word);
    this.write('.detail', detail);
    const prize = LastManStanding.prize();
    const chip = this.find('.emblem');
    // Without a prize the empty string removes the inline colour, so that of an earlier prize
    // doesn't linger.
    chip.style.color = prize?.color ?? '';
    chip.title = prize ? `${prize.name} crown` : '';
    this.banner.classList.toggle('lms-joinable', LastManStanding.canJoin());
  }

  _phaseText(): [word: string, detail: string] {
    const { phase, entrants, alive } = LastManStanding;
    if (phase === LOBBY) return ['ENTRY OPEN', lobbyText()];
    if (phase === COUNTDOWN) return ['GET READY', `${entrants} fighters on the floor`];
    if (phase === BATTLE) return ['FIGHT', `${alive} of ${entrants} still standing`];
    // A phase not named here blanks both lines.
    return phase === INTERMISSION ? ['NEXT ROUND', 'Returning to Divid Uzodu...'] : ['', ''];
  }
}

function lobbyText(): string {
  const { registered, entrants, minPlayers, maxLevel } = LastManStanding;
  if (registered) return 'You are in. Hold position -- the round starts when the lobby closes.';
  // With 3 entrants and a minimum of 8 this starts as "3/8 entered"; the level range is added only
  // when there is an upper limit, the invitation only when a tap would be accepted.
  const parts = [`${entrants}/${minPlayers} entered`];
  if (maxLevel > 0) parts.push(`level ${LastManStanding.levelRange()}`);
  if (LastManStanding.canJoin()) parts.push('TAP HERE TO ENTER');
  return parts.join('  ·  ');
}

function join(): void {
  if (!LastManStanding.canJoin()) return;
  ui.playSound(SND.BUTTON_CLICK);
  LastManStanding.markJoinRequested();
  netGame?.lmsJoin();
}

declare global {
  interface UI {
    LastManStandingDialog: typeof LastManStandingDialog;
    lastManStandingDialog: () => LastManStandingDialog;
  }
}
ui.LastManStandingDialog = LastManStandingDialog;
ui.lastManStandingDialog = () => new LastManStandingDialog();
