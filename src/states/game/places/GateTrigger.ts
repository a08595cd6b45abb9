import type { MessageBoxDialog } from '#src/gui/dialogs/questions/MessageBoxDialog';
import { TELE_GATES } from '#src/maps/gates/TELE_GATES';
import type { MapManager } from '#src/maps/MapManager';
import type { MyCharacter } from '#src/objects/MyCharacter';

/** Takes the player through a gate into which they walk from clear ground; never through one on which they arrive. */
export class GateTrigger {
  #isArmed = false;
  #question: MessageBoxDialog | null = null;

  update(map: MapManager, player: MyCharacter): void {
    if (GateEditor.enabled) {
      this.disarm();
      return;
    }
    const gateId = map.findWarpAt(player.position);
    const fires = this.#isArmed && gateId !== null;
    this.#isArmed = gateId === null;
    // From out here the server would refuse it.
    if (this.#isArmed) this.#withdrawQuestion();
    if (fires) this.#fire(gateId, player);
  }

  /** As if the player stood in a gate already. A question about a gate goes too: it may be one of the zone before. */
  disarm(): void {
    this.#isArmed = false;
    this.#withdrawQuestion();
  }

  #fire(gateId: number, { position, level }: MyCharacter): void {
    console.log(`[warp] gate ${gateId} at ${position.x.toFixed(1)}, ${position.y.toFixed(1)}`);
    const minimum = TELE_GATES.LEVEL_GATES[gateId] ?? 0;
    const destination = TELE_GATES.DIALOG_GATES[gateId];
    const pass = () => netGame?.warpGate(gateId);
    if (level < minimum) {
      GCM.system(
        `This portal leads to a Legend Level area. You must be level ${minimum} to enter. Your level is ${level}.`,
      );
    } else if (destination) {
      this.#withdrawQuestion();
      this.#question = ui.messageBox(`Do you want to enter ${destination}?`, ['Enter', 'Cancel']).on('enter', pass);
    } else {
      pass();
    }
  }

  #withdrawQuestion(): void {
    if (this.#question?._element) this.#question.close();
    this.#question = null;
  }
}
