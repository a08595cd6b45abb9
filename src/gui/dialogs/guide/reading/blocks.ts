/** What pages of guides and news are made of. They are the client's own words, so all of it is markup. */

export const TUTORIAL_SHOTS = '/public/tutorial/';

/** A picture, 16:9 unless it is a phone's or a strip. The window hides one that doesn't load. */
export function shot(file: string, caption = '', variant: '' | 'tall' | 'wide' = ''): string {
  const under = caption && `<figcaption>${caption}</figcaption>`;
  return `<figure class="tut-shot ${variant}"><img src="${TUTORIAL_SHOTS}${file}" alt="" draggable="false">${under}</figure>`;
}

export function steps(items: [leadIn: string, rest: string][]): string {
  return `<ol class="tut-steps">${items.map(([leadIn, rest]) => `<li><b>${leadIn}</b> ${rest}</li>`).join('')}</ol>`;
}

export function keys(rows: [key: string, opens: string][]): string {
  return `<div class="tut-keys">${rows.map(([key, opens]) => `<div><kbd>${key}</kbd> ${opens}</div>`).join('')}</div>`;
}

/** The one thing to take away from a page. */
export const callout = (markup: string): string => `<div class="tut-callout">${markup}</div>`;

export const lead = (markup: string): string => `<p class="tut-lead">${markup}</p>`;

/** A tall picture beside its text. */
export const split = (figure: string, text: string): string =>
  `<div class="tut-split"><div class="tut-split-shot">${figure}</div><div class="tut-split-text">${text}</div></div>`;
