import { createServer } from 'vite';
import { prepareClient } from '#host/page/prepareClient';
import { prepareWorld } from '#sampleworld/prepareWorld';

/** Makes what all journeys share: on a new machine that takes longer than a test may, and several would do it at once. */
export async function setup(): Promise<void> {
  await Promise.all([prepareWorld(), prepareClient(), preparePackages()]);
}

/** The sources' packages, as the browser gets them. Made anew under an open page, they would be missing there. */
async function preparePackages(): Promise<void> {
  const vite = await createServer({ logLevel: 'warn', server: { middlewareMode: true, ws: false, watch: null } });
  const packages = vite.environments.client.depsOptimizer!;
  await packages.scanProcessing;
  await Promise.all(Object.values(packages.metadata.discovered).map(({ processing }) => processing));
  await vite.close();
}
