/*
 * Lists the mounts with their speed and state, and turns a click on an owned one into a request to
 * ride it or get off. What is shown comes from `MountData`, whose 'changed' event ends the wait
 * and repaints the whole window. Until then further clicks are dropped; if no change arrives in
 * time, the state is requested anew.
 */
import './mount.css';
import type { MountRow } from '#src/gamedata/pets/MOUNTS';
import { MountData } from '#src/gamedata/pets/MountData';
import { block } from '#src/platform/markup';
import { TransientDialog } from '../../widgets/TransientDialog';
import { AwaitedAnswer } from './AwaitedAnswer';

ui.loadTemplateFile('mount');

const ON_FOOT = 0;

/**
 * Copied before sorting, so the shared table keeps its own order. Equal levels give 0, which falls
 * through to speed: level 10 at speed 20 comes before level 10 at speed 30.
 */
const BY_LEVEL = [...MountData.MOUNTS].sort((one, other) => one.level - other.level || one.speed - other.speed);

/** The stable: every creature there is to ride. A click only asks; what is shown is the server's answer. */
export class MountDialog extends TransientDialog {
  readonly #answer = new AwaitedAnswer(this, () => netGame?.mountRequestState());
  readonly #dismount = ui.button(this, '.dismount')!;

  constructor() {
    super('mount');
    this.#dismount.on('clicked', () => MountData.mountNpcId && this.#ride(ON_FOOT));
    this.listen(MountData, 'changed', () => this.#repaint());
    this.#repaint();
    // The window is first painted from what is already held; the reply to this brings it up to
    // date.
    netGame?.mountRequestState();
    this.center();
  }

  #repaint(): void {
    this.#answer.end();
    const { loaded, mountNpcId } = MountData;
    this._element.classList.toggle('is-empty', !MountData.ownsAny());
    this.write('.empty-text', loaded ? 'You have no mounts yet.' : 'Loading...');
    this.write('.empty-hint', loaded ? 'Use a mount whistle or horn to tame one.' : '');
    this.write(
      '.current',
      mountNpcId ? `Riding: ${MountData.name(mountNpcId)}  (${MountData.speedFor(mountNpcId)} speed)` : 'On foot.',
    );
    this.write(
      '.hint',
      mountNpcId ? 'Dismount before fighting. Taking damage will throw you off.' : 'Click a mount to ride it.',
    );
    this.#dismount._element.classList.toggle('disabled', !mountNpcId);
    this.find('.roster').replaceChildren(...BY_LEVEL.map((mount) => this.#row(mount)));
  }

  #row({ npcId, name, level }: MountRow): HTMLElement {
    const isOwned = MountData.owns(npcId);
    const isRidden = MountData.mountNpcId === npcId;
    // With no character, or a level of 0, the mount's own level stands in, and a level is never
    // below itself, so the row isn't marked as locked.
    const isLocked = isOwned && (MC?.level || level) < level;
    // The first that applies wins: not owned, then level too low, then ridden. Otherwise this is
    // `false` and the row shows its speed alone.
    const note = !isOwned ? 'locked' : isLocked ? `Lv ${level}` : isRidden && 'riding';
    const row = block('mount-row');
    row.classList.toggle('riding', isRidden);
    row.classList.toggle('unowned', !isOwned);
    row.classList.toggle('locked', isLocked);
    row.append(block('name', name), block('figures', `${MountData.speedFor(npcId)} spd${note ? `  ·  ${note}` : ''}`));
    // Also under the level: the server's answer tells more than a row that does nothing.
    if (isOwned) row.addEventListener('click', () => this.#ride(isRidden ? ON_FOOT : npcId));
    return row;
  }

  #ride(npcId: number): void {
    // Checked before the wait begins, so no wait is started for a request that can't be sent.
    if (this.#answer.isAwaited || !netGame) return;
    this.#answer.begin();
    netGame.mountRide(npcId);
  }
}

declare global {
  interface UI {
    MountDialog: typeof MountDialog;
    mountDialog: () => MountDialog;
  }
}
ui.MountDialog = MountDialog;
ui.mountDialog = () => ui.openOnce(MountDialog);
