import { defineConfig, type Plugin } from 'vite';
import { bundleScript, WORKER } from './host/page/bundleScript.ts';
import { copyPageFolders } from './host/page/copyPageFolders.ts';

/** The sample world, and what is kept of its making. */
const WORLD = [`${import.meta.dirname}/world/**`, '**/.cache/**'];
const BOOT_TAG = /<script data-boot="(\w+)"><\/script>/g;

/** Puts each `src/boot/NAME.ts`, bundled, inline into the page, where it runs before everything below it. */
function bootScripts(): Plugin {
  return {
    name: 'boot-scripts',
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        for (const [tag, name] of html.matchAll(BOOT_TAG)) {
          const code = (await bundleScript(`src/boot/${name}.ts`)).replaceAll('</script', '<\\/script');
          html = html.replace(tag, () => `<script>${code}</script>`);
        }
        return html;
      },
    },
    hotUpdate({ file }) {
      if (file.includes('/src/boot/')) this.environment.hot.send({ type: 'full-reload' });
    },
  };
}

/** Puts what the client fetches by address into the build: window templates, shaders, pictures, the worker. */
function pageFolders(): Plugin {
  return {
    name: 'page-folders',
    apply: 'build',
    async generateBundle() {
      this.emitFile({ type: 'asset', fileName: WORKER.name, source: await bundleScript(WORKER.source) });
    },
    writeBundle: ({ dir }) => copyPageFolders(dir!),
  };
}

/** The interpreter of script source reads this setting of its own from the environment. */
const define = { 'process.env.FENGARICONF': 'undefined' };

/** It also asks for two of Node's modules, and uses them only there. */
function withoutNode(): Plugin {
  const NOTHING = '\0nothing';
  return {
    name: 'without-node',
    apply: 'build',
    enforce: 'pre',
    // Not while serving the sources: that would give the page a `process`, and the interpreter would take it for Node.
    config: () => ({ define }),
    resolveId: (id, importer) => (['fs', 'os'].includes(id) && importer?.includes('/fengari/') ? NOTHING : null),
    load: (id) => (id === NOTHING ? 'export default {};' : null),
  };
}

export default defineConfig({
  appType: 'mpa',
  publicDir: false,
  // Journeys run in a mode of their own; sharing would pull the packages from under an open game.
  cacheDir: `node_modules/.vite/${process.env.NODE_ENV}`,
  plugins: [bootScripts(), pageFolders(), withoutNode()],
  optimizeDeps: { entries: ['index.html', 'showroom/index.html'], rolldownOptions: { transform: { define } } },
  server: {
    // A new sample world must not reload the page; its files are reached through `/data/` alone.
    watch: { ignored: [...WORLD, '**/dist/**'] },
    fs: { deny: ['.env', '.env.*', '*.{crt,pem}', '**/.git/**', ...WORLD] },
  },
  build: { target: 'es2023', chunkSizeWarningLimit: 4096 },
});
