import * as THREE from 'three';
import type { GameData } from '#src/datamanagers/registerDataKeys';
import type { MapManager } from '#src/maps/MapManager';
import type { GroundPoint, MapEvent } from '#src/maps/types';

/** A conversation with a thing: its title, and its file. */
interface ObjectDialog {
  name: string;
  con: string;
}

/** Triggers that open a conversation, and send nothing. */
const EVENT_OBJECT_DIALOGS = new Map<string, ObjectDialog>([
  ['JZP03_Portal', { name: 'Zerozi Portal', con: '3Ddata\\Event\\Object025.con' }],
]);

/** Runs the quest trigger of an altar, a lantern or a tomb when the player steps onto it. */
export class MapEventTrigger {
  /** Which one, not whether: some lie so close that one steps from one into the next. */
  #inside: MapEvent | null = null;
  #isPrimed = false;
  /** What has gone out in this visit of the zone. A repeat would only make the server send the whole quest log again. */
  readonly #fired = new Set<string>();

  update(map: MapManager, position: GroundPoint): void {
    // Without them nothing tells whether a place is meant for this player.
    const scripts = GDM.getIfLoaded('quest_scripts');
    if (!scripts) return;
    if (this.#inside && map.isStillInsideEvent(this.#inside, position)) return;
    this.#inside = map.findEventAt(position);
    // Many of them teleport, and the one where the player lands must not go off in turn.
    if (this.#inside && this.#isPrimed) this.#enter(this.#inside, scripts);
    this.#isPrimed = true;
  }

  reset(): void {
    this.#inside = null;
    this.#isPrimed = false;
    this.#fired.clear();
  }

  #enter(place: MapEvent, scripts: GameData['quest_scripts']): void {
    const dialog = EVENT_OBJECT_DIALOGS.get(place.name);
    if (dialog) {
      console.log(`[mapevent] ${place.name}: opens ${dialog.con}`);
      talkAt(place, dialog);
      return;
    }
    if (this.#fired.has(place.id) || !MC?.quests) return;
    // Asked first, for the step that is sent may change the answer.
    const opensDialog = dialogOf(scripts.luaFunctionFor(place.name)) !== null;
    const [wasSent] = QF.doQuestTrigger(place.name, true);
    // Who has closed a dialog steps back on to open it again.
    if (wasSent && !opensDialog) this.#fired.add(place.id);
    console.log(`[mapevent] ${place.name}: ${wasSent ? 'sent' : 'conditions not met'}`);
  }
}

/** For a quest step that the server has accepted, and whose client function opens a dialog. */
export function openLuaEventDialog(functionName: string): void {
  const dialog = dialogOf(functionName);
  if (!dialog || !MC) return;
  console.log(`[mapevent] ${functionName} -> dialog ${dialog.con}`);
  talkAt(MC.position, dialog);
}

function dialogOf(functionName: string | null): ObjectDialog | null {
  const dialogs = QuestScriptManager.LUA_EVENT_DIALOGS;
  return functionName && Object.hasOwn(dialogs, functionName) ? dialogs[functionName] : null;
}

/** The place stands in for an NPC without a portrait, so walking away ends the talk. */
function talkAt({ x, y }: GroundPoint, { name, con }: ObjectDialog): void {
  NpcConversation.begin({ name, position: new THREE.Vector3(x, y), charIdx: 0 }, con);
}
