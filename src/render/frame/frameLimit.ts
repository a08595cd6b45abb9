/** A refresh this close to its due time counts: displays don't keep time to the millisecond. */
const TOLERANCE_MS = 3;

/** When the next frame is due; 0 without a limit. */
let _fpsNextAt = 0;

/** Whether the player's frame-rate limit leaves this refresh out. Asked once per refresh. */
export function _fpsLimitSkip(): boolean {
  const limit = Number.parseInt(Settings.get('fpsLimit'), 10);
  if (!limit) {
    _fpsNextAt = 0;
    return false;
  }
  const now = performance.now();
  if (_fpsNextAt && now < _fpsNextAt - TOLERANCE_MS) return true;
  const interval = 1000 / limit;
  const onTime = _fpsNextAt && now - _fpsNextAt < interval;
  _fpsNextAt = (onTime ? _fpsNextAt : now) + interval;
  return false;
}
