import Stats from 'three/examples/jsm/libs/stats.module.js';

/** Frames per second, or milliseconds per frame after a click. The HUD places and scales it. */
export const frameMeter = new Stats();

const { dom } = frameMeter;
dom.id = 'fpsMeter';
dom.style.zIndex = '9000';
dom.style.transformOrigin = '0 0';
dom.style.borderRadius = '4px';
dom.style.overflow = 'hidden';

// Some browsers get a third panel, about memory.
while (dom.children.length > 2) dom.lastElementChild!.remove();

// Of each panel only its line of text shows. One property at a time: the meter switches panels by their `display`.
for (const panel of dom.children as HTMLCollectionOf<HTMLElement>) {
  panel.style.height = '15px';
  panel.style.objectFit = 'cover';
  panel.style.objectPosition = '0 0';
}

const applyVisibility = () => {
  dom.style.display = Settings.get('showFps') ? '' : 'none';
};
applyVisibility();
Settings.on('changed:showFps', applyVisibility);
document.body.append(dom);
