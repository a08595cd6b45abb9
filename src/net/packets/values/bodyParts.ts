import { as, type Field } from '../../fields';
import { decodeVisRefine, encodeVisRefine } from './visRefine';

export interface CharacterPart {
  itemNo: number;
  /** What others see of its refinement and gem, in one word. */
  refine?: number;
}

const EQUIPMENT = 8;

/** The visible parts of a character, by `AVTBODYPART`: the face, the hair, then the equipment with its refine words. */
export const wornParts: Field<CharacterPart[]> = {
  read(packet) {
    const face = { itemNo: packet.readUint32() };
    const hair = { itemNo: packet.readUint32() };
    const worn = Array.from({ length: EQUIPMENT }, () => ({
      itemNo: packet.readUint16(),
      refine: packet.readUint16(),
    }));
    return [face, hair, ...worn];
  },
  write(packet, value = []) {
    packet.addUint32(value[0]?.itemNo ?? 0);
    packet.addUint32(value[1]?.itemNo ?? 0);
    for (let i = 2; i < 2 + EQUIPMENT; i++) {
      packet.addUint16(value[i]?.itemNo ?? 0);
      packet.addUint16(value[i]?.refine ?? 0);
    }
  },
};

interface BodyPart {
  itemNo: number;
  refineGrade?: number;
  gem?: number;
}

/** The same parts with their grade and gem apart; the face and the hair have neither. */
export const bodyParts: Field<BodyPart[]> = as(
  wornParts,
  (parts) => parts.map(({ itemNo, refine }) => ({ itemNo, ...(refine !== undefined && decodeVisRefine(refine)) })),
  (parts = []) => parts.map((part) => ({ itemNo: part.itemNo, refine: encodeVisRefine(part) })),
);
