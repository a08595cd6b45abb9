/*
 * Turns the error that stopped a start into one message, chosen by its code, system call, path and
 * port. Refusals that name a path come first, then codes of the network; what is left keeps its
 * own message, followed by its cause.
 */
import { dirname, resolve } from 'node:path';

type Failure = NodeJS.ErrnoException & { port?: number };

const NOT_ALLOWED = ['EACCES', 'EPERM', 'EROFS'];
const WRITING = ['mkdir', 'mkdtemp', 'rename', 'copyfile', 'unlink', 'rmdir'];

/** Why the host did not start, in words that tell whoever started it what to do. */
export function explain(failure: Failure, env: NodeJS.ProcessEnv): string {
  const { code = '', syscall = '', path, port = 0, message, cause } = failure;
  // EACCES stands for files and for ports alike, and only a path tells them apart, so this goes
  // before the switch.
  if (path && NOT_ALLOWED.includes(code)) {
    return WRITING.includes(syscall)
      ? `The folder ${dirname(resolve(path))} can't be written. The sample world and the client are made there: allow it.`
      : `${resolve(path)} can't be opened: this user is not allowed to.`;
  }
  switch (code) {
    case 'EADDRINUSE':
      return `Port ${port} is in use. Stop what uses it, or choose another: PORT=${port + 1} npm start`;
    case 'EACCES':
      return `Port ${port} is reserved for the system. Choose one above 1023: PORT=8080 npm start`;
    case 'EADDRNOTAVAIL':
    case 'ENOTFOUND':
      return `HOST must be an address of this machine, or 0.0.0.0 for all of them, not "${env.HOST}".`;
    case 'ERR_SOCKET_BAD_PORT':
      return `PORT must be a number from 0 to 65535, not "${env.PORT}".`;
  }
  if (!(cause instanceof Error)) return message;
  // A cause about rights is explained by the same rules; any other shows its stack.
  return `${message}\n${NOT_ALLOWED.includes((cause as Failure).code ?? '') ? explain(cause, env) : cause.stack}`;
}
