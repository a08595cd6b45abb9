import { State } from './State';

type Callback = () => void;

/** A registered state with the manager's notes on it. */
type Managed = State & {
  __isPrepareOnced?: boolean;
  __isPrepared?: boolean;
  /** Who waits for the preparation that is running. */
  __waiting?: Callback[];
  /** Who waits for the switch that follows it. */
  __entering?: Callback[];
};

/** Knows every state by name, prepares them, and forwards each frame to the active one. */
export class _StateManager {
  readonly _states = new Map<string, Managed>();
  _activeState: Managed | undefined;

  register(name: string, stateClass: new () => State): void {
    if (this._states.has(name)) {
      console.warn('Two states registered with the same name!');
      return;
    }
    for (const other of this._states.values()) {
      if (other instanceof stateClass) throw new Error('Two states registered with the same type!');
    }
    const state: Managed = new stateClass();
    if (!(state instanceof State)) console.warn('Registered state does not inherit from base state.');
    state.__isPrepareOnced = false;
    state.__isPrepared = false;
    this._states.set(name, state);
  }

  get<Name extends keyof States>(name: Name): States[Name];
  get(name: string): State;
  get(name: string): State {
    return this.#find(name, 'Attempted to retrieve unregistered state.');
  }

  /** Runs what is still due of a state's preparation; whoever asks meanwhile joins the running one. */
  prepare(name: string, callback?: Callback): void {
    const state = this.#find(name, 'Attempted to prepare an unregistered state.');
    if (state.__isPrepared) {
      callback?.();
      return;
    }
    const running = state.__waiting;
    const waiting = running ?? (state.__waiting = []);
    if (callback) waiting.push(callback);
    if (running) return;

    const finish = () => {
      state.__isPrepared = true;
      state.__waiting = undefined;
      for (const each of waiting) each();
    };
    const prepare = () => {
      state.__isPrepareOnced = true;
      state.prepare(finish);
    };
    try {
      if (state.__isPrepareOnced) prepare();
      else state.prepareOnce(prepare);
    } catch (error) {
      state.__waiting = undefined;
      state.__entering = undefined;
      throw error;
    }
  }

  switch(name: string): void {
    const state = this.#find(name, 'Attempted to switch to an unregistered state.');
    if (!state.__isPrepared) throw new Error('Attempted to switch to an unprepared state.');
    const old = this._activeState;
    if (old) {
      old.leave();
      old.__isPrepared = false;
    }
    this._activeState = state;
    state.enter();
  }

  /** Asked again while the state is still being prepared, it enters the state once and calls everybody back. */
  prepareAndSwitch(name: string, callback?: Callback): void {
    const state = this._states.get(name);
    if (state?.__entering) {
      if (callback) state.__entering.push(callback);
      return;
    }
    const entering = callback ? [callback] : [];
    if (state) state.__entering = entering;
    this.prepare(name, () => {
      state!.__entering = undefined;
      this.switch(name);
      for (const each of entering) each();
    });
  }

  update(delta: number): void {
    this._activeState?.update(delta);
  }

  #find(name: string, complaint: string): Managed {
    const state = this._states.get(name);
    if (!state) throw new Error(complaint);
    return state;
  }
}

declare global {
  /** A state that others call declares its class here, under its name. */
  interface States {}
  var StateManager: _StateManager;
}
globalThis.StateManager = new _StateManager();
