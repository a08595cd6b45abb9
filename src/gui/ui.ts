import './theme.css';
import './ui.css';
import { factories } from './factories';
import { feedback } from './feedback';
import { npcRange } from './npcRange';
import { placement } from './placement';
import { guardDoubleClicks } from './pointer/guardDoubleClicks';
import { registry } from './registry';
import { screen, watchScreen } from './screen';
import { templates } from './templates';
import { text } from './text';

const element = document.createElement('div');
element.className = 'ui';

const parts = {
  /** The HUD root, which holds every window; `loadTemplates` puts it into the page. */
  _element: element,
  KEY_CODES: {
    BACKSPACE: 8,
    TAB: 9,
    ENTER: 13,
    SHIFT: 16,
    CTRL: 17,
    ALT: 18,
    PAUSE: 19,
    CAPS_LOCK: 20,
    ESCAPE: 27,
    SPACE: 32,
    PAGE_UP: 33,
    PAGE_DOWN: 34,
    END: 35,
    HOME: 36,
    LEFT_ARROW: 37,
    UP_ARROW: 38,
    RIGHT_ARROW: 39,
    DOWN_ARROW: 40,
    INSERT: 45,
    DELETE: 46,
    F1: 112,
    F12: 123,
  },
  ...templates,
  ...registry,
  ...factories,
  ...screen,
  ...placement,
  ...npcRange,
  ...feedback,
  ...text,
};
type Parts = typeof parts;

declare global {
  /** The window system. Every window module adds its class and its factory. */
  interface UI extends Parts {}
  var ui: UI;
}
globalThis.ui = parts as UI;

watchScreen();
guardDoubleClicks();

// The screen's own update waits for the same frame, and comes first: until then the scale is the old one.
let queued = false;
for (const name of ui.VIEWPORT_EVENTS) {
  window.addEventListener(name, () => {
    if (queued) return;
    queued = true;
    requestAnimationFrame(() => {
      queued = false;
      ui.recenterDialogs();
    });
  });
}
