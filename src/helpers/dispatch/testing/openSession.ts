/*
 * Sets up a session for tests of the network handlers: an offline game client, stubbed globals and
 * one player in a fresh object manager. NetManager watches both connections, so an event emitted
 * through tell takes the usual way to its handler. What the player would see is gathered in told,
 * in order, with boxes and screen changes among the chat lines.
 */
import { vi } from 'vitest';
import '#src/loaders/TORVLoader';
import { characterData } from '#src/net/packets/game/character/character';
import type { TorvSocketEvents } from '#src/net/TorvSocket';
import { offlineClient } from '#src/net/testing/offlineClient';
import type { WorldClient } from '#src/net/WorldClient';
import { GameObjectManager } from '#src/objects/GameObjectManager';
import '#src/objects/ZoneManager';
import '#src/gamedata/models.list';
import '#src/gamedata/pastimes.list';
import { makePlayer } from '#src/states/pregame/makePlayer';
import { EventEmitter } from '#src/util/EventEmitter';
import type { ZoneEvents } from '../types';
import '../NetManager';
import { Box } from './Box';

export const PLAYER_IDX = 1;

/** A watched session without a page or a server: the player stands in an empty zone, and has no pawn. */
export function openSession() {
  const { client: gn, hear, send } = offlineClient();
  const wn = Object.assign(new EventEmitter(), { socket: new EventEmitter<TorvSocketEvents>(), end: vi.fn() });
  // A spy replaces the real end, so a handler that hangs up can be checked.
  gn.socket.end = vi.fn();

  /** What the player is shown, in its order. */
  const told: string[] = [];
  // GCM outlives a single session. Without this, listeners of earlier sessions would go on filling
  // their own lists.
  GCM.clearEventListeners();
  GCM.on('system_message', ({ message }) => told.push(message));
  GCM.on('game_message', ({ type, sender, message }) => {
    told.push(`${GCM.types[type].name} ${sender!.name}: ${message}`);
  });
  const services = {
    netGame: gn,
    netWorld: wn,
    ui: {
      _dialogs: [],
      messageBox(message: string) {
        told.push(`box: ${message}`);
        return new Box(message);
      },
    },
    ConnectionOverlay: { maintenanceMessage: 'maintenance', show: vi.fn(), showMaintenance() {}, hide() {} },
    NeededLoads: { retry() {} },
    SoundEvents: { SND: {}, ui() {} },
    document: { hidden: false },
    StateManager: {
      get: () => ({ leaveZone() {}, resumeAtServerSelect: () => told.push('server list') }),
      prepareAndSwitch(name: string, entered: () => void) {
        told.push(name);
        // The switch completes at once, so a test need not wait for it.
        entered();
      },
    },
  };
  for (const [name, service] of Object.entries(services)) vi.stubGlobal(name, service);

  // Built and read back through the packet's own definition, so a few given fields yield a whole
  // record of the shape that makePlayer takes.
  const record = characterData.read(characterData.build({ name: 'Torv', level: 5, exp: 100, bonusPoint: 3 }));
  const player = makePlayer({ ...record, reviveZoneNo: 0 });
  vi.stubGlobal('MC', player);
  // Handlers look actors up by server index, so events naming PLAYER_IDX reach this player.
  player.serverObjectIdx = PLAYER_IDX;
  GZM.objects = new GameObjectManager();
  GZM.objects.addObject(player);
  NetManager.watch(wn as unknown as WorldClient, gn);

  // Partial data is allowed: a test names only the fields that its handler reads.
  const tell = <Name extends keyof ZoneEvents>(event: Name, data: Partial<ZoneEvents[Name]>) =>
    (gn as EventEmitter).emit(event, data);
  return { gn, wn, player, told, tell, hear, send };
}
