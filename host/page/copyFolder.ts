import { existsSync } from 'node:fs';
import { cp } from 'node:fs/promises';

const SOURCE_CODE = /\.(ts|css)$/;

/** Copies the files that a page may fetch; modules and style sheets beside them are already in the bundle. */
export async function copyFolder(from: string, to: string): Promise<void> {
  if (existsSync(from)) await cp(from, to, { recursive: true, filter: (file) => !SOURCE_CODE.test(file) });
}
