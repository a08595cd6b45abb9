import * as THREE from 'three';
import type { StatusDialog } from '../../gui/dialogs/login/StatusDialog';
import type { ZoneEvents } from '../../helpers/dispatch/types';
import { eagerReading } from '../../loaders/transfer/eagerReading';
import type { GameClient } from '../../net/GameClient';
import { MultiWait } from '../../util/MultiWait';
import { ServerLine } from '../login/ServerLine';
import { State } from '../State';
import { makePlayer } from './makePlayer';

type CharacterData = ZoneEvents['char_data'];

/** Asked for beside the map, and not waited for: the people's own files can then be fetched as soon as they come. */
const WANTED_ON_ARRIVAL = [
  'npc_chars',
  'npc_models',
  'npc_names',
  'file_effect',
  'list_effect',
  'quest_targets',
] as const;

const STILL_LOGGED_IN =
  'Your character is still logged in from your last session. Please wait a moment, then log in again.';

/**
 * From the zone server's handshake to the game, behind the load screen: waits for the character, makes `MC` of it, and
 * loads its zone. The load screen stays up for the game state: it lifts once the player stands there.
 */
export class PreGameState extends State {
  #status: StatusDialog | null = null;
  /** Until the character is there; from then on the connections are `NetManager`'s. */
  readonly #world = new ServerLine((message) => this.#turnBack(message));
  /** A zone server that still holds the character hangs up without a word, and lets go of it. */
  readonly #zone = new ServerLine((message) => this.#turnBack(message), STILL_LOGGED_IN);

  /** Within the handshake's reply: the character may lie in the same read. */
  override enter(): void {
    const gn = netGame!;
    LoadScreen.showThemed();
    eagerReading.start();
    this.#status = ui.statusDialog();
    this.#say('Downloading Character Data...');
    this.#world.take(netWorld!);
    this.#zone.take(gn);
    this.#zone.ask(
      (answer) => gn.once('char_data', answer),
      (character: CharacterData) => this.#receive(gn, character),
    );
  }

  override leave(): void {
    this.#world.release();
    this.#zone.release();
    this.#status?.close();
    this.#status = null;
  }

  #receive(gn: GameClient, character: CharacterData): void {
    this.#world.release();
    this.#zone.release();
    MC = makePlayer(character);
    NetManager.watch(netWorld!, gn);
    onPreload(gn, 1, () => netGame === gn && this.#preload(gn, character));
  }

  #preload(gn: GameClient, { zoneNo, posStart }: CharacterData): void {
    this.#say('Entering the world...');
    const all = new MultiWait();
    const zoneIsThere = all.one();
    GZM.prepare(zoneNo, new THREE.Vector3(posStart.x, posStart.y, 0), () => {
      NetManager.world = GZM.map;
      zoneIsThere();
    });
    StateManager.prepare('game', all.one());
    GDM.get(...WANTED_ON_ARRIVAL);
    onPreload(gn, 2, all.one());
    // The session may have ended meanwhile.
    all.wait(() => netGame === gn && StateManager.switch('game'));
  }

  /** The box lies under the load screen, so that says it too. */
  #say(message: string): void {
    this.#status?.setMessage(message);
    LoadScreen.setLabel(message);
  }

  #turnBack(message: string): void {
    console.warn('The character did not arrive:', message);
    this.#zone.drop();
    this.#world.drop();
    netGame = netWorld = null;
    StateManager.prepareAndSwitch('login', () => ui.messageBox(message));
  }
}

function onPreload(gn: GameClient, expected: number, callback: () => void): void {
  gn.once('preload_char', ({ state }) => {
    if (state !== expected) throw new Error('Got unexpected preload_char state.');
    callback();
  });
}

StateManager.register('pregame', PreGameState);
