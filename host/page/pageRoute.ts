import type { ServerResponse } from 'node:http';
import type { CompressedCopies } from '../http/CompressedCopies';
import { findFile } from '../http/findFile';
import { answer, type Route } from '../http/Route';
import { serveFile } from '../http/serveFile';
import { listTemplates } from './listTemplates';
import { PAGE_FOLDERS, TEMPLATES } from './PAGE_FOLDERS';

/** What the page asks for beside its modules; `folderOf` names the folder on the disk behind an address. */
export function pageRoute(
  config: object,
  folderOf = (address: string) => PAGE_FOLDERS[address],
  copies?: CompressedCopies,
): Route {
  const made: Record<string, (response: ServerResponse) => true> = {
    '/config.js': (response) =>
      answer(response, 200, `globalThis.config = ${JSON.stringify(config)};\n`, 'text/javascript'),
    '/appversion'(response) {
      // Asked by the packaged apps, from an origin of their own.
      response.setHeader('Access-Control-Allow-Origin', '*');
      return answer(response, 200, '{"minBuildStamp":""}', 'application/json');
    },
    // What the login window links to, where there is no website.
    '/register': (response) =>
      note(
        response,
        'Accounts are made by whoever runs this game: ask them to type "account" and your name into its console.',
      ),
    '/download': (response) => note(response, 'There is no app of this game yet. It runs in your browser.'),
  };

  return async (request, response, { pathname }) => {
    const start = Object.keys(PAGE_FOLDERS).find((each) => pathname.startsWith(each));
    if (!start && !Object.hasOwn(made, pathname)) return false;
    response.setHeader('Cache-Control', 'no-cache');
    if (!start) return made[pathname](response);

    const path = decodeURIComponent(pathname.slice(start.length));
    const file = await (start === TEMPLATES ? findTemplate : findFile)(folderOf(start), path);
    return file ? serveFile(request, response, file, copies) : answer(response, 404, `Not here: ${pathname}`);
  };
}

/** A page of one sentence. As plain text, a phone would show it too small to read. */
function note(response: ServerResponse, sentence: string): true {
  const head = '<!doctype html><html lang="en"><meta name="viewport" content="width=device-width"><title>Torv</title>';
  return answer(response, 200, `${head}<p>${sentence}</p>`, 'text/html');
}

async function findTemplate(folder: string, name: string): Promise<string | undefined> {
  return (await listTemplates(folder)).get(`${name.toLowerCase().replace(/\.html$/, '')}.html`);
}
