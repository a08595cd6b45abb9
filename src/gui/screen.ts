type LayoutMode = 'desktop' | 'portrait' | 'landscape';

export interface Size {
  width: number;
  height: number;
}

export interface Insets {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

const SIDES = ['top', 'right', 'bottom', 'left'] as const;

/** What a change of the visible viewport takes off the HUD root before it puts the new classes on. */
const LAYOUT_CLASSES = [
  'layout-desktop',
  'layout-portrait',
  'layout-landscape',
  'layout-touch',
  'layout-compact',
  'hud-boosted',
  'ui-scaled',
  'canvas-w1500',
  'canvas-w1350',
  'canvas-h820',
] as const;

const HUD_BOOSTS = { normal: 1, large: 1.15, huge: 1.3 } as const;

/**
 * The screen: which layout it takes, at which scale the HUD is painted, and where its safe edges are.
 *
 * Two units run through all window code. Screen pixels are what the page paints: pointer positions, document
 * positions, `screenViewportSize`. Canvas pixels are what the HUD is laid out in: every CSS left, top, width and
 * height of a window. One canvas pixel paints as `scale()` screen pixels. Both begin in the same corner, unless an upright
 * iPhone has moved what is visible down to the field that the player types into.
 */
export const screen = {
  /** The canvas that the desktop arrangement is designed for. */
  DESIGN_WIDTH: 1280,
  DESIGN_HEIGHT: 720,
  MAX_UI_SCALE: 1,
  /** Below it nothing is legible; the canvas gets smaller than the design instead. */
  MIN_UI_SCALE: 0.4,
  /** Small landscape screens take the desktop arrangement, scaled down. */
  SCALED_DESKTOP: true,
  /** At or below either, in screen pixels, a screen is too small for the unscaled desktop arrangement. */
  SMALL_WIDTH: 700,
  SMALL_HEIGHT: 480,
  /** A coarse pointer at or below either: a tablet or a phone. */
  TOUCH_WIDTH: 1024,
  TOUCH_HEIGHT: 1024,
  /** The experience strip along the bottom edge, in canvas pixels. */
  EXP_STRIP_HEIGHT: 22,
  LAYOUT_CLASSES,
  /** The window events after which everything that places itself in code docks again. */
  VIEWPORT_EVENTS: ['resize', 'orientationchange', 'tbviewportchange'] as readonly string[],

  _scale: 1,
  _scaleMode: '' as LayoutMode | '',
  _scaleScreenWidth: 0,
  /** How far down the page the HUD root begins, in screen pixels. */
  _top: 0,
  _hudBoost: 1,
  _layoutClass: '',
  _safeInsets: null as Insets | null,
  _visualViewportQueued: false,
  _metrics: '',

  /** The visible viewport in screen pixels: browser bars and soft keyboards shrink only the visual viewport. */
  screenViewportSize(): Size {
    const page = document.documentElement;
    const width = window.innerWidth || page.clientWidth || 0;
    const height = window.innerHeight || page.clientHeight || 0;
    const visual = window.visualViewport;
    return {
      width: Math.min(width, visual?.width || width),
      height: Math.min(height, visual?.height || height),
    };
  },

  /** Publishes the visible viewport to the stylesheets; tells whether it or the scale changed. */
  syncViewportMetrics(): boolean {
    const size = ui.screenViewportSize();
    const width = cssPixels(Math.max(1, size.width));
    const height = cssPixels(Math.max(1, size.height));
    const changed = ui._metrics !== `${width} ${height}`;
    if (changed) {
      ui._metrics = `${width} ${height}`;
      document.documentElement.style.setProperty('--tb-view-width', width);
      document.documentElement.style.setProperty('--tb-view-height', height);
    }
    return ui._applyScale() || changed;
  },

  /** Folds the bursts of a sliding browser bar or an opening keyboard into one update a display frame. */
  _onVisualViewportChange(): void {
    if (ui._visualViewportQueued) return;
    ui._visualViewportQueued = true;
    requestAnimationFrame(() => {
      ui._visualViewportQueued = false;
      if (!ui.syncViewportMetrics()) return;
      ui.applyLayoutClass();
      window.dispatchEvent(new Event('tbviewportchange'));
    });
  },

  layoutMode(): LayoutMode {
    const { width, height } = ui.screenViewportSize();
    const small = width <= ui.SMALL_WIDTH || height <= ui.SMALL_HEIGHT;
    const touch = ui.hasCoarsePointer() && (width <= ui.TOUCH_WIDTH || height <= ui.TOUCH_HEIGHT);
    if (!small && !touch) return 'desktop';
    if (height > width || ui._isStillUpright(width)) return 'portrait';
    return ui.SCALED_DESKTOP ? 'desktop' : 'landscape';
  },

  /** A soft keyboard may leave an upright phone less height than width; turning it changes the width. */
  _isStillUpright(width: number): boolean {
    return ui._scaleMode === 'portrait' && ui.hasCoarsePointer() && Math.abs(width - ui._scaleScreenWidth) < 1;
  },

  _computeScale(mode: LayoutMode, size: Size): number {
    if (mode !== 'desktop' || !ui.SCALED_DESKTOP) return 1;
    const fit = Math.min(ui.MAX_UI_SCALE, size.width / ui.DESIGN_WIDTH, size.height / ui.DESIGN_HEIGHT);
    if (!(fit > 0)) return 1;
    // Cut, never rounded: the canvas must not get smaller than the design.
    return Math.floor(Math.max(ui.MIN_UI_SCALE, fit) * 10_000) / 10_000;
  },

  /** Paints the HUD root at the scale that fits the screen; tells whether the scale or the boost changed. */
  _applyScale(): boolean {
    const root = ui._element;
    if (!root) return false;
    const size = ui.screenViewportSize();
    const mode = ui.layoutMode();
    // An opening soft keyboard takes only height; turning the device changes the width.
    const held = isTyping() && mode === ui._scaleMode && Math.abs(size.width - ui._scaleScreenWidth) < 1;
    const scale = held ? ui._scale : ui._computeScale(mode, size);
    const boost = mode === 'portrait' ? 1 : hudBoost();
    const changed = scale !== ui._scale || boost !== ui._hudBoost;
    ui._scale = scale;
    ui._scaleMode = mode;
    ui._scaleScreenWidth = size.width;
    ui._hudBoost = boost;
    ui.invalidateSafeInsets();

    // A page that the player has zoomed stays where it is.
    const visual = window.visualViewport;
    ui._top = visual?.scale === 1 ? visual.offsetTop : 0;
    root.style.translate = ui._top ? `0 ${ui._top}px` : '';

    const scaled = scale !== 1;
    const insets = scaled ? ui._screenSafeInsets() : null;
    root.style.transformOrigin = scaled ? '0 0' : '';
    root.style.transform = scaled ? `scale(${scale})` : '';
    setProperty(root, '--tb-hud-boost', boost !== 1 && String(boost));
    setProperty(root, '--tb-ui-scale', scaled && String(scale));
    setProperty(root, '--tb-view-width', scaled && cssPixels(size.width / scale));
    setProperty(root, '--tb-view-height', scaled && cssPixels(size.height / scale));
    for (const side of SIDES) setProperty(root, `--tb-safe-${side}`, insets && `${insets[side] / scale}px`);
    return changed;
  },

  /** Puts the classes of the present layout on the HUD root; true only when they changed. */
  applyLayoutClass(): boolean {
    ui._applyScale();
    const mode = ui.layoutMode();
    const { width, height } = ui.viewportSize();
    const desktop = mode === 'desktop';
    const classes = [
      `layout-${mode}`,
      !desktop && 'layout-touch',
      !desktop && (height <= 460 || width <= 420) && 'layout-compact',
      ui._hudBoost !== 1 && 'hud-boosted',
      desktop && ui._scale !== 1 && 'ui-scaled',
      desktop && width <= 1500 && 'canvas-w1500',
      desktop && width <= 1350 && 'canvas-w1350',
      desktop && height <= 820 && 'canvas-h820',
    ].filter((name) => typeof name === 'string');
    if (classes.join(' ') === ui._layoutClass) return false;
    ui._layoutClass = classes.join(' ');
    ui._element.classList.remove(...LAYOUT_CLASSES);
    ui._element.classList.add(...classes);
    return true;
  },

  /** After the player chose another HUD size: every window docks again against its new sizes. */
  refreshHudBoost(): void {
    ui.applyLayoutClass();
    window.dispatchEvent(new Event('tbviewportchange'));
  },

  scale(): number {
    return ui._scale;
  },

  toCanvas(screenPixels: number): number {
    return screenPixels / ui._scale;
  },

  viewportSize(): Size {
    const { width, height } = ui.screenViewportSize();
    return { width: width / ui._scale, height: height / ui._scale };
  },

  viewportWidth(): number {
    return ui.viewportSize().width;
  },

  viewportHeight(): number {
    return ui.viewportSize().height;
  },

  /**
   * The insets of cut-outs and system bars in screen pixels. A probe has to measure them: the custom properties read
   * back as the expressions they were written with.
   */
  _screenSafeInsets(): Insets {
    if (ui._safeInsets) return ui._safeInsets;
    const probe = document.createElement('div');
    probe.style.cssText = 'position:fixed;left:0;top:0;width:0;height:0;visibility:hidden;pointer-events:none';
    for (const side of SIDES) probe.style.setProperty(`padding-${side}`, `var(--tb-safe-${side}, 0px)`);
    document.body.append(probe);
    const style = getComputedStyle(probe);
    const read = (value: string) => Number.parseFloat(value) || 0;
    ui._safeInsets = {
      top: read(style.paddingTop),
      right: read(style.paddingRight),
      bottom: read(style.paddingBottom),
      left: read(style.paddingLeft),
    };
    probe.remove();
    return ui._safeInsets;
  },

  /** The same in canvas pixels. */
  safeInsets(): Insets {
    const insets = ui._screenSafeInsets();
    const scale = ui._scale;
    if (scale === 1) return insets;
    return {
      top: insets.top / scale,
      right: insets.right / scale,
      bottom: insets.bottom / scale,
      left: insets.left / scale,
    };
  },

  invalidateSafeInsets(): void {
    ui._safeInsets = null;
  },

  /** The device's first pointer is a finger. */
  hasCoarsePointer(): boolean {
    return matchMedia('(pointer: coarse)').matches;
  },

  /** The device is worked by touch, whatever the layout: a phone held sideways has the desktop arrangement. */
  isTouchInput(): boolean {
    return ui.hasCoarsePointer();
  },

  isPortraitLayout(): boolean {
    return ui.layoutMode() === 'portrait';
  },

  /** The touch arrangement, upright or sideways. */
  isMobileLayout(): boolean {
    return ui.layoutMode() !== 'desktop';
  },

  /** It has the desktop's arrangement, on so little glass that the parts come close to each other. */
  isPhoneSideways(): boolean {
    return ui.isTouchInput() && !ui.isMobileLayout() && ui.screenViewportSize().height <= ui.SMALL_HEIGHT;
  },

  /** One bottom lane shared by the chat box and the quick bar. */
  isShortLayout(): boolean {
    return ui.layoutMode() === 'landscape';
  },

  isCompactLandscapeLayout(): boolean {
    return ui.isShortLayout() && ui._layoutClass.includes('layout-compact');
  },

  /** The thumbstick is for phones and tablets only. */
  controlScheme(): 'tap' | 'joystick' {
    const { width, height } = ui.screenViewportSize();
    const handheld = ui.hasCoarsePointer() && (width <= ui.TOUCH_WIDTH || height <= ui.TOUCH_HEIGHT);
    return handheld ? Settings.get('controlScheme') : 'tap';
  },
};

/** Sets the metrics a first time and follows the viewport from then on. */
export function watchScreen(): void {
  ui.syncViewportMetrics();
  const visual = window.visualViewport;
  visual?.addEventListener('resize', ui._onVisualViewportChange);
  visual?.addEventListener('scroll', ui._onVisualViewportChange);
  window.addEventListener('resize', ui._onVisualViewportChange);
  for (const name of ui.VIEWPORT_EVENTS) window.addEventListener(name, ui.invalidateSafeInsets);

  // The scale held still while the player typed; catch up once the focus has really moved on.
  document.addEventListener('focusout', () => {
    setTimeout(() => {
      if (isTyping()) return;
      const before = ui._scale;
      ui.applyLayoutClass();
      if (ui._scale !== before) window.dispatchEvent(new Event('tbviewportchange'));
    });
  });
}

function isTyping(): boolean {
  const field = 'textarea, [contenteditable], input:not([type=button], [type=checkbox], [type=radio], [type=range])';
  return document.activeElement?.matches(field) ?? false;
}

function hudBoost(): number {
  return globalThis.Settings ? HUD_BOOSTS[Settings.get('hudScale')] : 1;
}

/** To two decimals, so that movements nobody sees restyle nothing. */
function cssPixels(length: number): string {
  return `${Math.round(length * 100) / 100}px`;
}

function setProperty(element: HTMLElement, name: string, value: string | false | null): void {
  if (value) element.style.setProperty(name, value);
  else element.style.removeProperty(name);
}
