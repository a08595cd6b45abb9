/*
 * Collects the files below every folder found for quest data and joins them into one buffer: a
 * header of 12 bytes, a JSON index, then the scripts back to back. A hash over the whole serves as
 * its tag, so a changed script changes the tag.
 */
import { createHash } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { findAll } from '../http/findFile';

const FOLDER = '3DDATA/QUESTDATA';
const HEADER_BYTES = 12;

/** All quest scripts in one file, as the client asks for them at its start; nothing when the host has none. */
export async function questBundle(data: string): Promise<{ bytes: Buffer; tag: string } | undefined> {
  const files: { path: string; file: string }[] = [];
  for (const folder of await findAll(data, FOLDER)) {
    for (const entry of await readdir(folder, { recursive: true, withFileTypes: true })) {
      const file = join(entry.parentPath, entry.name);
      // Whatever the spelling on disk, the index key has capitals and forward slashes:
      // `sub/one.qsd` becomes `3DDATA/QUESTDATA/SUB/ONE.QSD`. If two folders hold the same path,
      // the one read later gets the entry.
      const path = `${FOLDER}${file.slice(folder.length)}`.replaceAll('\\', '/').toUpperCase();
      if (entry.isFile()) files.push({ path, file });
    }
  }
  if (!files.length) return undefined;

  const index: Record<string, [offset: number, length: number]> = {};
  const scripts: Buffer[] = [];
  let end = 0;
  for (const { path, file } of files) {
    const script = await readFile(file);
    // Offsets count from the first script, not from the start of the bundle. With an index of 38
    // bytes, offset 0 lies at byte 12 + 38 = 50.
    index[path] = [end, script.length];
    scripts.push(script);
    end += script.length;
  }

  const text = Buffer.from(JSON.stringify(index), 'latin1');
  const header = Buffer.alloc(HEADER_BYTES);
  header.write('TBQB', 'latin1');
  header.writeUInt32LE(1, 4);
  header.writeUInt32LE(text.length, 8);
  const bytes = Buffer.concat([header, text, ...scripts]);
  return { bytes, tag: `"${createHash('sha1').update(bytes).digest('base64url')}"` };
}
