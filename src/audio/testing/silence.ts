/** The sound services for tests and pages without the game's data: they take every call, and nothing is heard. */
import '../SoundEvents';

const nothing = () => {};
const noLoop = () => ({ stop: nothing });

Object.assign(globalThis, {
  SoundManager: { play: nothing, attachLoop: noLoop, setZone: nothing, clearZone: nothing, setDualHidden: nothing },
});
