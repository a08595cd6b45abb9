/*
 * Shows the Party Finder board and the player's own advert, both painted from the global
 * PartyFinder, which holds the listings, the published state and the pending application. Clicks
 * and edits go to PartyFinder, and its 'changed' event repaints the window. Two timers run beside
 * that: one asks for a fresh board, the other redraws the countdown while an application waits.
 * Whether a row's Join is dimmed and what a click on it answers come from the same refusal check,
 * so the two agree.
 */
import './partyfinder.css';
import { ALREADY_WAITING, type Listing } from '#src/gamedata/company/PartyFinder';
import { zoneName } from '#src/gamedata/quests/guide/wording';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { block, span } from '#src/platform/markup';
import { askYesNo } from '../../questions/askCount';
import { ONLY_LEADER_PUBLISHES } from './PartySettings';

ui.loadTemplateFile('partyfinder');

/** A stale board would offer parties that filled long ago. */
const REFRESH_MS = 15_000;
/**
 * The pace of the countdown on a waiting row; without a pending application the tick redraws
 * nothing.
 */
const TICK_MS = 1000;

/**
 * Before there is a player character this is false, so the window then speaks as to someone
 * without a party.
 */
const isInParty = () => MC?.party.exists ?? false;

/** The player's own advert, and under it everybody else's. */
export class PartyFinderDialog extends TransientDialog {
  readonly #switch = ui.checkbox(this, '.publish')!;
  readonly #note = ui.textbox(this, '.advert-note')!;

  constructor() {
    super('partyfinder');
    this.#note._element.maxLength = PartyFinder.COMMENT_MAX;
    this.#note.on('returnpressed', () => this.#commitNote());
    this.#note._element.addEventListener('blur', () => this.#commitNote());
    this.#switch._element.addEventListener('click', () => this.#publish());
    const refresh = ui.button(this, '.refresh')!;
    refresh.on('clicked', () => PartyFinder.refresh());
    ui.attachRipple([refresh._element]);

    this.listen(PartyFinder, 'changed', () => this.#repaint());
    this.every(REFRESH_MS, () => PartyFinder.refresh());
    this.every(TICK_MS, () => PartyFinder.appliedTo && this.#showBoard());
    // Paints what PartyFinder already knows, so the window has its content when it is centered;
    // the refresh below comes after the listener is in place.
    this.#repaint();
    this.center();
    PartyFinder.refresh();
  }

  mapName(mapId: number): string {
    return zoneName(mapId) ?? `Map ${mapId}`;
  }

  #repaint(): void {
    const mayPublish = PartyFinder.canPublish();
    this.#switch.checked(PartyFinder.published);
    this.#switch._element.classList.toggle('dimmed', !mayPublish);
    this.#note._element.disabled = !mayPublish;
    // A repaint can come in the middle of typing, so a focused field is left alone.
    if (document.activeElement !== this.#note._element) this.#note.text(PartyFinder.comment);
    this.write('.advert-state', advertState());
    this.#showBoard();
  }

  #publish(): void {
    // The click has already flipped the switch, so its state is the one the player wants. A
    // refused click has to put it back by hand, since no change in PartyFinder would bring a
    // repaint.
    if (PartyFinder.canPublish()) PartyFinder.publish(this.#switch.checked(), this.#readNote());
    else {
      this.#switch.checked(PartyFinder.published);
      GCM.system(ONLY_LEADER_PUBLISHES);
    }
  }

  /** As others will read it, and as the field then shows it. */
  #readNote(): string {
    // Falls back to the present comment when the field gives null or undefined; an empty string
    // counts as a note and is kept.
    const note = this.#note.sendable() ?? PartyFinder.comment;
    this.#note.text(note);
    return note;
  }

  #commitNote(): void {
    const note = this.#readNote();
    // Enter and leaving the field both end here, so an unchanged note is not published again.
    // While no advert is up nothing is sent; the switch reads the field itself when it is turned
    // on.
    if (PartyFinder.published && PartyFinder.canPublish() && note !== PartyFinder.comment) {
      PartyFinder.publish(true, note);
    }
  }

  #showBoard(): void {
    const { listings } = PartyFinder;
    const empty = this.find('.empty-note');
    empty.hidden = listings.length > 0;
    empty.textContent = isInParty()
      ? 'Nobody else is looking for members right now.'
      : 'Nobody is looking for members right now -- publish your own advert above.';
    // The hidden empty note doubles as the sign that there are listings to count.
    this.write(
      '.board-subtitle',
      empty.hidden ? `${listings.length} listed, nearest to your level first` : 'Nearest to your level first',
    );
    // Rows are built anew at each call, every second while an application waits, so nothing may be
    // kept in a row's elements.
    this.find('.listings').replaceChildren(...listings.map((listing) => this.#row(listing)));
  }

  #row(listing: Listing): HTMLElement {
    const { id, name, leaderLevel, comment, members, capacity, minLevel, maxLevel, canJoin } = listing;
    const isWaiting = PartyFinder.appliedTo === id;
    // Rounded up, so 14,200 ms reads as 15s. At zero the number is left out and the button says
    // just 'Waiting'.
    const seconds = Math.ceil(PartyFinder.waitingTimeLeft() / 1000);
    const join = ui.button('.primary.join');
    join.text(isWaiting ? `Waiting${seconds ? ` ${seconds}s` : ''}` : 'Join');
    // Dimmed but still clickable: the click then tells the reason.
    join._element.classList.toggle('dimmed', refusalOf(listing) !== null);
    join.on('clicked', () => apply(listing));
    ui.attachRipple([join._element]);

    // Shown where the leader wrote no comment. A range needs at least two members; a party of one
    // is described as forming.
    const levels = members > 1 ? `Members level ${minLevel}-${maxLevel}` : 'Forming a new party';
    const leader = block(
      'listing-leader',
      span('listing-name', name),
      span('listing-level', `Lv ${leaderLevel}`),
      comment ? block('listing-note', comment) : block('listing-note empty', levels),
    );
    const row = block('listing', leader, block('', `${members}/${capacity}`), block('', this.mapName(listing.map)));
    row.append(join._element);
    row.classList.toggle('waiting', isWaiting);
    // Marks a level that doesn't fit. A row that is waiting, or a player who is in a party, has
    // another reason and isn't marked.
    row.classList.toggle('blocked', !isWaiting && !isInParty() && !canJoin);
    return row;
  }
}

function advertState(): string {
  const { applicant, published } = PartyFinder;
  if (!PartyFinder.canPublish()) return ONLY_LEADER_PUBLISHES;
  if (applicant) return `Waiting for your answer about ${applicant.name} -- your advert is hidden.`;
  if (isInParty()) return published ? 'Your party is on the board.' : 'Your party is not on the board.';
  return published ? 'You are on the board -- accepting someone forms the party.' : 'You are not on the board.';
}

/**
 * The first reason that holds wins: being in a party, then a request to this leader, then one to
 * another leader, and the level last. Null means that the player may ask.
 */
function refusalOf({ id, name, canJoin }: Listing): string | null {
  if (isInParty()) return 'Leave your current party before joining another.';
  if (PartyFinder.appliedTo === id) return 'Your request is already with that party leader.';
  if (PartyFinder.appliedTo) return ALREADY_WAITING;
  return canJoin ? null : `Your level is too far from ${name}'s to join their party.`;
}

function apply(listing: Listing): void {
  // Asked again at the click, since the player may have joined a party or applied elsewhere after
  // the row was drawn.
  const refusal = refusalOf(listing);
  if (refusal) GCM.system(refusal);
  else askYesNo(`Ask ${listing.name} to let you join their party?`, () => PartyFinder.applyTo(listing.id));
}

declare global {
  interface UI {
    PartyFinderDialog: typeof PartyFinderDialog;
    /** The open one, if there is one. */
    partyFinderDialog: () => PartyFinderDialog;
  }
}
ui.PartyFinderDialog = PartyFinderDialog;
ui.partyFinderDialog = () => ui.openOnce(PartyFinderDialog);
