const ENTITIES: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' };

export const text = {
  /** Safe inside markup, as element text and inside a quoted attribute. */
  escapeHtml(value: unknown): string {
    return String(value ?? '').replace(/[&<>"']/g, (character) => ENTITIES[character]);
  },

  /** The short form of an amount for a narrow strip: 1.23B, 2.5M, 100K; below that, the grouped figure. */
  compactNumber(amount: number): string {
    if (amount >= 1e9) return `${Number((amount / 1e9).toFixed(2))}B`;
    if (amount >= 1e6) return `${Number((amount / 1e6).toFixed(1))}M`;
    if (amount >= 1e5) return `${Math.floor(amount / 1e3)}K`;
    return amount.toLocaleString();
  },
};
