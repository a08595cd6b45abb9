/** A comma between each three digits, in every language: 1,234,567. */
export const withCommas = (amount: number): string => amount.toLocaleString('en-US');
