import type { Part } from './fields';

const GEM_BITS = 9;

/** How a worn part shines and glows, from the word that others see of it: the refine grade above the gem. */
export function decodeVisRefine(word: number): { refineGrade: number; gem: number } {
  return { refineGrade: word >>> GEM_BITS, gem: word & ((1 << GEM_BITS) - 1) };
}

export const visRefine: Part<{ refineGrade: number; gem: number }> = {
  readInto: (packet, record) => void Object.assign(record, decodeVisRefine(packet.readUint16())),
  writeFrom(packet, { refineGrade = 0, gem = 0 }) {
    packet.addUint16(((refineGrade as number) << GEM_BITS) | (gem as number));
  },
};
