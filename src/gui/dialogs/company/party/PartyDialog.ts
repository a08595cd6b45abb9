import './partyArt.css';
import './party.css';
import './PartyMember';
import { PARTY_REQ_CHANGE_OWNER } from '#src/constants/serverCodes';
import type { Member, PartyData } from '#src/gamedata/company/PartyData';
import { silently } from '#src/gui/hud/silently';
import { Dialog } from '#src/gui/widgets/Dialog';
import { askYesNo } from '../../questions/askCount';
import { dockParty } from './dockParty';
import type { PartyMember } from './PartyMember';
import { PartySettings } from './PartySettings';

ui.loadTemplateFile('party');

const NOBODY = -1;

/**
 * A card for each of the other members, over the leader's tools. It shows while there is a party, and takes turns with
 * the quest tracker in the left column. It emits `collapse-changed` with whether it is folded.
 */
export class PartyDialog extends Dialog<{ 'collapse-changed': [folded: boolean] }> {
  readonly #list = ui.list(this, '.members')!;
  readonly #fold = ui.button(this, '.fold')!;
  readonly #leaderTools = [ui.button(this, '.make-leader')!, ui.button(this, '.kick')!];
  readonly #party: PartyData;
  readonly #settings: PartySettings;
  #cards: PartyMember[] = [];
  #selected = NOBODY;

  constructor(party: PartyData) {
    super('party');
    this.#party = party;
    this.#settings = new PartySettings(this, party);
    const [makeLeader, kick] = this.#leaderTools;
    const settings = ui.button(this, '.settings')!;
    makeLeader.on('clicked', () => this.#makeLeader());
    kick.on('clicked', () => this.#kick());
    settings.on('clicked', () => {
      settings.active(this._element.classList.toggle('settings-open'));
      this.reposition();
      if (settings.active()) this.find('.party-settings').scrollIntoView({ block: 'nearest' });
    });
    ui.button(this, '.find')!.on('clicked', () => ui.safeOpen('The Party Finder', ui.partyFinderDialog)?.show());
    ui.button(this, '.leave')!.on('clicked', () =>
      askYesNo('Leave the party?', () => party.leave() && GCM.system('You have left the party.')),
    );
    this.#fold.on('clicked', () => this.toggleCollapse());
    this.#list.on('itemclicked', (position) => this.#select(position));

    for (const model of [party, PartyFinder]) this.listen(model, 'changed', () => this._update());
    this.onViewportChange(() => this.reposition());
    this.toggleCollapse();
    this._update();
  }

  toggleCollapse(): void {
    const folded = this._element.classList.toggle('collapsed');
    this.#fold.text(folded ? '+' : '–');
    this.#fold._element.title = folded ? 'Open party' : 'Minimize party';
    this.reposition();
    this.emit('collapse-changed', folded);
  }

  /** Whether it is the round button. */
  isQuestDocked(): boolean {
    return this._element.classList.contains('quest-toggle');
  }

  reposition(): void {
    const folded = this._element.classList.toggle('quest-toggle', this.isCollapsed());
    dockParty(this._element, folded);
  }

  _update(): void {
    const { exists, members, isLedByPlayer } = this.#party;
    if (members.length !== this.#cards.length) this.#dealCards(members.length);
    if (!exists) {
      // The tracker gets its place back, and the next party comes folded.
      if (!this.isCollapsed()) this.toggleCollapse();
      if (!this._element.hidden) silently(() => this.hide());
      return;
    }
    for (const [i, member] of members.entries()) this.#cards[i].setMember(member);
    this.#settings.repaint();
    for (const { _element } of this.#leaderTools) {
      _element.hidden = !isLedByPlayer;
      _element.classList.toggle('dimmed', !this.#selectedMember());
    }
    // Once it shows, the HUD's own passes keep it in place: measuring at every tick of health would cost a layout each.
    if (!this._element.hidden) return;
    silently(() => this.show());
    this.reposition();
  }

  #dealCards(count: number): void {
    this.#list.clear();
    this.#selected = NOBODY;
    this.#cards = Array.from({ length: count }, () => ui.partymember(''));
    for (const card of this.#cards) this.#list.append(card);
  }

  #selectedMember(): Member | undefined {
    return this.#party.members[this.#selected];
  }

  /** As a click in the world does, so that the next heal goes to them. */
  #select(position: number): void {
    this.#selected = position;
    this._update();
    const member = this.#selectedMember();
    const inSight = member && GZM.findByServerObjectIdx(member.serverIdx);
    if (inSight) StateManager.get('game')._setTarget(inSight);
  }

  #makeLeader(): void {
    const member = this.#selectedMember();
    if (!this.#party.isLedByPlayer) return;
    if (!member) GCM.system('Select a party member to make leader first.');
    else {
      // By now they may have left, or have another zone's index.
      askYesNo(`Make ${member.name} the party leader?`, () => {
        if (this.#party.members.includes(member)) netGame?.partyRequest(PARTY_REQ_CHANGE_OWNER, member.serverIdx);
        else GCM.system(`${member.name} is no longer in the party.`);
      });
    }
  }

  #kick(): void {
    const member = this.#selectedMember();
    if (!this.#party.isLedByPlayer) GCM.system('Only the party leader can kick a member.');
    else if (!member) GCM.system('Select a party member to kick first.');
    else askYesNo(`Kick ${member.name} from the party?`, () => this.#party.kick(member.serverTag));
  }
}

declare global {
  interface UI {
    PartyDialog: typeof PartyDialog;
    partyDialog: (party: PartyData) => PartyDialog;
  }
}
ui.PartyDialog = PartyDialog;
ui.partyDialog = (party) => new PartyDialog(party);
