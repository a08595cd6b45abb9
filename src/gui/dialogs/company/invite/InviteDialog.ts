/*
 * Shows the account's invite link and code, the rewards so far and a row for each listed friend.
 * All of it is drawn from the shared InviteData, which is reset on opening, requested anew and
 * painted at each change; a reported payment leads to another request. Until that data is ready
 * the copy buttons look disabled and the list of friends stays empty. Copying is asynchronous, and
 * its outcome shows for a moment on the button that was pressed.
 */
import './invite.css';
import type { Button } from '#src/gui/widgets/inputs/Button';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { copyText } from '#src/platform/copyText';
import { block, span } from '#src/platform/markup';

ui.loadTemplateFile('invite');

/** How long a button tells how the copying went. */
const LABEL_MS = 1800;
/** What the offer names until the server has told its own. */
const USUAL_REWARD = 150;

type Friend = (typeof InviteData.rows)[number];

/** The account's invite link and code, and how far the friends who came by them have got. */
export class InviteDialog extends TransientDialog {
  readonly #link = ui.textbox(this, '.link')!;
  readonly #copyLink = ui.button(this, '.copy-link')!;
  readonly #copyCode = ui.button(this, '.copy-code')!;
  readonly #labelTimer = this.timers();

  constructor() {
    super('invite');
    const field = this.#link._element;
    // Selects the whole link by mouse or by keyboard, ready to be copied by hand.
    for (const name of ['click', 'focus']) field.addEventListener(name, () => field.select());
    this.#copyLink.on('clicked', () => {
      void this.#copy(this.#copyLink, InviteData.link, 'Invite link copied -- share it with a friend!');
    });
    this.#copyCode.on('clicked', () => void this.#copy(this.#copyCode, InviteData.code, 'Invite code copied.'));
    this.listen(InviteData, 'changed', () => this.#paint());
    this.listen(InviteData, 'paid', () => netGame?.inviteRequest());
    // The last reply may have been for another account.
    InviteData.reset();
    this.#paint();
    netGame?.inviteRequest();
    this.center();
  }

  #paint(): void {
    const { loaded, link, code, reward, level, cap, capDays, paidWindow, invited, paid, earned } = InviteData;
    const isReady = InviteData.isReady();
    this._element.classList.toggle('ready', isReady);
    for (const { _element } of [this.#copyLink, this.#copyCode]) _element.classList.toggle('disabled', !isReady);
    // Data that has loaded without being ready leaves the field empty, and the hint below gives
    // the reason.
    if (isReady) this.#link.text(link);
    else this.#link.text(loaded ? '' : 'Loading...');
    // The keys are class names in the window, and the loop below writes each text to its element.
    // A reward of 0 falls back to the usual 150, and a cap of 0 shows the count without a limit.
    const texts = {
      offer: `Earn ${(reward || USUAL_REWARD).toLocaleString()} Reward Points for every friend who joins with your link and reaches level ${level}.`,
      code: isReady ? code : '--------',
      invited: invited.toLocaleString(),
      reached: paid.toLocaleString(),
      'reached-caption': `Reached ${level}`,
      earned: earned.toLocaleString(),
      period: cap > 0 ? `${paidWindow} / ${cap}` : `${paidWindow}`,
      'period-caption': `Last ${capDays} days`,
      hint: loaded ? hint() : '',
    };
    for (const [name, text] of Object.entries(texts)) this.write(`.${name}`, text);
    this.find('.invitees').replaceChildren(...(isReady ? entries() : []));
    // The number of rows changes the window's height, so it is brought back into view after they
    // are in place.
    ui.clampDialogToViewport(this);
  }

  async #copy(button: Button, text: string, line: string): Promise<void> {
    // The 'disabled' class set by the paint is only a look; this test is what keeps a press from
    // copying nothing.
    if (!text || !InviteData.isReady()) return;
    const isCopied = await copyText(text);
    // The window may have been closed during the wait, and then there is no element left to write
    // to.
    if (!this._element) return;
    if (isCopied) {
      GCM.system(line);
    } else if (button === this.#copyLink) {
      // When the link couldn't be copied, it is left selected so that the player can do it by
      // hand.
      this.#link._element.focus();
      this.#link._element.select();
    }
    caption(button, isCopied ? 'Copied!' : 'Select & copy', isCopied);
    // Resets both captions whichever button was pressed, so one timer is enough for the two.
    this.#labelTimer.only(LABEL_MS, () => {
      caption(this.#copyLink, 'Copy Link');
      caption(this.#copyCode, 'Copy Code');
    });
  }
}

function caption(button: Button, text: string, isCopied = false): void {
  button.text(text);
  button._element.classList.toggle('copied', isCopied);
}

function hint(): string {
  const { state, cap, capDays } = InviteData;
  // Tested before the general case, because OFF also differs from OK and would otherwise read as a
  // passing trouble.
  if (state === InviteData.OFF) return 'Invites are switched off on this server.';
  if (state !== InviteData.OK) return 'Invites are not available right now. Please try again later.';
  const limit = `You can be rewarded for up to ${cap} friends every ${capDays} days -- friends past the limit are paid once it frees up.`;
  return `Your friend must create a NEW account on the website using your link or code. ${cap > 0 ? limit : ''}`;
}

function entries(): HTMLElement[] {
  const { rows, invited } = InviteData;
  if (rows.length === 0) return [block('remark', 'Nobody has joined with your link yet. Share it with a friend!')];
  // The server may list fewer friends than it counts: 25 invited with 20 rows gives "+ 5 more".
  // Without a surplus the line is left out.
  const more = invited - rows.length;
  return [
    ...rows.map(entry),
    ...(more > 0 ? [block('remark', `+ ${more} more -- see the full list on the website.`)] : []),
  ];
}

function entry(friend: Friend): HTMLElement {
  const [mark, standing] = standingOf(friend);
  // Paid and refused friends are settled and get no bar; the others do, even one held back by the
  // limit.
  const bar = mark === 'paid' || mark === 'refused' ? null : ui.progressbar('.exp');
  // The share of the goal in percent: level 15 of 30 gives 50.
  bar?.value((100 * friend.level) / InviteData.level);
  return block(
    `friend ${mark}`,
    span('name', friend.name || 'No character yet'),
    bar?._element ?? null,
    span('level', `Lv. ${friend.level} / ${InviteData.level}`),
    span('standing', standing),
  );
}

/**
 * The status decides first, and the level counts only when none of the three applies. With a goal
 * of 30, a friend at 30 then reads 'Paying soon' and one at 29 'In progress'. The mark also
 * becomes a class of the row.
 */
function standingOf({ status, level }: Friend): [mark: string, text: string] {
  if (status === InviteData.PAID) return ['paid', `+${InviteData.reward.toLocaleString()} RP paid`];
  if (status === InviteData.REFUSED) return ['refused', 'Not eligible'];
  if (status === InviteData.CAPPED) return ['capped', 'Waiting (limit)'];
  return level >= InviteData.level ? ['soon', 'Paying soon'] : ['pending', 'In progress'];
}

declare global {
  interface UI {
    InviteDialog: typeof InviteDialog;
    inviteDialog: () => InviteDialog;
  }
}
ui.InviteDialog = InviteDialog;
ui.inviteDialog = () => ui.openOnce(InviteDialog);
