import type { RequestListener, Server, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';

/**
 * Lets those who listen so far answer one request of a connection at a time. A browser sends the next only then anyway;
 * others could have thousands under way, and read none of the answers.
 */
export function answerInTurn(http: Server): void {
  const listeners = http.listeners('request') as RequestListener[];
  const lines = new WeakMap<Socket, ServerResponse[]>();
  const answer = (response: ServerResponse) => {
    for (const listener of listeners) listener(response.req, response);
  };

  http.removeAllListeners('request');
  http.on('request', ({ socket }, response) => {
    const line = lines.get(socket) ?? startLine(socket);
    lines.set(socket, line);
    line.push(response);
    response.once('close', () => {
      line.shift();
      const [next] = line;
      // Node answers some requests by itself, and gives the socket to the next only after those.
      if (next?.socket) answer(next);
      else next?.once('socket', () => answer(next));
      if (line.length === 1) socket.resume();
    });
    if (line.length === 1) answer(response);
    else socket.pause();
  });
}

function startLine(socket: Socket): ServerResponse[] {
  const line: ServerResponse[] = [];
  // Node itself reads on after each request.
  socket.on('resume', () => line.length > 1 && socket.pause());
  return line;
}
