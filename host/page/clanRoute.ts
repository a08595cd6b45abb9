import { readFile, stat } from 'node:fs/promises';
import { clanPictureFile, FLAG_LIST } from '#sampleworld/clans/CLAN_FOLDER';
import { findFile } from '../http/findFile';
import { answer, type Route } from '../http/Route';
import { serveFile } from '../http/serveFile';

const LIST = '/clan-flags';
const PICTURE = /^\/clan-(flag|photo)\/(\d+)$/;

/** Stands in for the website on which clans put their flags and photos. The folder is read anew each time. */
export function clanRoute(folder: string): Route {
  async function listFlags() {
    const list = await findFile(folder, FLAG_LIST);
    const slots: { clan_id: number }[] = list ? JSON.parse(await readFile(list, 'utf8')) : [];
    const withVersion = async (slot: { clan_id: number }) => {
      const flag = await findFile(folder, clanPictureFile('flag', slot.clan_id));
      return flag ? [{ ...slot, v: Math.round((await stat(flag)).mtimeMs) }] : [];
    };
    return (await Promise.all(slots.map(withVersion))).flat();
  }

  return async (request, response, { pathname }) => {
    const [, kind, clanId] = PICTURE.exec(pathname) ?? [];
    if (!kind && pathname !== LIST) return false;
    response.setHeader('Cache-Control', 'no-cache');
    // The packaged apps ask from an origin of their own.
    response.setHeader('Access-Control-Allow-Origin', '*');
    if (!kind) return answer(response, 200, JSON.stringify({ slots: await listFlags() }), 'application/json');
    const file = await findFile(folder, clanPictureFile(kind, clanId));
    return file ? serveFile(request, response, file) : answer(response, 404, `Clan ${clanId} has no ${kind}.`);
  };
}
