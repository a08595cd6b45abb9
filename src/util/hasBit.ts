/** Whether the bit of that number, from 0 to 31, is set. */
export const hasBit = (mask: number, index: number): boolean => ((mask >>> index) & 1) === 1;
