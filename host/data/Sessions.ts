import { randomBytes } from 'node:crypto';

/** How long a token outlives its channel, so that downloads under way end well while the page reconnects. */
const LAPSE_MS = 60_000;

/** The tokens that open the data route. The relay mints one for each channel connection. */
export class Sessions {
  private readonly valid = new Set<string>();

  /** A new token; it holds only characters that stand unencoded in an address and in a cookie. */
  mint(): string {
    const token = randomBytes(24).toString('base64url');
    this.valid.add(token);
    return token;
  }

  isValid(token: string | null | undefined): boolean {
    return token != null && this.valid.has(token);
  }

  expire(token: string): void {
    this.valid.delete(token);
  }

  /** For a token whose channel has closed. */
  expireLater(token: string): void {
    setTimeout(() => this.expire(token), LAPSE_MS).unref();
  }

  expireAll(): void {
    this.valid.clear();
  }
}
