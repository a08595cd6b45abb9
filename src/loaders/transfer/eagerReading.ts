const READ_EVERY_MS = 4;
const READ_MS = 30;

let reader: ReturnType<typeof setInterval> | undefined;

/** Behind the load screen no frame has to be smooth: what has arrived is read at once, instead of a little per frame. */
export const eagerReading = {
  start(): void {
    reader ??= setInterval(() => TORVLoader.drainParseQueue(READ_MS), READ_EVERY_MS);
  },
  stop(): void {
    clearInterval(reader);
    reader = undefined;
  },
};
