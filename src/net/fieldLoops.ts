import type { Field, Fields, Part } from './fields';
import type { TorvPacket } from './TorvPacket';

export type Loose = Record<string, unknown>;
type ReadInto = (packet: TorvPacket, record?: Loose) => Loose;
type WriteFrom = (packet: TorvPacket, record: Loose) => void;

export const isPart = (field: Field<unknown> | Part<unknown>): field is Part<unknown> => 'readInto' in field;
export const isNamed = (name: string): boolean => !name.startsWith('_');

/** Reads a whole list of fields into a record. */
export function readerOf(fields: Fields): ReadInto {
  // An object lists names that are numbers first, which would change the order of the wire
  const wrong = Object.keys(fields).find((name) => !/^[a-zA-Z_]\w*$/.test(name));
  if (wrong !== undefined) throw new Error(`Packet field "${wrong}": name it with letters and digits, a letter first`);
  const steps = Object.entries(fields).map(([name, field]) => stepOf(name, field));
  return (packet, record = {}) => {
    for (const step of steps) step(packet, record);
    return record;
  };
}

function stepOf(name: string, field: Fields[string]): (packet: TorvPacket, record: Loose) => void {
  if (isPart(field)) return (packet, record) => field.readInto(packet, record);
  if (!isNamed(name)) return (packet) => field.read(packet);
  return (packet, record) => {
    record[name] = field.read(packet);
  };
}

/** Tails at the end that the record says nothing about are left out; one before a tail that is sent, is sent too. */
export function writerOf(fields: Fields): WriteFrom {
  const entries = Object.entries(fields);
  return (packet, record) => {
    let end = entries.length;
    for (; end > 0; end--) {
      const field = entries[end - 1][1];
      if (!field.wanted || field.wanted(record)) break;
    }
    for (let i = 0; i < end; i++) {
      const [name, field] = entries[i];
      if (isPart(field)) field.writeFrom(packet, record);
      else field.write(packet, record[name]);
    }
  };
}
