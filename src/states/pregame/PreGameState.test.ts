/*
 * Drives the pregame state from its entry to the last thing it waits for, then checks whether it
 * switches to the game. Stubbed globals answer at once, except the preparation of the game state,
 * whose callback the test holds back. Before releasing it, the test keeps, clears or replaces
 * `netGame`, as the state compares that with the client it began with.
 */
import { afterEach, expect, test, vi } from 'vitest';
import '../../gamedata/models.list';
import { serveTables } from '../../gamedata/testing/serveTables';
import { characterData } from '../../net/packets/game/character/character';
import { EventEmitter } from '../../util/EventEmitter';
import '../StateManager';
import { PreGameState } from './PreGameState';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const client = () => Object.assign(new EventEmitter(), { socket: new EventEmitter() });

test.each([
  ['goes on', (same: object) => same, [['game']]],
  ['has ended', () => null, []],
  ['is another by then', client, []],
])('the last table comes to a session that %s', (_how, clientThen, switches) => {
  vi.useFakeTimers();
  serveTables({});
  const gn = client();
  const services = {
    MC: null,
    netGame: gn,
    netWorld: client(),
    ui: { statusDialog: () => null },
    LoadScreen: { showThemed() {}, setLabel() {} },
    NetManager: { watch() {} },
    GDM: { ...GDM, get() {} },
    GZM: { prepare: (_zoneNo: number, _start: object, isThere: () => void) => isThere() },
  };
  for (const [name, service] of Object.entries(services)) vi.stubGlobal(name, service);
  // Does nothing, so the state's wait stays one callback short.
  const prepare = vi.spyOn(StateManager, 'prepare').mockReturnValue();
  const switchTo = vi.spyOn(StateManager, 'switch').mockReturnValue();

  new PreGameState().enter();
  gn.emit('char_data', characterData.read(characterData.build({ name: 'Torv', level: 1 })));
  // The order matters: the handler of 1 registers the listener for 2, and either throws on another
  // number.
  for (const state of [1, 2]) gn.emit('preload_char', { state });
  // Only now, because the handler of 1 makes the same comparison and would otherwise never call
  // `prepare`.
  vi.stubGlobal('netGame', clientThen(gn));
  const [[, tablesAreThere]] = prepare.mock.calls;
  tablesAreThere!();
  expect(switchTo.mock.calls).toEqual(switches);
});
