/*
 * Lets the player try out where a gem sits on a held weapon and sends the choice to the server. A
 * click, drag or nudge sets the weapon's `preview`, a point in fractions; `#send` passes it on,
 * and `noteServerUpdate` drops it once the saved point has taken over. Methods ask `#current` for
 * the weapon, which notices a change and then forgets the old one's preview, undo and marker.
 * `update` has to be called again and again, since it expires an unanswered save and keeps marker
 * and panel in step.
 */
import * as THREE from 'three';
import { AVTBODYPART } from '../../constants/avatar';
import { ITEMTYPE } from '../../constants/items';
import { itemName } from '../../gamedata/bag/items/itemName';
import type { GemPoint } from '../../helpers/looks/gems/GemAnchors';
import { EditorPanel, type InfoLines, type Words } from './EditorPanel';
import { AXES, GemMarker } from './GemMarker';
import { HeldWeapon } from './HeldWeapon';
import { type Pointer, PRIMARY_BUTTON, WorldEditor } from './WorldEditor';

const { Weapon, SubWeapon } = AVTBODYPART;
/**
 * The order counts: `update` takes the first hand that holds something, and lights the hand
 * buttons by their index here.
 */
const HANDS: readonly number[] = [Weapon, SubWeapon];
/**
 * No hand chosen yet; `update` goes on looking for one while this stands.
 */
const NO_HAND = -1;
/**
 * Fractions, so 0.02 is shown as 2%. The captions become keys in `addSteps`, so no two steps may
 * round to the same percent: 0.005 would turn into 1% and collide with 0.01.
 */
const STEPS = [0.01, 0.02, 0.05, 0.1];
const FIRST_STEP = 0.02;
/** The server answers a refusal with a chat line alone. */
const SAVE_TIMEOUT_MS = 4000;

const percent = (fraction: number) => `${Math.round(fraction * 100)}%`;

/** Places a gem's glow on the weapon that the player holds: tried out on this character alone, then saved for all. */
export class _GemEditor extends WorldEditor {
  /** The hand that is edited, one of `AVTBODYPART`. */
  partIdx: number = NO_HAND;
  /** What the preview and the undo belong to. */
  #weapon: HeldWeapon | null = null;
  /** With the preview as it was then: a later one isn't saved by the echo. */
  #saving: { slot: number; model: number; preview: GemPoint | undefined; until: number } | null = null;
  /** What the last save replaced. */
  #undo: { point: GemPoint | null } | null = null;
  #isDragging = false;
  #marker: GemMarker | null = null;
  #step = FIRST_STEP;
  #handButtons: HTMLElement[] = [];
  #saveButton: HTMLElement | undefined;

  update(): void {
    if (!this.panel) return;
    if (this.partIdx === NO_HAND) this.partIdx = HANDS.find((hand) => HeldWeapon.in(hand)) ?? NO_HAND;
    // The preview outlives the timeout, so the same point can be sent again.
    if (this.#saving && Date.now() > this.#saving.until) {
      this.#saving = null;
      GCM.system('No reply from the server for that save -- check chat for why. It is still unsaved here.');
    }
    const weapon = this.#current();
    if (weapon) (this.#marker ??= new GemMarker()).place(weapon);
    else this.#removeMarker();

    this.panel.showInfo(this.#describe(weapon));
    for (const [i, button] of this.#handButtons.entries()) button.classList.toggle('active', HANDS[i] === this.partIdx);
    this.#saveButton?.classList.toggle('dimmed', !weapon?.preview);
  }

  onMouseDown({ button }: Pointer, ray: THREE.Raycaster): boolean {
    if (!this.enabled || button !== PRIMARY_BUTTON) return false;
    // The edited hand is tried first, so where both weapons lie under the pointer the click
    // doesn't switch hands. `toReversed` gives a copy and leaves `HANDS` in order.
    for (const hand of this.partIdx === SubWeapon ? HANDS.toReversed() : HANDS) {
      const point = HeldWeapon.in(hand)?.hitBy(ray);
      if (!point) continue;
      // Has to come before `#current`, which reads `partIdx`.
      this.#selectHand(hand);
      this.#current()!.preview = point;
      // Set last, because both calls above may go through `#forgetWeapon`, which clears it.
      this.#isDragging = true;
      return true;
    }
    return false;
  }

  /** Only the marker follows: a glow that began anew with each move would flicker. */
  onMouseMove(_: Pointer, ray: THREE.Raycaster): boolean {
    const weapon = this.#isDragging && this.#current();
    // `#current` may just have ended the drag because the weapon changed, hence the second look at
    // the flag: the new weapon mustn't inherit the point. Where the ray misses, the last point
    // stays.
    if (weapon && this.#isDragging) weapon.preview = weapon.hitBy(ray) ?? weapon.preview;
    return this.#isDragging;
  }

  onMouseUp(): boolean {
    if (!this.#isDragging) return false;
    this.#isDragging = false;
    // The moves left the glow where it was, so it is brought up to date once, here.
    this.#weapon?.pawn._refreshWeaponGemEffect();
    return true;
  }

  nudge(axis: number, step: number): void {
    const weapon = this.#requireWeapon();
    if (!weapon) return;
    // A new array, since `noteServerUpdate` tells a later preview from the one that was sent by
    // identity; a point changed in place would still pass for the old one.
    const point: [number, number, number] = [...weapon.point];
    // At 0.99 a step of 0.02 gives 1.01, which is cut to 1.
    point[axis] = THREE.MathUtils.clamp(point[axis] + step, 0, 1);
    weapon.preview = point;
    weapon.pawn._refreshWeaponGemEffect();
  }

  save(): void {
    const weapon = this.#current();
    if (weapon?.preview) this.#send(weapon, weapon.preview);
    else GCM.system('Nothing to save -- move the gem first.');
  }

  cancel(): void {
    if (!this.#weapon?.preview) return;
    this.#weapon.preview = undefined;
    // The player may have another pawn by now; the glow of the former is then left alone.
    if (this.#weapon.pawn === MC?.pawn) this.#weapon.pawn._refreshWeaponGemEffect();
  }

  useDefault(): void {
    const weapon = this.#requireWeapon();
    if (weapon?.saved) this.#send(weapon, null);
    else if (weapon) {
      // With nothing saved there is nothing for the server to clear, so just the preview goes.
      this.cancel();
      GCM.system('This weapon already uses the default position.');
    }
  }

  undo(): void {
    const weapon = this.#current();
    // `#undo` wraps its point, so that null, for a weapon that had nothing saved, still counts as
    // something to undo; `#send` then asks for a clear.
    if (weapon && this.#undo) this.#send(weapon, this.#undo.point);
    else GCM.system('Nothing to undo for this weapon.');
    // `#send` has just noted the point that it replaces. Erasing that leaves a single step of undo
    // and no redo.
    this.#undo = null;
  }

  /** Somebody's save has been applied. */
  noteServerUpdate(slot: number, model: number): void {
    const saving = this.#saving;
    if (saving?.slot !== slot || saving.model !== model) return;
    this.#saving = null;
    // The same object means that the gem wasn't moved after the save was sent, so the saved point
    // can take over. After a nudge in the meantime the preview is another array, and stays as
    // unsaved.
    if (this.#weapon?.preview === saving.preview) this.cancel();
  }

  protected buildPanel(): EditorPanel {
    const panel = new EditorPanel('gems', 'Gem editor');
    this.#handButtons = panel.addButtons(null, {
      Weapon: () => this.#selectHand(Weapon),
      'Shield / sub': () => this.#selectHand(SubWeapon),
    });
    panel.addInfo();
    panel.addSteps(STEPS, this.#step, percent, (step) => (this.#step = step));
    // Numbered before they are reversed, so the rows run from the last axis to the first while
    // `axis` still indexes the point.
    for (const [axis, { name }] of [...AXES.entries()].reverse()) {
      panel.addButtons([name, `${name} line`], {
        '−': () => this.nudge(axis, -this.#step),
        '+': () => this.nudge(axis, this.#step),
      });
    }
    // The buttons come back in the order written here, so Save has to stay the first.
    [this.#saveButton] = panel.addButtons(null, {
      Save: () => this.save(),
      Cancel: () => this.cancel(),
      Default: () => this.useDefault(),
      Undo: () => this.undo(),
    });
    panel.addHint('click or drag on the weapon to place the gem; the buttons move it along the coloured lines');
    return panel;
  }

  protected opened(): void {
    GCM.system(
      'Gem editor open. Click your weapon where the gem should sit, nudge it with the coloured buttons, then Save.',
    );
    GCM.system('/gem off closes it.');
  }

  protected closed(): void {
    // Has to be asked before `#forgetWeapon`, which clears the preview.
    GCM.system(`Gem editor closed.${this.#weapon?.preview ? ' The unsaved change was dropped.' : ''}`);
    this.#forgetWeapon();
    this.#saving = null;
    this.partIdx = NO_HAND;
  }

  /** What the edited hand holds now. If that is something else, what was tried on the former is dropped. */
  #current(): HeldWeapon | null {
    const weapon = HeldWeapon.in(this.partIdx);
    // An empty hand leaves the former weapon and its preview in place, so they are still there if
    // the same one comes back.
    if (!weapon) return null;
    if (weapon.pawn !== this.#weapon?.pawn || weapon.model !== this.#weapon.model) {
      if (this.#weapon?.preview) GCM.system('Weapon changed -- the unsaved gem change was dropped.');
      // Runs while `#weapon` is still the old one, so that `cancel` clears the right preview.
      this.#forgetWeapon();
    }
    return (this.#weapon = weapon);
  }

  #requireWeapon(): HeldWeapon | null {
    const weapon = this.#current();
    if (!weapon) GCM.system('Hold a weapon first.');
    return weapon;
  }

  #selectHand(hand: number): void {
    if (hand === this.partIdx) return;
    if (this.#weapon?.preview) GCM.system('The unsaved change on the other hand was dropped.');
    // `#current` compares pawn and model but not the hand, so without this the same model number
    // in both hands would pass for one weapon and share its undo.
    this.#forgetWeapon();
    this.partIdx = hand;
  }

  #forgetWeapon(): void {
    this.cancel();
    this.#removeMarker();
    this.#weapon = this.#undo = null;
    this.#isDragging = false;
  }

  #removeMarker(): void {
    this.#marker?.dispose();
    this.#marker = null;
  }

  /** Without a point the model goes back to its default. */
  #send({ slot, model, saved, preview }: HeldWeapon, point: GemPoint | null): void {
    this.#undo = { point: saved };
    // The preview is noted even when the request is a clear, so that the echo also drops what was
    // being tried.
    this.#saving = { slot, model, preview, until: Date.now() + SAVE_TIMEOUT_MS };
    if (point) netGame?.gemAnchorSet(slot, model, point);
    else netGame?.gemAnchorClear(slot, model);
  }

  #describe(weapon: HeldWeapon | null): InfoLines {
    const isSub = this.partIdx === SubWeapon;
    if (!weapon)
      return [[['muted', `No ${isSub ? 'shield / sub-weapon' : 'weapon'} in this hand, or it is still loading.`]]];
    const { gem } = weapon.pawn.gems.socketOf(weapon.part);
    // A gem without a name is shown by its number.
    const gemName = itemName({ itemType: ITEMTYPE.GEM, itemNo: gem }) || gem;
    return [
      [['chosen', itemName({ itemType: isSub ? ITEMTYPE.SHIELD : ITEMTYPE.WEAPON, itemNo: weapon.model }) || '?']],
      [['muted', `${isSub ? 'sub-weapon' : 'weapon'} #${weapon.model}`]],
      [gem ? `gem: ${gemName}` : 'no gem in it -- the dot is where the glow will sit'],
      [...AXES.map(({ name }, axis): Words => [name, `${percent(weapon.point[axis])} `]), this.#stateOf(weapon)],
    ];
  }

  #stateOf({ preview, saved }: HeldWeapon): Words {
    // Comes first, because the preview is kept until the answer and would otherwise read as not
    // saved.
    if (this.#saving) return ['muted', 'saving…'];
    if (preview) return ['chosen', 'not saved'];
    return saved ? ['green', 'saved'] : ['muted', 'default'];
  }
}

declare global {
  var GemEditor: _GemEditor;
}
globalThis.GemEditor = new _GemEditor();
