/*
 * Runs a fresh manager against two fake states that write their calls into one shared log, so each
 * expected array fixes the order of calls as well as their presence. Login prepares at once, while
 * Game keeps its callback in `finishLoading` until the test calls it, which stands for slow
 * loading without timers. `beforeEach` renews log, callback and manager, so no prepared flag
 * carries over.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { State } from './State';
import { _StateManager } from './StateManager';

let log: string[];
let manager: _StateManager;
let finishLoading: (() => void) | undefined;

class Login extends State {
  override prepareOnce(callback: () => void) {
    log.push('login once');
    callback();
  }
  override prepare(callback: () => void) {
    log.push('login prepare');
    callback();
  }
  override enter() {
    log.push('login enter');
  }
  override leave() {
    log.push('login leave');
  }
  override update(delta: number) {
    log.push(`login ${delta}`);
  }
}

/** Its preparation takes a while. */
class Game extends State {
  override prepareOnce(callback: () => void) {
    log.push('game once');
    finishLoading = callback;
  }
  override enter() {
    log.push('game enter');
  }
}

beforeEach(() => {
  log = [];
  finishLoading = undefined;
  manager = new _StateManager();
  manager.register('login', Login);
  manager.register('game', Game);
});

test('a state is prepared once per page, and again before each entry', () => {
  // Nothing is active yet, so this frame reaches no state and leaves no entry.
  manager.update(1);
  manager.prepareAndSwitch('login', () => log.push('in'));
  manager.prepare('login', () => log.push('still prepared'));
  manager.update(2);
  // Switching to the active state leaves and re-enters it, and leaving clears its prepared flag.
  manager.switch('login');
  expect(log.splice(0)).toEqual([
    'login once',
    'login prepare',
    'login enter',
    'in',
    'still prepared',
    'login 2',
    'login leave',
    'login enter',
  ]);
  manager.prepareAndSwitch('game');
  finishLoading!();
  manager.prepareAndSwitch('login');
  expect(log).toEqual(['game once', 'login leave', 'game enter', 'login prepare', 'login enter']);
});

test('whoever asks during a preparation joins it', () => {
  manager.prepareAndSwitch('game', () => log.push('first'));
  manager.prepare('game', () => log.push('second'));
  manager.prepareAndSwitch('game', () => log.push('third'));
  expect(log).toEqual(['game once']);
  finishLoading!();
  // 'third' overtakes 'second': it joined the callbacks of the pending switch, which run inside
  // the first waiter, whereas 'second' is a later waiter of its own.
  expect(log).toEqual(['game once', 'game enter', 'first', 'third', 'second']);
});

test('a preparation that throws can be tried again', () => {
  // The throw comes after `prepareOnce` is marked done, so the retry logs 'login once' no second
  // time. It works only because the manager drops its waiting lists on failure; otherwise the
  // retry would join a dead preparation.
  const broken = vi.spyOn(Login.prototype, 'prepare').mockImplementationOnce(() => {
    throw new Error('no data');
  });
  expect(() => manager.prepareAndSwitch('login')).toThrow('no data');
  broken.mockRestore();
  manager.prepareAndSwitch('login');
  expect(log).toEqual(['login once', 'login prepare', 'login enter']);
});

test('misuse is refused and changes nothing', () => {
  manager.prepareAndSwitch('login');
  expect(() => manager.get('nowhere')).toThrow('Attempted to retrieve unregistered state.');
  expect(() => manager.prepareAndSwitch('nowhere')).toThrow('Attempted to prepare an unregistered state.');
  expect(() => manager.switch('nowhere')).toThrow('Attempted to switch to an unregistered state.');
  expect(() => manager.switch('game')).toThrow('Attempted to switch to an unprepared state.');
  expect(manager._activeState).toBe(manager.get('login'));
  expect(log).not.toContain('login leave');

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // The name is checked before the type, so this only warns and the first Login stays.
  manager.register('login', class extends State {});
  expect(warn).toHaveBeenCalledWith('Two states registered with the same name!');
  expect(manager.get('login')).toBeInstanceOf(Login);
  expect(() => manager.register('again', Login)).toThrow('Two states registered with the same type!');
  warn.mockRestore();
});
