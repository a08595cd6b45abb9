import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { markOf } from '#sampleworld/making/stamp';
import { answer, type Route } from '../http/Route';
import { bundleScript, WORKER } from './bundleScript';

/**
 * The offline worker, from the build or from its sources. It keeps most files for good, so it is told the mark of the
 * sample world: a world made anew is a new worker with a new cache.
 */
export function workerRoute(world: string, built?: string): Route {
  return async (_request, response, { pathname }) => {
    if (pathname !== `/${WORKER.name}`) return false;
    const mark = await markOf(world);
    const script = await (built ? readFile(join(built, WORKER.name), 'utf8') : bundleScript(WORKER.source));
    response.setHeader('Cache-Control', 'no-cache');
    return answer(
      response,
      200,
      `${mark ? `self.worldMark=${JSON.stringify(mark)};\n` : ''}${script}`,
      'text/javascript',
    );
  };
}
