/** `@Name` in a line that reaches the whole server. */

export const ALL = 'all';
/** From this access level on, a line may address everyone. */
export const ALL_ACCESS_LEVEL = 300;
const AT_WORD = /(?<![a-z0-9])@([a-z0-9]+)/gi;
const TARGET = /^(?:[a-z0-9]{4,20}|all)$/i;

export interface Mention {
  /** As written; everybody is always `ALL`. */
  name: string;
  /** From the at sign to behind the name. */
  start: number;
  end: number;
}

export const canBeMentioned = (name: string): boolean => TARGET.test(name);
export const isSameName = (one: string, other: string | undefined): boolean =>
  one.toLowerCase() === other?.toLowerCase();

export function findMentions(text: string): Mention[] {
  return [...text.matchAll(AT_WORD)]
    .filter(([, name]) => canBeMentioned(name))
    .map(({ 0: whole, 1: name, index }) => ({
      name: isSameName(name, ALL) ? ALL : name,
      start: index,
      end: index + whole.length,
    }));
}

export const mentions = (text: string, name: string): boolean =>
  findMentions(text).some((each) => isSameName(each.name, name));
