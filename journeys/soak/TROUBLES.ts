/*
 * Wraps a pastime in one kind of trouble each and returns when both are over. A trouble must start
 * the pastime it is given exactly once, and leave line and routes as it found them, since the next
 * pastime follows at once. An error is passed on to `Evening`, which adds the round and the names.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import * as objects from '#src/net/packets/game/zone/objects';
import { TorvPacket } from '#src/net/TorvPacket';
import type { AnyPush } from '../support/Mischief';
import type { Evening } from './Evening';
import { GREEN } from './PASTIMES';

const CUT_MS = 4000;
const SLOWEST_FILE_MS = 600;
const NONSENSE_PACKETS = 200;
/** Commands that no packet has, and indexes that no object has. */
const [UNKNOWN_COMMANDS, UNKNOWN_OBJECTS] = [0x5000, 0xff00];
const ABOUT_OBJECTS = [
  objects.objectGone,
  objects.objectStop,
  objects.playerMove,
  objects.mobMove,
  objects.npcVariable,
];

/** What goes wrong while a pastime runs. */
export const TROUBLES: Record<string, (evening: Evening, pastime: () => Promise<void>) => Promise<void>> = {
  async 'cut line'({ line, hero: { page } }, pastime) {
    // The notice of the lost line would take the pastime's first click or key.
    const played = pastime();
    const cut = async () => {
      line.cut();
      // The 4 seconds count from when the page has noticed the loss, not from the cut itself.
      await page.waitForFunction(() => !__tbSocketIo.connected);
      await sleep(CUT_MS);
      line.restore();
      // Being connected is not enough: until the notice is hidden it would cover the next pastime.
      await page.waitForFunction(() => __tbSocketIo.connected && document.querySelector('#connOverlay[hidden]'));
    };
    // The pastime has 300 ms to begin before the line is cut, and both must finish.
    await Promise.all([played, sleep(300).then(cut)]);
  },

  async 'slow files'({ hero: { page }, dice }, pastime) {
    await page.route('**/data/**', async (route) => {
      await sleep(dice.below(SLOWEST_FILE_MS));
      // The page may have given it up.
      await route.continue().catch(() => {});
    });
    await pastime();
    // Waits for requests still held back, so that their delay doesn't reach into the next pastime.
    await page.unrouteAll({ behavior: 'wait' });
  },

  async 'bad bytes'({ hero: { player }, dice, games }, pastime) {
    const facts = { objects: [UNKNOWN_OBJECTS], skills: [0], place: GREEN };
    const noise = () => {
      const packet = new TorvPacket(UNKNOWN_COMMANDS + dice.below(256), 300);
      for (let left = dice.below(300); left > 0; left--) packet.addUint8(dice.below(256));
      return packet;
    };
    // The whole load is pushed without a pause before the pastime starts, which then has to work
    // in spite of it.
    for (let i = 0; i < NONSENSE_PACKETS; i++) {
      const kind = dice.pick(ABOUT_OBJECTS) as AnyPush;
      // `objectIdx` comes last so that it overrides whatever the record drew; the nonsense then
      // never names an object in play.
      player.push(kind, { ...(dice.recordOf(kind, facts) as object), objectIdx: UNKNOWN_OBJECTS + dice.below(200) });
      // Scripted players get noise as well. `build` makes a fresh packet on each call.
      for (const peer of [player, ...games.world.peers]) peer.push({ build: noise } as unknown as AnyPush, undefined);
    }
    await pastime();
  },
};
