import Stats from 'three/examples/jsm/libs/stats.module.js';

/** Frames per second, or milliseconds per frame after a click. Nothing while it is hidden: each frame paints it anew. */
export let frameMeter: Stats | undefined;

let dom: HTMLElement | undefined;

/** A meter that comes back would count the time between as one long frame, so each change makes a new one. */
function renewMeter(): void {
  const meter = new Stats();
  const isShown = Settings.get('showFps');
  frameMeter = isShown ? meter : undefined;
  dom?.remove();
  dom = meter.dom;
  // The HUD places and scales it.
  dom.id = 'fpsMeter';
  dom.style.display = isShown ? '' : 'none';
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
  document.body.append(dom);
}

renewMeter();
Settings.on('changed:showFps', renewMeter);
