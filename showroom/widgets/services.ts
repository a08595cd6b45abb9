/*
 * Provides sample goods and skills, and small versions of the services through which windows reach
 * them. installServices puts a character into MC, replaces the icon and tooltip getters, and lets
 * the chat calls write straight back through GCM. Using a consumable or a skill starts a wait,
 * which is announced by a cooldown event and can then be asked for as the time left. Goods, icons
 * and tooltips all rely on the Sample shape.
 */
import { description } from '#src/helpers/tooltips/markup';
import { block } from '#src/platform/markup';
import { EventEmitter } from '#src/util/EventEmitter';
import { drawIcon } from './drawIcon';

/**
 * One shape for items and skills alike, so that a single function can draw or describe either.
 */
export interface Sample {
  name: string;
  lore: string;
  art: string;
  itemType: number;
  itemNo: number;
  /** The server's skill slot, of skills only. */
  slot: number;
  /**
   * Without it the icon shows no figure.
   */
  count?: number;
  consumable?: boolean;
}

/**
 * Fills in zeros for the numbers that a sample doesn't care about; more is spread last and
 * overrides them.
 */
const thing = (art: string, name: string, lore: string, more: Partial<Sample> = {}): Sample => {
  return { art, name, lore, itemType: 0, itemNo: 0, slot: 0, ...more };
};

export const ITEMS = [
  thing('sword', "Ferryman's Blade", 'Attack 112 to 138. Kept sharp for reeds, and for what hides in them.'),
  thing('shield', 'Star of the Shore', 'Defence 84. The paint is new; the dents are not.'),
  thing('health', 'Ember Draught', 'Restores 450 health over 6 seconds.', { count: 24, consumable: true }),
  thing('mana', 'Lakewater Tonic', 'Restores 380 mana over 6 seconds.', { count: 9, consumable: true }),
  thing('emeraldRing', 'Ring of the Union', 'Sense +12. Worn by few.', { itemType: 7, itemNo: 490 }),
  thing('cursedRing', 'Ring of Last Autumn', 'It cannot be sold. It has been tried.', { itemType: 7, itemNo: 493 }),
  thing('boots', 'Hill Boots', 'Defence 21. Walking speed +4%.'),
  thing('scroll', 'Letter to the Hill Farm', 'Sealed. The farmer waits.', { count: 3 }),
];

export const SKILLS = [
  thing('bolt', 'Storm Call', 'Strikes one enemy with lightning. Reuse after 12 seconds.', { slot: 1 }),
  thing('leaf', 'Mend', 'Restores health of an ally. Reuse after 6 seconds.', { slot: 2 }),
];

/**
 * Mind the units: end is in milliseconds on the clock of performance.now, duration in seconds.
 */
interface Wait {
  end: number;
  duration: number;
}

/**
 * Gives both figures in seconds, or null when there is no wait or it has run out. An end of 12000
 * read at 9000 leaves 3. Nothing has to clear an old wait, since it is judged anew at every call.
 */
const left = (wait?: Wait) => {
  const remaining = wait ? (wait.end - performance.now()) / 1000 : 0;
  return wait && remaining > 0 ? { remaining, duration: wait.duration } : null;
};

class SampleInventory extends EventEmitter {
  /**
   * A single wait for the whole bag: after one draught, the other kinds have to wait as well.
   */
  #wait?: Wait;
  isConsumable = (item: object) => Boolean((item as Sample).consumable);
  getUseCooldown = () => left(this.#wait);
  useItem = (item: object) => {
    if (this.isConsumable(item) && !this.getUseCooldown()) {
      // The same eight seconds twice, in milliseconds for the end and in seconds for the duration.
      // The wait is stored before the event goes out, so a listener that asks for the cooldown
      // finds it.
      this.#wait = { end: performance.now() + 8000, duration: 8 };
      this.emit('cooldown');
    }
    GCM.system(`You use: ${(item as Sample).name}`);
  };
}

class SampleSkills extends EventEmitter {
  /**
   * Skills wait separately, by slot, so two samples must not share one.
   */
  readonly #waits = new Map<number, Wait>();
  isDuelOnly = () => false;
  getCooldown = (slot: number) => left(this.#waits.get(slot));
  useSkill = (skill: object) => {
    const { slot, name } = skill as Sample;
    // While the wait lasts, a further call neither starts it again nor writes a line.
    if (this.getCooldown(slot)) return;
    // Fits the times told in the lore: slot 1 gives 12 seconds and slot 2 gives 6. From slot 3 on
    // this would be 0 or less, that is, no wait at all.
    const duration = slot * -6 + 18;
    this.#waits.set(slot, { end: performance.now() + duration * 1000, duration });
    // Names the slot, so that listeners can tell which skill has begun to wait.
    this.emit('cooldown', slot);
    GCM.system(`You cast: ${name}`);
  };
}

/** The services that the window system calls, small and visible. */
export function installServices(): void {
  // Holds just a few members of a character. The cast hides this from the compiler, so a window
  // that reads another one gets undefined at run time.
  globalThis.MC = {
    position: { x: 0, y: 0, z: 0 },
    accessLevel: 0,
    union: 0,
    clan: { exists: true },
    inventory: new SampleInventory(),
    skills: new SampleSkills(),
  } as unknown as typeof MC;

  const draw = (content: object) => drawIcon((content as Sample).art, (content as Sample).count);
  // One function does for both getters, because items and skills are both Samples here. It
  // replaces the managers' own methods for the whole page.
  iconManager.getItemIcon = iconManager.getSkillIcon = draw;

  const describe = (content: object) => {
    const { name, lore } = content as Sample;
    return block('', block('item name', name), description(lore));
  };
  tooltipManager.getItemTooltip = tooltipManager.getSkillTooltip = describe;

  // Servers that send every line back to its author.
  const echo = (type: number) => (text: string) => GCM.addGameMessage(type, text, 'You');
  globalThis.netGame = {
    chatSay: echo(MSG_TYPE.SAY),
    chatShout: echo(MSG_TYPE.SHOUT),
    chatParty: echo(MSG_TYPE.PARTY),
    chatTrade: echo(MSG_TYPE.TRADE),
    chatUnion: echo(MSG_TYPE.ALLY),
    // Present so that a whisper can be sent without an error, but nothing comes back.
    chatWhisper() {},
  } as unknown as typeof netGame;
  globalThis.netWorld = {
    chatClan: echo(MSG_TYPE.CLAN),
    // Written out instead of using echo, because this kind of line passes two more arguments.
    chatServer: (text: string) => GCM.addGameMessage(MSG_TYPE.SERVER, text, 'You', null, 'Lakeside'),
  } as unknown as typeof netWorld;
}
