/** Orders by character codes, which every device does alike. */
export const compareTexts = (a: string, b: string): number => Number(a > b) - Number(a < b);
