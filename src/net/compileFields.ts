import type { Field, Fields, Part } from './fields';
import type { TorvPacket } from './TorvPacket';

export type Loose = Record<string, unknown>;
type ReadInto = (packet: TorvPacket, record?: Loose) => Loose;
type WriteFrom = (packet: TorvPacket, record: Loose) => void;

export const isPart = (field: Field<unknown> | Part<unknown>): field is Part<unknown> => 'readInto' in field;
export const isNamed = (name: string): boolean => !name.startsWith('_');

/**
 * One function that reads a whole list of fields into a record. It is generated from the fields' names, because a
 * loop over names takes ten times as long; a page whose policy forbids that gets the loop. The first read makes it:
 * there are hundreds of lists, and most sessions need few of them.
 */
export function compileReader(fields: Fields): ReadInto {
  const wrong = Object.keys(fields).find((name) => !/^[a-zA-Z_]\w*$/.test(name));
  if (wrong !== undefined) throw new Error(`Packet field "${wrong}": name it with letters and digits, a letter first`);
  let read: ReadInto = (packet, record) => {
    read = generateReader(fields);
    return read(packet, record);
  };
  return (packet, record) => read(packet, record);
}

function generateReader(fields: Fields): ReadInto {
  const names = Object.keys(fields);
  const steps = Object.values(fields).map((field, i) => {
    if (isPart(field)) return `f${i}.readInto(packet, record);`;
    return `${isNamed(names[i]) ? `record.${names[i]} = ` : ''}f${i}.read(packet);`;
  });
  try {
    const code = `return (packet, record = {}) => { ${steps.join(' ')} return record; }`;
    return new Function(...names.map((_, i) => `f${i}`), code)(...Object.values(fields));
  } catch {
    return loopReader(fields);
  }
}

function loopReader(fields: Fields): ReadInto {
  const entries = Object.entries(fields);
  return (packet, record = {}) => {
    for (const [name, field] of entries) {
      if (isPart(field)) field.readInto(packet, record);
      else if (isNamed(name)) record[name] = field.read(packet);
      else field.read(packet);
    }
    return record;
  };
}

/** Tails at the end that the record says nothing about are left out; one before a tail that is sent, is sent too. */
export function compileWriter(fields: Fields): WriteFrom {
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
