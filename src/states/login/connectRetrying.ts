import { waits } from './waits';

/** A server that hangs up so many times won't have this client, whatever it brings. */
const MOST_REFUSALS = 3;

type Attempt<Reply extends unknown[]> = (
  done: (...reply: Reply) => void,
  failed: (wasRefused: boolean) => void,
) => void;

export interface Retrying {
  cancel(): void;
}

/**
 * Freezes the screen and tries to connect until it succeeds or is cancelled; each attempt makes a client of its own.
 * Only a server that keeps hanging up ends it, where `onRefused` knows a better way.
 */
export function connectRetrying<Reply extends unknown[]>(
  label: string,
  attempt: Attempt<Reply>,
  onSuccess: (...reply: Reply) => void,
  onRefused?: () => void,
): Retrying {
  let ended = false;
  let refusals = 0;
  const end = () => {
    ended = true;
    ConnectionOverlay.hide();
  };

  const start = () => {
    if (ended) return;
    attempt(
      (...reply) => {
        if (ended) return;
        end();
        onSuccess(...reply);
      },
      (wasRefused) => {
        if (ended) return;
        if (wasRefused && ++refusals === MOST_REFUSALS && onRefused) {
          end();
          onRefused();
          return;
        }
        ConnectionOverlay.showMaintenance(true);
        setTimeout(start, waits.CONN_RETRY_DELAY_MS);
      },
    );
  };

  ConnectionOverlay.show(label);
  start();
  return {
    cancel() {
      if (!ended) end();
    },
  };
}
