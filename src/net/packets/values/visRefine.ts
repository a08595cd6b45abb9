import type { Part } from '../../fields';

const GEM_BITS = 9;

/** How a worn part shines and glows, from the word that others see of it: the refine grade above the gem. */
export function decodeVisRefine(word: number): { refineGrade: number; gem: number } {
  return { refineGrade: word >>> GEM_BITS, gem: word & ((1 << GEM_BITS) - 1) };
}

export const encodeVisRefine = ({ refineGrade = 0, gem = 0 }): number => (refineGrade << GEM_BITS) | gem;

export const visRefine: Part<{ refineGrade: number; gem: number }> = {
  readInto: (packet, record) => void Object.assign(record, decodeVisRefine(packet.readUint16())),
  writeFrom: (packet, record) => packet.addUint16(encodeVisRefine(record)),
};
