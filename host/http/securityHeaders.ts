import { createHash } from 'node:crypto';

/** The keys of the page's `config` that name another host. */
const ADDRESS_KEYS = ['serverBase', 'dataPath', 'siteBase'];
const INLINE_SCRIPT = /<script>(.*?)<\/script>/gs;

/** What a page may use beside its own host. */
interface Allowed {
  /** Where data, pictures and sounds may come from, and channels lead to. Never scripts. */
  origins: string[];
  inlineScripts: string[];
}

/** For engineers: the page's address may name any host, and the boot scripts change as they are edited. */
export const WHILE_DEVELOPING: Allowed = {
  origins: ['http:', 'https:', 'ws:', 'wss:'],
  inlineScripts: ["'unsafe-inline'"],
};

/** For players: the hosts that `config` names, and the very scripts that stand in the page. */
export function allowedFor(config: Record<string, unknown>, html = ''): Allowed {
  return {
    origins: [...new Set(ADDRESS_KEYS.flatMap((key) => originsOf(config[key])))],
    inlineScripts: [...html.matchAll(INLINE_SCRIPT)].map(
      ([, code]) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`,
    ),
  };
}

/** What every answer carries. None restricts who may fetch it: the packaged apps ask from an origin of their own. */
export function securityHeaders({ origins, inlineScripts }: Allowed): Map<string, string> {
  const content = ["'self'", 'data:', 'blob:', ...origins];
  const policy = {
    'default-src': ["'self'"],
    // No code made from text, and no handlers in markup.
    'script-src': ["'self'", ...inlineScripts],
    'script-src-attr': ["'none'"],
    'worker-src': ["'self'", 'blob:'],
    // Window templates bring styles of their own.
    'style-src': ["'self'", "'unsafe-inline'"],
    'connect-src': content,
    'img-src': content,
    'media-src': content,
    'font-src': content,
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
    'form-action': ["'self'"],
    // The second screen is the page in a frame of itself.
    'frame-ancestors': ["'self'"],
  };
  const rules = Object.entries(policy).map(([name, sources]) => `${name} ${sources.join(' ')}`);
  return new Map([
    ['Content-Security-Policy', rules.join('; ')],
    ['X-Frame-Options', 'SAMEORIGIN'],
    ['X-Content-Type-Options', 'nosniff'],
    ['Referrer-Policy', 'same-origin'],
    ['Permissions-Policy', 'camera=(), microphone=(), geolocation=()'],
  ]);
}

/** The host of an address, for requests and for channels; none for an address on the page's own host. */
function originsOf(address: unknown): string[] {
  if (typeof address !== 'string') return [];
  const spellings = address.startsWith('//') ? [`http:${address}`, `https:${address}`] : [address];
  return spellings
    .filter((each) => /^(http|ws)s?:/i.test(each) && URL.canParse(each))
    .map((each) => new URL(each).origin.replace(/^ws/, 'http'))
    .flatMap((origin) => [origin, origin.replace(/^http/, 'ws')]);
}
