const LOOPBACK = new Set(['127.0.0.1', 'localhost', '0.0.0.0', '::1', '::']);

/** Whether a game server's address means the machine that dials it. */
export const isLoopback = (host: string): boolean => LOOPBACK.has(host.toLowerCase());
