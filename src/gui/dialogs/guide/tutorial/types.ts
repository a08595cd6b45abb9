export interface Chapter {
  /** For the rail and the pager. */
  name: string;
  /** Both are markup. */
  title: string;
  html: string;
}

export interface Guide {
  id: string;
  tag: string;
  title: string;
  /** The level-up that raises it. */
  level?: number;
  /** Asked at each opening: the chapters follow how the device is worked just then. */
  pages(): Chapter[];
}
