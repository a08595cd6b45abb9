/** How long the way from the title to the characters waits, in milliseconds. Journeys shorten it. */
export const waits = {
  /** Before the next attempt to connect. */
  CONN_RETRY_DELAY_MS: 3000,
  /** For a server's answer to the handshake. */
  HANDSHAKE_MS: 12_000,
  /** For every later answer. */
  REPLY_MS: 20_000,
  /** Before the login that follows the player's wish to change servers: the old one still saves the character. */
  SWITCH_LOGIN_DELAY_MS: 1500,
  /** Before the next login with an account that is still on its way out. */
  SWITCH_LOGIN_RETRY_MS: 2000,
  /** For the title's zone. */
  REVEAL_MS: 25_000,
};
