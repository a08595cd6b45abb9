import { cp } from 'node:fs/promises';
import { join } from 'node:path';
import { listTemplates } from './listTemplates.ts';
import { PAGE_FOLDERS, TEMPLATES } from './PAGE_FOLDERS.ts';

/** Puts what a page fetches by address into a build, each file where its address says. */
export async function copyPageFolders(build: string): Promise<void> {
  for (const [address, folder] of Object.entries(PAGE_FOLDERS)) {
    const to = join(build, address);
    if (address !== TEMPLATES) await cp(folder, to, { recursive: true });
    else for (const [name, file] of await listTemplates(folder)) await cp(file, join(to, name));
  }
}
