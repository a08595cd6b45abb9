import { md5 } from 'js-md5';

/** What the servers take for a password: the MD5 digest of its characters, one byte each, in lower-case hexadecimal. */
export function passwordDigest(password: string): string {
  return md5(Uint8Array.from(password, (character) => character.charCodeAt(0)));
}
