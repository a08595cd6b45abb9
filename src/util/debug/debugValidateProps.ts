import { Int64 } from '../../types/Int64';

/** A property's name, and the least and greatest value it may have; without bounds it only has to be set. */
type PropCheck = readonly [name: string, min?: number | null, max?: number | null];

/** A developer check: tells the console, with a stack trace, which properties are missing or out of their bounds. */
export function debugValidateProps(object: object, checks: readonly PropCheck[]): void {
  for (const [name, min, max] of checks) {
    const value = (object as Record<string, unknown>)[name];
    if (value === undefined || value === null) {
      console.warn(`Expected property to be set: ${name}`);
      console.trace();
      continue;
    }

    const wide = value instanceof Int64;
    const amount = wide ? value.lo : (value as number);
    const tooSmall = typeof min === 'number' && amount < min;
    const tooLarge = (typeof max === 'number' && amount > max) || (wide && value.hi !== 0);
    if (!tooSmall && !tooLarge) continue;
    const got = wide ? `(got:0x${value})` : `(got:${value})`;
    console.warn('Expected property', name, 'to be between', min, 'and', max, got);
    console.trace();
  }
}

declare global {
  var debugValidateProps: typeof import('./debugValidateProps').debugValidateProps;
}
globalThis.debugValidateProps = debugValidateProps;
