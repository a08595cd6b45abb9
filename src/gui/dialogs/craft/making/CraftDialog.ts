/*
 * Lets the player pick a recipe, fill its slots from the bag and send a craft request. Once the
 * craft tables are loaded, the recipes are narrowed to the given craft, if there is one, and the
 * first becomes the current order. Presses on recipes and cells replace or change that order and
 * then redraw the window, and a change of the bag redraws it too. A start sends bag positions to
 * the server and then blocks further choices until the bar has run.
 */
import './craft.css';
import { SND } from '#src/audio/SND';
import { newItem } from '#src/gamedata/bag/items/newItem';
import { CraftData, INGREDIENT_SLOTS } from '#src/gamedata/craft/CraftData';
import { CraftOrder } from '#src/gamedata/craft/CraftOrder';
import { craftChance, crafterOf } from '#src/gamedata/craft/craftChance';
import type { CraftRecipe } from '#src/gamedata/craft/types';
import { wasSent } from '#src/gamedata/craft/wasSent';
import type { NpcObject } from '#src/objects/NpcObject';
import { createElement } from '#src/platform/dom';
import { ItemCells, writeNote } from '../ItemCell';
import { nameOf } from '../nameOf';
import { WorkbenchDialog } from '../WorkbenchDialog';
import { chemicalCells, ingredientRow, protectionRow, type Row } from './craftRows';

ui.loadTemplateFile('craft');

/** The server answers at once; the bar only paces the player. */
const CRAFT_DURATION_MS = 3000;
const GOOD_RATE = 70;
const FAIR_RATE = 40;

type Craft = Pick<CraftRecipe, 'craftSkill' | 'craftLevel'>;
type Npc = Pick<NpcObject, 'name' | 'position'>;

/** Makes things. Given a craft, it lists the recipes of that one, and holds the player to its level. */
export class CraftDialog extends WorkbenchDialog {
  static override openSoundIdx = SND.NPC_WINDOW;

  readonly #craft?: Craft;
  readonly #recipes = new ItemCells(this.find('.recipes'));
  readonly #ingredients = new ItemCells(this.find('.ingredients'));
  /**
   * The template has no place for this list; #showChemicals puts it among the ingredients and
   * takes it out again.
   */
  readonly #chemicals = new ItemCells(createElement('div', 'cells chemicals'));
  readonly #protection = new ItemCells(this.find('.protection'));
  #known: readonly CraftRecipe[] = [];
  /**
   * Null until the tables are loaded, and it stays null when no recipe is known.
   */
  #order: CraftOrder | null = null;
  readonly #bar = this.timers();
  #isRunning = false;

  constructor(npc?: Npc | null, craft?: Craft) {
    super('craft');
    this.#craft = craft;
    if (npc?.name) this.setTitle(`Craft - ${npc.name}`);
    this._element.style.setProperty('--duration', `${CRAFT_DURATION_MS}ms`);
    ui.button(this, '.start-craft')!.on('clicked', () => this.#start());
    this.listen(this.bag, 'changed', () => this.#show());
    this.stayNear(npc);

    this.#recipes.fill([], 'Preparing…');
    // Hidden until an order tells whether its recipe can be protected.
    this.#protection.element.hidden = true;
    this.center();
    // The tables may come after the window has closed, so the late call first checks that the
    // element is still there.
    if (CraftData.isDataLoaded()) this.#list();
    else CraftData.ensureData(null, () => this._element && this.#list());
  }

  #list(): void {
    const craft = this.#craft;
    this.#known = CraftData.getCraftableList().filter(({ craftSkill }) => !craft || craftSkill === craft.craftSkill);
    if (this.#known.length > 0) this.#order = new CraftOrder(this.bag, this.#known[0]);
    if (this.#order) this.#show();
    else this.#showRecipes();
    this.center();
  }

  #showRecipes(): void {
    // A press puts a fresh order in place of the current one, even for the recipe already picked.
    const select = (recipe: CraftRecipe) => this.#pressing(() => (this.#order = new CraftOrder(this.bag, recipe)));
    const looks = this.#known.map((recipe) => ({
      item: newItem(recipe.itemType, recipe.itemNo),
      picked: recipe === this.#order?.recipe,
      press: select(recipe),
    }));
    this.#recipes.fill(looks, 'No known recipes.');
  }

  /** Nothing is chosen while the bar runs. */
  readonly #pressing = (change: () => void) => () => {
    // Checked at the press, not at the drawing, so a cell drawn before the start is held back as
    // well.
    if (this.#isRunning) return;
    change();
    this.#show();
  };

  #isSkilledFor({ recipe }: CraftOrder): boolean {
    // Without a craft the recipe's level is compared with itself, so the recipe passes. With a
    // craft of level 3, a recipe of level 3 passes and one of level 4 does not.
    return recipe.craftLevel <= (this.#craft?.craftLevel ?? recipe.craftLevel);
  }

  #canStart(order: CraftOrder): boolean {
    return !this.#isRunning && order.isComplete && this.#isSkilledFor(order);
  }

  #show(): void {
    const order = this.#order;
    // The bag can change while the tables are still loading, or when there is no recipe to order.
    if (!order) return;
    const { recipe, ingredients, protection } = order;
    this.#showRecipes();
    this.write('.product', nameOf(recipe));
    // The craft is there whenever the skill is lacking, since #isSkilledFor lets everything
    // through without one.
    const lacking = this.#isSkilledFor(order) ? '' : ` (you are level ${this.#craft!.craftLevel})`;
    const skill = `Requires craft skill level ${recipe.craftLevel}${lacking}`;
    writeNote(this.find('.skill'), { text: skill, tone: lacking ? 'bad' : 'dim' });
    const rate = craftChance(crafterOf(MC!.stats), recipe, order.matches);
    // A rate of 70 is good, 69 and 40 are fair, and 39 is bad.
    const tone = rate >= GOOD_RATE ? 'good' : rate >= FAIR_RATE ? 'fair' : 'bad';
    writeNote(this.find('.success'), { text: `Success rate: ${rate}%`, tone });

    const rows = ingredients.map((each) => ingredientRow(order, each, this.#pressing));
    fillRows(this.#ingredients, rows);
    this.#showChemicals(order);
    fillRows(this.#protection, protection ? [protectionRow(order, protection, this.#pressing)] : []);
    this.#protection.element.hidden = !protection;
    this.find('.timed').hidden = !this.#isRunning;
    // #start makes the same check itself, so a click that gets through in spite of the class does
    // nothing.
    this.find('.start-craft').classList.toggle('disabled', !this.#canStart(order));
    ui.clampDialogToViewport(this);
  }

  /** Under the first row, which alone can be a chemical's. */
  #showChemicals(order: CraftOrder): void {
    const slot = order.ingredients.find(CraftData.isChemicalSlot);
    const { element } = this.#chemicals;
    this.#chemicals.fill(slot ? chemicalCells(order, slot, this.#pressing) : []);
    // The place is found from the first ingredient cell, so #show has to fill the ingredients
    // before it calls this. A list that is already in the page is left where it is.
    if (!slot) element.remove();
    else if (!element.isConnected) this.#ingredients.cells[0].element.after(element);
  }

  #start(): void {
    const order = this.#order;
    if (!order || !this.#canStart(order)) return;
    const { recipe, matches, protectionStack } = order;
    // There is one entry for each slot index, and a slot without a match gives undefined. With
    // matches for the first and third slots only, the third keeps its place behind an undefined
    // second.
    const positions = INGREDIENT_SLOTS.map((index) => {
      const match = matches.find(({ ingredient }) => ingredient.slotIndex === index);
      return match && { slot: this.bag.indexOf(match.item), amount: match.ingredient.amount };
    });
    const protectSlot = protectionStack ? this.bag.indexOf(protectionStack) : 0;
    // If the request did not go out, the bar does not run and the player can press again.
    if (!wasSent(netGame?.craft(recipe.itemType, recipe.itemNo, positions, protectSlot))) return;
    this.#isRunning = true;
    // Until this fires, #canStart and #pressing both refuse; the redraw then hides the bar and
    // frees the button.
    this.#bar.after(CRAFT_DURATION_MS, () => {
      this.#isRunning = false;
      this.#show();
    });
    this.#show();
  }
}

function fillRows(list: ItemCells, rows: readonly Row[]): void {
  list.fill(rows);
  // The titles go on the cells that fill() has just made, matched to the rows by index, so this
  // must come after it.
  for (const [i, { hover }] of rows.entries()) list.cells[i].element.title = hover;
}

declare global {
  interface UI {
    CraftDialog: typeof CraftDialog;
    craftDialog: (npc?: Npc | null, craft?: Craft) => CraftDialog;
  }
}
ui.CraftDialog = CraftDialog;
ui.craftDialog = (npc, craft) => new CraftDialog(npc, craft);
