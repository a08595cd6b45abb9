/** One page of the item mall's window. It is made with its panel, which it alone fills. */
export interface MallTab {
  /** Whether a change in the bag changes what it shows. */
  readonly showsBag?: boolean;
  /** From the models. */
  repaint(): void;
  /** Hides what doesn't match the text, which is in lower case. A tab without this has no search box. */
  filter?(search: string): void;
}
