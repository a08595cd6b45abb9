import { zoneName } from '#src/gamedata/quests/guide/wording';
import { createElement, createText } from '#src/platform/dom';

const currentMap = () => GZM.map?.mapIdx ?? -1;

/** The zones that have a name, in the order of their names. */
function readMapNames(): { id: number; name: string }[] {
  const maps = Array.from({ length: GDM.getIfLoaded('list_zone')?.rowCount ?? 0 }, (_, id) => ({
    id,
    name: (id > 0 && zoneName(id)) || '',
  }));
  return maps.filter(({ name }) => name).sort((a, b) => a.name.localeCompare(b.name));
}

/** The flying camera's one control. The server shows only the map that the character is on, so a choice warps there. */
export class MapBar {
  readonly #bar = createElement('label', 'tb-freecam-mapbar');
  readonly #list = document.createElement('select');
  #shownMap = -1;

  constructor() {
    const maps = readMapNames();
    if (maps.length === 0) return;
    this.#list.append(...maps.map(({ id, name }) => new Option(`${name}  (${id})`, String(id))));
    this.#list.addEventListener('change', () => this.#go(Number(this.#list.value)));
    this.#bar.append(createText('span', 'tb-freecam-maplabel', 'Map'), this.#list);
    document.body.append(this.#bar);
    this.update();
  }

  /** Follows the character, who may be sent elsewhere by others too. */
  update(): void {
    if (this.#shownMap === currentMap()) return;
    this.#shownMap = currentMap();
    this.#list.value = String(this.#shownMap);
  }

  holds(target: EventTarget | null): boolean {
    return target instanceof Node && this.#bar.contains(target);
  }

  remove(): void {
    this.#bar.remove();
  }

  #go(id: number): void {
    if (id && id !== currentMap()) netGame?.chatSay(`/gotomap ${id}`);
    // Or the flight keys would walk the list.
    this.#list.blur();
  }
}
