/*
 * Shows the Dragon Egg Master's offer and, during a run, a strip with the shell, the road and the
 * buttons for the egg. Opening the story asks the server, and the model's 'offer' event then fills
 * in the answer and may enable the yes. Each 'changed' event leads to `_rebuild`, which decides
 * from `_storyOpen` and the model what is visible. Buttons only send requests or close the story;
 * the strip changes when the model does. Large flashes live on a layer of their own, released when
 * the dialog ends.
 */
import '#src/gamedata/escorts/EggCourier';
import '../../events/eventbanner.css';
import '../../events/storycard.css';
import './eggcourier.css';
import { MASTER_LEG } from '#src/gamedata/escorts/COURIER_ROAD';
import { Dialog } from '#src/gui/widgets/Dialog';
import { ask } from '#src/helpers/dispatch/questions';
import { counted } from '#src/util/text/counted';
import { BigLayer } from '../../events/BigLayer';
import { placeBanner, TALL_BANDS } from '../../events/placeBanner';

ui.loadTemplateFile('eggcourier');

const FLASH_HOLD_MS = 2200;
const RESULT_HOLD_MS = 6000;

const GIVE_UP_PAY =
  'Give up your pay? The egg stays safe in the nest, but the Dragon Egg Master will not pay for this one. There is no penalty for coming back.';
const GIVE_UP_EGG =
  'Give up the delivery? The egg will be lost -- but the Dragon Egg Master always has another, and there is no penalty for coming back.';

const tokens = (count: number) => counted(count, 'Union Token');
/** What giving up would cost now; nothing without a run. */
const giveUpText = () => (EggCourier.isReturning() ? GIVE_UP_PAY : EggCourier.isRunning() ? GIVE_UP_EGG : '');

/** The Master's story with its yes and no, and the strip of a run under way. It shows and hides by itself. */
export class EggCourierDialog extends Dialog {
  _storyOpen = false;
  readonly #layer = new BigLayer('egg-courier-layer');
  readonly #note = ui.label(this, '.story-note')!;
  /**
   * The text is kept beside the box as a record of the stage the question was asked in.
   */
  #question: { box: Dialog; text: string } | null = null;

  constructor() {
    super('eggcourier');
    const onPress = (selector: string, action: () => void) => ui.button(this, selector)!.on('clicked', action);
    onPress('.ec-yes', () => {
      // The story closes without waiting for a reply; the strip appears once the model reports a
      // run.
      netGame?.courierAccept();
      this.closeStory();
    });
    onPress('.ec-no', () => this.closeStory());
    onPress('.ec-put-down', () => netGame?.courierPutDown());
    onPress('.ec-pick-up', () => netGame?.courierPickUp());
    onPress('.ec-give-up', () => this._onAbandon());
    this.listen(EggCourier, 'changed', () => this._rebuild());
    this.listen(EggCourier, 'offer', () => this._onOfferAnswer());
    this.onViewportChange(() => this.reposition());
    this.atEnd(() => this.#layer.dispose());
    // A run may already be under way when the dialog is built, so it paints once without waiting
    // for a change.
    this._rebuild();
  }

  /** Only the server knows whether the player may carry: the yes waits for its word. */
  openStory(): void {
    // The flag goes up before the request, since an answer that finds the story closed is dropped.
    // Note and button are reset at each opening, so an earlier answer cannot show through.
    this._storyOpen = true;
    this.#note.text('The Dragon Egg Master looks you over...');
    this.#enable('.ec-yes', false);
    this._rebuild();
    ui.bringToTop(this);
    netGame?.courierAsk();
  }

  closeStory(): void {
    this._storyOpen = false;
    this._rebuild();
  }

  /** It outlives the strip: the run ends right after its pay is told. */
  flash(title: string, line = '', holdMs = FLASH_HOLD_MS): void {
    this.#layer.flash(title, 'ec-win', holdMs, line);
  }

  flashResult(paid: number, balance: number): void {
    // Without a positive payment the balance is left out too, and only the thanks remain.
    const line = paid > 0 ? `+${tokens(paid)}  ·  ${balance} in all` : 'The Dragon Egg Master thanks you.';
    this.flash('PAID', line, RESULT_HOLD_MS);
  }

  /** A phone's band is too low for the story. */
  reposition(): void {
    if (this._storyOpen && ui.isMobileLayout()) this.center();
    else placeBanner(this, TALL_BANDS);
  }

  _onOfferAnswer(): void {
    if (!this._storyOpen) return;
    const { offerDeny, rewardTokens } = EggCourier;
    const promise = `He will pay you ${tokens(rewardTokens)} when you come back from the nest. Every time.`;
    // A refusal takes the place of the promise, which stands only where `denyText` gives null or
    // undefined.
    this.#note.text(EggCourier.denyText(offerDeny) ?? promise);
    this.#enable('.ec-yes', !offerDeny);
    // The new note can change the height of the card, so it is placed again.
    this.reposition();
  }

  _onAbandon(): void {
    // At most one question stands at a time, because `#question` can track only one box.
    this.#closeQuestion();
    const text = giveUpText();
    const box = ask(text, ['Give up', 'Keep going']);
    // The event is named after the button's label in lower case.
    box.on('give up', () => netGame?.courierAbandon());
    this.#question = { box, text };
  }

  /**
   * A question asked while the egg was carried holds the egg text; once the player is returning,
   * `giveUpText` yields the pay text, the two differ and the box closes. With no question open the
   * comparison differs as well, and closing then does nothing.
   */
  _rebuild(): void {
    // The answer to a question about the egg must not give up the pay, nor the next run.
    if (this.#question?.text !== giveUpText()) this.#closeQuestion();
    const isRunning = EggCourier.isRunning();
    this._element.classList.toggle('ec-telling', this._storyOpen);
    this.find('.story-card').hidden = !this._storyOpen;
    this.find('.ec-run').hidden = !isRunning;
    if (isRunning) this.#paintRun();
    this.reposition();
  }

  #paintRun(): void {
    const { leg, maxCracks, canLift, rewardTokens } = EggCourier;
    const isReturning = EggCourier.isReturning();
    // The egg is in the nest on the way home, so the bar shows full whatever cracks it took.
    const sound = isReturning ? maxCracks : EggCourier.soundPieces();
    this.write('.ec-reward', tokens(rewardTokens));
    this.find('.ec-shell').style.width = `${(100 * sound) / maxCracks}%`;
    this.find('.ec-shell').classList.toggle('ec-shell-low', !isReturning && sound <= 1);
    this.write('.ec-condition', conditionText());
    this.write('.ec-objective', objectiveText());

    // The way home reads from right to left, over a road that stays filled.
    const stops = this.findAll('.ec-stop');
    // Were `MASTER_LEG` 6, leg 4 on the way back would light stop 2, and the stops to its right
    // would count as done. The lower bound keeps a leg beyond `MASTER_LEG` on the first stop.
    const here = isReturning ? Math.max(0, MASTER_LEG - leg) : leg;
    stops.forEach((stop, i) => {
      stop.classList.toggle('ec-stop-done', isReturning ? i > here : i < here);
      stop.classList.toggle('ec-stop-here', i === here);
    });
    // With 4 stops, leg 1 fills a third of the road and leg 3 all of it; the cap holds it at 100%
    // for the higher legs of the way back.
    this.find('.ec-walked').style.width = `${100 * Math.min(1, leg / (stops.length - 1))}%`;

    this.find('.ec-put-down').hidden = !EggCourier.isCarrying();
    this.find('.ec-pick-up').hidden = !EggCourier.isDropped();
    // While the shell settles, the button stays visible but disabled, so the player can see what
    // comes next.
    this.#enable('.ec-pick-up', canLift);
  }

  #enable(selector: string, isLive: boolean): void {
    for (const look of ['disabled', 'ec-disabled']) this.find(selector).classList.toggle(look, !isLive);
  }

  #closeQuestion(): void {
    // The player may have answered already, so the box is closed only if it is still open.
    this.#question?.box.closeIfOpen();
    this.#question = null;
  }
}

function conditionText(): string {
  // This comes first because a delivered egg is not carried either and would otherwise read as
  // lying on the ground.
  if (EggCourier.isReturning()) return 'The egg is safe in the nest';
  if (!EggCourier.isCarrying()) return 'The egg is on the ground';
  if (!EggCourier.cracks) return 'The shell is sound';
  if (EggCourier.soundPieces() <= 1) return 'The shell is about to give';
  return `${counted(EggCourier.cracks, 'crack')} in the shell`;
}

function objectiveText(): string {
  // Only a dropped egg needs words of its own; otherwise the current leg tells the player where to
  // go.
  if (!EggCourier.isDropped()) return EggCourier.legText();
  return EggCourier.canLift
    ? 'Clear the way, then walk back to the egg and pick it up.'
    : 'The shell is settling. Give it a moment, then pick it up.';
}

declare global {
  interface UI {
    EggCourierDialog: typeof EggCourierDialog;
    eggCourierDialog: () => EggCourierDialog;
  }
}
ui.EggCourierDialog = EggCourierDialog;
ui.eggCourierDialog = () => new EggCourierDialog();
