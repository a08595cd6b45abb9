/** Sample icons, drawn here so that the page needs no game data. */
const STEEL = 'url(#steel)';
/**
 * Like STEEL, a reference by id to a gradient in DEFS; it works as a fill and as a stroke.
 */
const GOLD = 'url(#gold)';
/**
 * Attributes to be dropped into a tag, so that the parts of the drawings share one dark edge.
 */
const OUTLINE = 'stroke="#0d0806" stroke-width="1.4" stroke-linejoin="round"';

/**
 * Every icon carries its own copy of these, so the ids occur many times on a page. That does no
 * harm as long as the copies are the same, since it then doesn't matter which one a reference
 * finds. The gradients run from the top left to the bottom right corner.
 */
const DEFS = `<defs>
  <linearGradient id="steel" x2="1" y2="1"><stop stop-color="#f4f7fa"/><stop offset=".5" stop-color="#a9b6c2"/><stop offset="1" stop-color="#5d6b79"/></linearGradient>
  <linearGradient id="gold" x2="1" y2="1"><stop stop-color="#ffe9ad"/><stop offset=".5" stop-color="#d79c3f"/><stop offset="1" stop-color="#845218"/></linearGradient>
  <linearGradient id="leather" x2="1" y2="1"><stop stop-color="#c98a56"/><stop offset="1" stop-color="#63391f"/></linearGradient>
</defs>`;

/**
 * SVG paints in the order of the text: glass, liquid, the strip of light along its surface,
 * stopper, glint. The liquid has to come after the glass and before the glint. Of the two colours,
 * deep fills the body from y = 20 down, and glow lies over its top 3.5 units.
 */
const flask = (glow: string, deep: string) => `
  <path d="M16 7h8v7l7 13q2 7-5 7H14q-7 0-5-7l7-13z" fill="#dfeef2" fill-opacity=".28" ${OUTLINE}/>
  <path d="M13 20h14l3.500 7.500q1.500 5-4.500 5H14q-6 0-4.500-5z" fill="${deep}"/>
  <path d="M13 20h14l1.500 3.500H11.500z" fill="${glow}"/>
  <path d="M15 4h10v4H15z" fill="url(#leather)" ${OUTLINE}/>
  <path d="M13.500 24l-2 5" stroke="#fff" stroke-opacity=".7" stroke-width="1.600" stroke-linecap="round"/>`;

/**
 * The band is two circles on one radius: a dark one 6.5 wide, and over it a gold one 4 wide, which
 * leaves a dark rim of 1.25 on either side. The stone comes next and hides the top of the band,
 * and light colours its upper facet.
 */
const ring = (stone: string, light: string) => `
  <circle cx="20" cy="24" r="10" fill="none" stroke="#0d0806" stroke-width="6.500"/>
  <circle cx="20" cy="24" r="10" fill="none" stroke="${GOLD}" stroke-width="4"/>
  <path d="M20 4l7 5-3 8h-8l-3-8z" fill="${stone}" ${OUTLINE}/>
  <path d="M20 5.500l4.500 3.500-4.500 1.500-4.500-1.500z" fill="${light}"/>`;

/**
 * Drawn in a box of 40 by 40, with later shapes covering earlier ones. The ground is the bright
 * middle of the backdrop, which darkens outwards. A new entry needs nothing else: its key is the
 * name to pass to drawIcon.
 */
const DRAWINGS: Record<string, { ground: string; art: string }> = {
  sword: {
    ground: '#3d4f66',
    art: `<path d="M34 5l1 1-2 8-16 16-5-5L28 9z" fill="${STEEL}" ${OUTLINE}/><path d="M33 7L14.500 25.500" stroke="#fff" stroke-opacity=".75"/>
      <path d="M8 21l11 11-3 2L6 24z" fill="${GOLD}" ${OUTLINE}/><path d="M9.500 27.500l3 3-5 5-3-3z" fill="url(#leather)" ${OUTLINE}/>`,
  },
  shield: {
    ground: '#5b3a2b',
    art: `<path d="M20 4l13 4q1 18-13 28Q6 26 7 8z" fill="${GOLD}" ${OUTLINE}/><path d="M20 8l9 3q0 13-9 20.500Q11 24 11 11z" fill="#2f6f7d" stroke="#0d0806"/>
      <path d="M20 8v23.500Q11 24 11 11z" fill="#fff" fill-opacity=".2"/><path d="M20 13l2 4.500 4.500.500-3.500 3 1 4.500-4-2.500-4 2.500 1-4.500-3.500-3 4.500-.500z" fill="#f6d88d"/>`,
  },
  health: { ground: '#5d2320', art: flask('#ff9a7d', '#c62f2b') },
  mana: { ground: '#1f3b63', art: flask('#9be0ff', '#2671c9') },
  emeraldRing: { ground: '#1f4a3a', art: ring('#2aa876', '#b5ffdc') },
  cursedRing: { ground: '#3d1320', art: ring('#a3142b', '#ff9aa5') },
  boots: {
    ground: '#4a4129',
    art: `<path d="M13 5h11l-1 16 9 5q4 3 3 8H10q-1-4 1-9z" fill="url(#leather)" ${OUTLINE}/><path d="M12.500 9h11.500M12 13h11.500" stroke="#f1c98f" stroke-width="1.500"/>
      <path d="M10 32h25v3H10z" fill="#3a2213" stroke="#0d0806"/>`,
  },
  scroll: {
    ground: '#54462f',
    art: `<path d="M10 8h21v22q0 4-4 4H9q4-1 4-5V11q0-3-3-3z" fill="#f0dcae" ${OUTLINE}/><path d="M17 14h10M17 18h10M17 22h7" stroke="#8a5a2c" stroke-width="1.600"/>
      <circle cx="25" cy="28" r="3.500" fill="#b3282d" stroke="#0d0806"/><path d="M10 8q-4 0-4 3t4 3h3v-3q0-3-3-3z" fill="#cfae73" ${OUTLINE}/>`,
  },
  bolt: {
    ground: '#2a2f63',
    art: `<path d="M24 3L9 22h9l-4 15 17-21h-9z" fill="#ffe58a" ${OUTLINE}/><path d="M22 8l-8 11h7z" fill="#fff" fill-opacity=".7"/>`,
  },
  leaf: {
    ground: '#24482a',
    art: `<path d="M33 6Q9 5 8 21q0 8 7 9Q32 30 33 6z" fill="#7cc255" ${OUTLINE}/><path d="M31 8Q18 14 8 34" fill="none" stroke="#265c24" stroke-width="2"/>
      <path d="M28 8Q14 9 11 20" fill="none" stroke="#d6f7a8" stroke-opacity=".7"/>`,
  },
};

/** A fresh icon, 40 pixels square, with the figure of its stack. */
export function drawIcon(name: string, count = 1): HTMLElement {
  // The name must be a key of DRAWINGS. For another one the lookup gives undefined, and taking it
  // apart throws.
  const { ground, art } = DRAWINGS[name];
  const icon = document.createElement('div');
  icon.className = 'icon';
  // The backdrop's gradient carries the icon's name in its id, because its colour differs from
  // icon to icon; with one shared id, icons could pick up each other's ground. Two icons of the
  // same name repeat the id, but with the same colours. The name is also written into the markup
  // as it stands, so it has to be usable inside an id. The cy of .3 lifts the bright spot above
  // the middle.
  icon.innerHTML = `<svg width="40" height="40" viewBox="0 0 40 40">${DEFS}
    <radialGradient id="g-${name}" cy=".3"><stop stop-color="${ground}"/><stop offset="1" stop-color="#120c0a"/></radialGradient>
    <rect width="40" height="40" fill="url(#g-${name})"/>${art}</svg>`;
  // A single thing bears no figure, and neither does a count of 0. A sample without a count passes
  // undefined, which becomes the default 1.
  if (count > 1) {
    const badge = document.createElement('span');
    badge.className = 'count';
    badge.textContent = String(count);
    icon.append(badge);
  }
  // The element isn't on the page yet; placing it is up to the caller. Since an element can be in
  // one place only, the same thing shown in two slots needs two calls.
  return icon;
}
