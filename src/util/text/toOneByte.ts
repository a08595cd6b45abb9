/** Leaves out every character that has no room in one byte: it would arrive as another. */
export const toOneByte = (text: string): string => text.replace(/[\u0100-\uffff]/g, '');
