/*
 * Lets a player give an old beta account's name and password, once, in return for a list of
 * rewards. The window asks the server for the claim's status as it opens and repaints when the
 * shared model changes, so the form, texts and reward rows follow the model's state. A claim
 * passes a check of the fields, a question and a second look at the model before it is sent.
 */
import './compensation.css';
import { SND } from '#src/audio/SND';
import { itemName } from '#src/gamedata/bag/items/itemName';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { CompensationData } from '#src/gamedata/trade/CompensationData';
import type { IconSlot } from '#src/gui/widgets/items/IconSlot';
import { TransientDialog } from '#src/gui/widgets/TransientDialog';
import { ask } from '#src/helpers/dispatch/questions';
import { CLAIM_STATE, type CompensationReward, REWARD_TYPE } from '#src/net/packets/game/trade/compensation';
import { block } from '#src/platform/markup';
import { mallTypeName } from '../fitting/mallEntries';
import { compFormatWait } from './compFormatWait';

ui.loadTemplateFile('compensation');

/** Checked here only so that a slip doesn't spend one of the few attempts that the server allows. */
const NAME_LENGTH = { least: 4, most: 15 } as const;
const LONGEST_PASSWORD = 32;

/** Where a tester of the beta signs in with the old account, once, and collects the reward. */
export class CompensationDialog extends TransientDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #claim = MC!.compensation;
  readonly #sub = ui.label(this, '.sub')!;
  readonly #notice = ui.label(this, '.notice-text')!;
  readonly #username = ui.textbox(this, '.username')!;
  readonly #password = ui.textbox(this, '.password')!;
  readonly #variants = ui.radiogroup(this, '.variants')!;
  readonly #error = ui.label(this, '.form-error')!;
  readonly #button = ui.button(this, '.claim')!;
  /**
   * Slots made by the last #paint, kept so that the next one can dispose of them.
   */
  readonly #slots: IconSlot[] = [];

  constructor() {
    super('compensation');
    this.#button.on('clicked', () => this.#offer());
    for (const field of [this.#username, this.#password]) {
      // Enter goes through the button, so both ways of claiming share one handler.
      field.on('returnpressed', () => this.#button.click());
      field._element.addEventListener('input', () => this.#showError(''));
    }
    const password = this.#password._element;
    // Blanks the password when the window ends; the element is fetched beforehand, so this doesn't
    // depend on the textbox by then.
    this.atEnd(() => (password.value = ''));
    this.listen(this.#claim, 'changed', () => this.#paint());
    this.#paint();
    this.center();
    // Asked last, once the listener is in place and the window shows 'Checking your account...'.
    netGame?.compensationStatus();
  }

  #paint(): void {
    const { loaded, state, pending, rewards } = this.#claim;
    const hasForm = loaded && state === CLAIM_STATE.CAN_CLAIM;
    // Rewards appear with the form and after a claim; in other states the list stays empty even if
    // the model holds some.
    const shown = hasForm || (loaded && state === CLAIM_STATE.ALREADY) ? rewards : [];
    const marks = { 'has-form': hasForm, 'has-notice': loaded && !hasForm, pending, 'no-rewards': shown.length === 0 };
    for (const [mark, isOn] of Object.entries(marks)) this._element.classList.toggle(mark, isOn);
    const [sub, notice = ''] = describe(this.#claim);
    this.#sub.text(sub);
    this.#notice.text(notice);
    this.#button.text(pending ? 'Claiming...' : 'Claim Reward');
    // splice(0) empties the array while handing over the old slots. This must come before the rows
    // are built, since #rewardRow pushes new slots into the same array.
    for (const slot of this.#slots.splice(0)) slot.dispose();
    this.find('.reward-list').replaceChildren(...shown.map((reward) => this.#rewardRow(reward)));
    ui.recenterDialog(this);
    ui.clampDialogToViewport(this);
  }

  #rewardRow({ itemType, itemNo, quantity }: CompensationReward): HTMLElement {
    // Points and money are not shown as items: they get an emblem and an amount, and no slot to
    // dispose of.
    const isPoints = itemType === REWARD_TYPE.POINTS;
    if (isPoints || itemType === REWARD_TYPE.MONEY) {
      const what = block('what', isPoints ? 'Reward Points' : 'Ruze', block('amount', quantity.toLocaleString()));
      return block(isPoints ? 'reward money points' : 'reward money', block('emblem'), what);
    }
    const item = newItem(itemType, itemNo, quantity);
    const slot = ui.iconslot().lookOnly();
    slot.showItem(item);
    this.#slots.push(slot);
    return block(
      'reward',
      slot._element,
      block('what', itemName(item) || `Item #${itemNo}`, block('soft', mallTypeName(itemType))),
      quantity > 1 && block('amount', `x${quantity.toLocaleString()}`),
    );
  }

  #showError(text: string): void {
    this.#error.text(text);
    this.#error._element.classList.toggle('shown', text !== '');
  }

  #offer(): void {
    if (!this.#claim.canClaim()) return;
    // The name is trimmed but the password is taken as typed, since blanks at its ends may belong
    // to it.
    const [name, password] = [this.#username.text().trim(), this.#password.text()];
    const fault = faultOf(name, password);
    this.#showError(fault);
    if (fault) return;
    // The chosen position is the index, so the template's options must stand in the order of
    // PRIMAL_VARIANTS.
    const variant = CompensationData.PRIMAL_VARIANTS[this.#variants.index()];
    const question = ask(
      `Claim the beta compensation for "${name}"?\n\nYou will receive the ${variant.name} Primal set. This uses up that beta account's reward AND this account's one claim. Neither can be used again.`,
      ['Claim', 'Cancel'],
    );
    question.on('claim', () => {
      // Checked again, because the model may have changed while the question stood open. Name,
      // password and variant are those read before the question, even if the fields were edited
      // since.
      if (!this.#claim.canClaim()) return;
      this.#claim.setPending(true);
      netGame?.compensationClaim(name, password, variant.value);
      // The password leaves the box as soon as it is sent, so another try means typing it again.
      this.#password.text('');
    });
  }
}

/**
 * Empty text means no fault. Both bounds are included: names of 3 or 16 characters are refused, 4
 * and 15 pass. The password may have 1 to 32 characters, and a fault in the name is told first.
 */
function faultOf(name: string, password: string): string {
  const { least, most } = NAME_LENGTH;
  if (name.length < least || name.length > most) return `Beta username must be ${least}-${most} characters.`;
  return password && password.length <= LONGEST_PASSWORD ? '' : 'Enter the password for that beta account.';
}

/**
 * The notice is left out while the status is unknown and where the form is shown; #paint then uses
 * an empty text.
 */
function describe({ loaded, state, claimedName, lockSeconds }: CompensationData): [sub: string, notice?: string] {
  if (!loaded) return ['Checking your account...'];
  switch (state) {
    case CLAIM_STATE.CAN_CLAIM:
      return ['Sign in with your BETA account to collect your reward.'];
    case CLAIM_STATE.ALREADY: {
      const what = claimedName ? `the compensation for beta account "${claimedName}"` : 'its beta compensation';
      return ['Already collected.', `This account has already claimed ${what}. Each account may claim once.`];
    }
    case CLAIM_STATE.LOCKED:
      return [
        'Temporarily locked.',
        `Too many incorrect attempts. Try again in ${compFormatWait(lockSeconds)}.\n\nIf you cannot remember your beta details, contact a GM rather than guessing.`,
      ];
    // Any state not listed above reads as not ready.
    default:
      return [
        'Not ready yet.',
        'The compensation rewards are still being decided. Come back soon -- your beta account is safe until then and nothing is lost by waiting.',
      ];
  }
}

declare global {
  interface UI {
    /** Without it the menu has no tile for the window, and nothing is ever asked of the server. */
    COMPENSATION_ENABLED: boolean;
    CompensationDialog: typeof CompensationDialog;
    compensationDialog: () => CompensationDialog;
  }
}
ui.COMPENSATION_ENABLED = true;
ui.CompensationDialog = CompensationDialog;
ui.compensationDialog = () => ui.openOnce(CompensationDialog);
