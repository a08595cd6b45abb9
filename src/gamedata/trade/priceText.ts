/** A price in plain words: "1,250z", or "1,250 ◆" in Diamonds. */
export const priceText = (amount = 0, diamond = false): string => `${amount.toLocaleString()}${diamond ? ' ◆' : 'z'}`;

/** The same as markup, in which Diamonds have their colour and their gem. */
export const priceHtml = (amount = 0, diamond = false): string =>
  diamond ? `<span class="price diamonds">${amount.toLocaleString()}</span>` : priceText(amount);

/** What a shop asks or pays, where it may have no price. */
export const quoteText = (quote: number | null): string => (quote === null ? '--' : priceText(quote));
