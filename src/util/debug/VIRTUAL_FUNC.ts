/** The body of an operation that every subclass must replace. */
export function VIRTUAL_FUNC(): never {
  throw new Error('Pure virtual function was invoked');
}

declare global {
  var VIRTUAL_FUNC: typeof import('./VIRTUAL_FUNC').VIRTUAL_FUNC;
}
globalThis.VIRTUAL_FUNC = VIRTUAL_FUNC;
