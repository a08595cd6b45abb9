/*
 * Draws a party member's card: portrait, name, health bar and status icons. The party panel hands
 * it the member through setMember at every update. Name and health come from the member, level and
 * job from the matching object in the zone, if there is one. Portrait class and icons are
 * remembered, so a tick of health doesn't rebuild them.
 */
import type { Member } from '#src/gamedata/company/PartyData';
import type { ProgressBar } from '#src/gui/widgets/ProgressBar';
import { Widget } from '#src/gui/widgets/Widget';
import { setText } from '#src/platform/dom';
import { block } from '#src/platform/markup';
import { jobFamily } from '../../character/jobFamilies';
import { decodePartyBuffIcons } from './decodePartyBuffIcons';

/** The card of one member. It is drawn at every tick of their health, so it writes only what has changed. */
export class PartyMember extends Widget {
  readonly #level = block('member-level');
  readonly #portrait = block('member-portrait', block('member-art'), block('member-crown'), this.#level);
  readonly #name = block('member-name');
  readonly #health: ProgressBar = ui.progressbar('.health.absolute');
  readonly #buffs = block('member-buffs');
  #family = '';
  #status: number | undefined;

  constructor(element: HTMLElement) {
    super(element);
    element.append(this.#portrait, block('member-info', this.#name, this.#health._element), this.#buffs);
  }

  setMember({ serverTag, serverIdx, name, hp, maxHP, status }: Member): void {
    this._element.classList.toggle('leader', MC?.party.leaderTag === serverTag);
    setText(this.#name, name);
    this.#health.fill(hp, maxHP);

    // No roster tells of level and job.
    const inSight = GZM.findByServerObjectIdx(serverIdx);
    // Out of sight, or at level 0, the badge is blank.
    setText(this.#level, String(inSight?.level || ''));
    this.#showFamily(inSight ? jobFamily(inSight.job) : 'away');
    this.#showBuffs(status);
  }

  #showFamily(family: string): void {
    if (family === this.#family) return;
    this.#family = family;
    // Replaces the whole class string, which drops the former job class. The leader mark survives
    // because it sits on the card's root element.
    this.#portrait.className = `member-portrait job-${family}`;
  }

  #showBuffs(status: number): void {
    // The remembered status starts undefined, so the first call passes even for 0. Later calls
    // with equal bits keep the same icon elements.
    if (status === this.#status) return;
    this.#status = status;
    this.#buffs.replaceChildren();
    for (const { iconIdx, isDebuff } of decodePartyBuffIcons(status)) {
      this.#buffs.appendChild(iconManager.getStatusIcon(iconIdx)).classList.toggle('debuff', isDebuff);
    }
  }

  static Create = (): HTMLElement => block('partymember hud-plate');
}

declare global {
  interface UI {
    PartyMember: typeof PartyMember;
    partymember: WidgetFactory<PartyMember>;
  }
}
ui.PartyMember = PartyMember;
ui.partymember = ui.widgetConstructor('partymember', PartyMember);
