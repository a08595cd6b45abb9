import { GF } from './GF';

/** Puts the player's name, level and home into a text. Any other word in angle brackets stays. */
export function fillPlaceholders(text: string): string {
  return text.replace(/<[A-Z_]+>/g, (placeholder) => {
    if (placeholder === '<NAME>') return MC!.name;
    if (placeholder === '<LEVEL>') return String(MC!.level);
    try {
      return placeholder === '<REVIVE_ZONE>' ? GF.getReviveZoneName()[0] : placeholder;
    } catch {
      return placeholder;
    }
  });
}
