/** Each picture is a painted shape and the lines on it, as paths in a square of 24. The paints are in `menu.css`. */
const PICTURES: Record<string, [paint: string, shape: string, lines: string]> = {
  menu: ['gold', 'M4 4h6v6H4zM14 4h6v6h-6zM4 14h6v6H4zM14 14h6v6h-6z', ''],
  'toggle-world-map': ['green', 'M3 6l6-2 6 2 6-2v14l-6 2-6-2-6 2z', 'M9 4v14M15 6v14'],
  'toggle-character': ['blue', 'M12 3a4 4 0 1 1 0 8a4 4 0 0 1 0-8zM4 21c0-5 3-7.5 8-7.5s8 2.5 8 7.5z', ''],
  'toggle-inventory': [
    'ember',
    'M9 8c-4 3-5 6-5 8 0 4 3 5 8 5s8-1 8-5c0-2-1-5-5-8zM9 8 7 3l3 1 2-1 2 1 3-1-2 5z',
    'M8 8h8M13 8l2 5',
  ],
  'toggle-quest-list': [
    'gold',
    'M7 3h11v15a3 3 0 0 1-3 3H5a3 3 0 0 0 2-3z',
    'M18 3a3 3 0 0 1 3 3v1h-3M7 17H3v1a3 3 0 0 0 2 3M12.5 7v6M12.5 16.4v.2',
  ],
  'toggle-achievements': [
    'gold',
    'M12 10.0a5.5 5.5 0 1 1 0 11.0a5.5 5.5 0 0 1 0-11.0zM5 3h4l3 7H9zM19 3h-4l-3 7h3z',
    'M12 13.5v4',
  ],
  'toggle-invite': ['red', 'M3 6h18v13H3z', 'M3 6l9 8 9-8'],
  'toggle-rankings': ['gold', 'M9 8h6v13H9zM3 12h6v9H3zM15 15h6v6h-6z', 'M12 2.5V5M8 3.5l1 2M16 3.5l-1 2'],
  'toggle-skill-list': [
    'violet',
    'M12 6C9 4 6 4 3 5v14c3-1 6-1 9 1 3-2 6-2 9-1V5c-3-1-6-1-9 1z',
    'M12 6v14M16.5 9v5M14.5 11.5h4M6 9.5h3M6 13h3',
  ],
  'toggle-party-finder': [
    'blue',
    'M10 2.5a7.5 7.5 0 1 1 0 15.0a7.5 7.5 0 0 1 0-15.0z',
    'M15.5 15.5 21 21M6.5 14c1-3.5 6-3.5 7 0M10 6a2 2 0 1 1 0 4a2 2 0 0 1 0-4z',
  ],
  'toggle-clan': ['red', 'M4 3h16v9c0 5-4 8-8 10-4-2-8-5-8-10z', 'M4 13l8-6 8 6'],
  'toggle-friends': [
    'green',
    'M16.5 5a3 3 0 1 1 0 6a3 3 0 0 1 0-6zM14 20h8c0-5-3-7-8-6zM8.5 4.0a3.5 3.5 0 1 1 0 7.0a3.5 3.5 0 0 1 0-7.0zM2 20c0-4 2-6.5 6.5-6.5S15 16 15 20z',
    '',
  ],
  'open-tutorial': ['blue', 'M12 3a9 9 0 1 1 0 18a9 9 0 0 1 0-18z', 'M9 9.5c0-4 6-4 6 0 0 2-3 2-3 4.5M12 17v.2'],
  'toggle-news': ['ember', 'M3 9h5l11-5v15L8 14H3z', 'M8 9v5M6 14l1.5 6H10l-1-5.5M21.5 9.5v4'],
  'toggle-events': ['red', 'M4 5h16v16H4z', 'M4 9.5h16M8 3v4M16 3v4M8.5 15l2.5 2.5 4.5-4.5'],
  'toggle-season-event': ['ember', 'M6 18C2 9 10 3 21 3c0 11-6 19-15 15z', 'M3 21 15 9M10 14h5M10 14V9.5'],
  'toggle-monster-list': [
    'red',
    'M12 12c3 0 6 4 6 6.5S14 20 12 20s-6 1-6-1.5S9 12 12 12zM4 9.5a2 2 0 1 1 0 4a2 2 0 0 1 0-4zM8.5 3.75a2.25 2.25 0 1 1 0 4.5a2.25 2.25 0 0 1 0-4.5zM15.5 3.75a2.25 2.25 0 1 1 0 4.5a2.25 2.25 0 0 1 0-4.5zM20 9.5a2 2 0 1 1 0 4a2 2 0 0 1 0-4z',
    '',
  ],
  'toggle-material-list': ['green', 'M9 2l4 4v15H5V6zM13 12l4-4 3 3-3 10h-4z', 'M9 2v19M3 21h18'],
  'toggle-cart': [
    'ember',
    'M3 6h15l-1.5 9h-12zM10.5 12.0a4.5 4.5 0 1 1 0 9.0a4.5 4.5 0 0 1 0-9.0z',
    'M17 11l5-3M10.5 12v9M6 16.5h9',
  ],
  'toggle-costume': ['violet', 'M8 3c1 4 7 4 8 0l6 5-3 3-2-1.5V21H7V9.5L5 11 2 8z', 'M7 15h10'],
  'toggle-pet': ['gold', 'M4 3l5 4h6l5-4 1 11c0 5-5 7-9 7s-9-2-9-7z', 'M8.5 12.5v1M15.5 12.5v1M10.5 16.5l1.5 1 1.5-1'],
  'toggle-mount': ['ember', 'M8 21c0-4 3-6 4-9l-6 3-3-3 6-7V2l3 2c7 1 9 9 8 17z', 'M10.5 8v.2M15 7c2 3 2 6 2 9'],
  'toggle-lotto': [
    'green',
    'M2 6h20v4c-2.5 0-2.5 4 0 4v4H2v-4c2.5 0 2.5-4 0-4z',
    'M16 8v1M16 11.5v1M16 15v1M8 9.5h4l-2.5 5',
  ],
  'toggle-lucky-spin': [
    'violet',
    'M12 4.5a8.5 8.5 0 1 1 0 17.0a8.5 8.5 0 0 1 0-17.0z',
    'M12 7v14.5M3.5 13h17M6 7l12 12M18 7 6 19M10 2h4l-2 4z',
  ],
  'toggle-slot-machine': [
    'red',
    'M2 21V7c0-5 16-5 16 0v14z',
    'M2 9h16M2 15h16M7.5 9v6M12.5 9v6M18 16h3V9M21 6.25a1.25 1.25 0 1 1 0 2.5a1.25 1.25 0 0 1 0-2.5z',
  ],
  'toggle-item-mall': [
    'red',
    'M5 4h14l3 6c-1 3-4 3-5 0-1 3-4 3-5 0-1 3-4 3-5 0-1 3-4 3-5 0z',
    'M4.5 12.5V21h15v-8.5M10 21v-5h4v5M7 10l1.5-6M12 10V4M17 10l-1.5-6',
  ],
  'toggle-union-item': ['blue', 'M5 4h15l-4 5 4 5H5z', 'M5 2v20'],
  'toggle-compensation': ['green', 'M3 8h18v4H3zM5 12h14v9H5z', 'M12 8v13M12 8C5 8 7 0 12 7c5-7 7 1 0 1'],
  'toggle-ruze-shop': [
    'gold',
    'M15 2.5a6.5 6.5 0 1 1 0 13.0a6.5 6.5 0 0 1 0-13.0zM9 8.5a6.5 6.5 0 1 1 0 13.0a6.5 6.5 0 0 1 0-13.0z',
    'M7 12.5h4l-4 5h4',
  ],
  'toggle-diamond-shop': ['blue', 'M7 4h10l5 6-10 11L2 10z', 'M2 10h20M10 4l-2 6 4 11 4-11-2-6'],
  'toggle-emotes': ['gold', 'M12 3a9 9 0 1 1 0 18a9 9 0 0 1 0-18z', 'M9 9v1.5M15 9v1.5M8 14c1.5 3.5 6.5 3.5 8 0'],
  'toggle-options': [
    'slate',
    'M10 2h4l.6 3 2.2 1.2 2.9-.9 2 3.4-2.3 2v2.6l2.3 2-2 3.4-2.9-.9-2.2 1.2-.6 3h-4l-.6-3-2.2-1.2-2.9.9-2-3.4 2.3-2v-2.6l-2.3-2 2-3.4 2.9.9L9.4 5z',
    'M12 9a3 3 0 1 1 0 6a3 3 0 0 1 0-6z',
  ],
  'toggle-item-tracker': ['slate', 'M12 3l8 4v10l-8 4-8-4V7z', 'M4 7l8 4 8-4M12 11v10'],
  'toggle-points-tracker': ['slate', 'M3 4h18v16H3z', 'M6 16l4-5 3 3 5-6'],
  logout: ['red', 'M4 3h10v18H4z', 'M10 12h12M18.5 8.5 22 12l-3.5 3.5'],
};

/** The picture on the tiles and buttons of an action, as markup. */
export function menuPicture(action: string): string {
  // The lookup has no fallback. The table is typed with plain string keys, so the compiler accepts
  // any action, yet one without an entry gives undefined, and taking that apart throws a
  // TypeError. MenuDialog asks for the pictures while its constructor binds the buttons, so a
  // single absent entry would keep the whole menu from being built. A new data-action in the menu
  // template therefore needs an entry under exactly the same string, and so does the fold button,
  // whose action is plain 'menu'. Elements that isOffered turns down are removed without a lookup.
  const [paint, shape, lines] = PICTURES[action];
  // SVG paints in document order, so the shape has to come before the lines, or its fill would
  // cover them. The paint only completes the name of a CSS variable: 'toggle-pet' has gold, so its
  // shape is filled with var(--paint-gold), and a new paint needs a variable of that name. The
  // second path sets no fill, which SVG by itself would take as black, so its look is left to the
  // stylesheet. MenuDialog inserts this string as the button's first child and afterwards looks
  // for a .picture directly inside .hud-disc to attach ripples, so the outer span must keep its
  // class.
  return `<span class="picture"><svg viewBox="0 0 24 24"><path d="${shape}" fill="var(--paint-${paint})"/><path d="${lines}"/></svg></span>`;
}
