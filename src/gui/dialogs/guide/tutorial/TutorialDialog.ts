import './tutorial.css';
import { createText } from '#src/platform/dom';
import { indexRow, PagedDialog } from '../reading/PagedDialog';
import { GUIDES } from './GUIDES';
import { tutorialMarkSeen, tutorialSeen } from './seenGuides';
import type { Chapter, Guide } from './types';

ui.loadTemplateFile('tutorial');

/** One guide at a time, chapter by chapter. It is made for each opening, and emits `closed` however it ends. */
export class TutorialDialog extends PagedDialog<{ closed: [] }> {
  guideId = '';
  readonly #continue = ui.button(this, '.continue')!;
  #chapters: Chapter[] = [];

  constructor(guideId: string) {
    super('tutorial');
    this.#continue.on('clicked', () => (this.isAtEnd ? this.close() : this.nextPage()));
    ui.attachRipple(this.findAll('.button'));
    this.select(GUIDES.has(guideId) ? guideId : 'basics');
    this.onViewportChange(() => this.#settle());
  }

  /** A guide counts as seen once it is opened, read or not. */
  select(guideId: string): void {
    const guide = GUIDES.get(guideId);
    if (!guide || guideId === this.guideId) return;
    this.guideId = guideId;
    this.#chapters = guide.pages();
    this.write('.tag', guide.tag);
    tutorialMarkSeen(guideId);
    this.#buildIndex(guide);
    this.openPages(this.#chapters);
  }

  override hide(): void {
    this.close();
  }

  override close(): void {
    if (!this._element) return;
    super.close();
    this.emit('closed');
  }

  #buildIndex(shown: Guide): void {
    const index = this.find('.index');
    index.replaceChildren(
      ...this.#chapters.map(({ name }, i) => indexRow('chapter', `${i + 1}`, name, () => this.page(i))),
    );
    const others = [...GUIDES.values()].filter((guide) => guide !== shown);
    if (others.length > 0) index.append(createText('div', 'more-guides', 'More guides'));
    for (const { id, tag, title } of others)
      index.append(indexRow('other-guide stacked', tag, title, () => this.select(id)));
    this._element.classList.toggle('single', this.#chapters.length < 2);
  }

  protected override pageTurned(): void {
    const { pageIndex } = this;
    const count = this.pageCount();
    this.write('.aside', count > 1 ? `Chapter ${pageIndex + 1} of ${count}` : '');
    this.find('.heading').innerHTML = this.#chapters[pageIndex].title;
    this.#continue.text(this.isAtEnd ? 'Got it' : 'Continue');
    for (const [i, row] of this.findAll('.chapter').entries()) row.classList.toggle('selected', i === pageIndex);
    for (const picture of this.find('.body').querySelectorAll('img')) {
      picture.addEventListener('error', () => (picture.closest('figure')!.hidden = true));
    }
    this.#settle();
  }

  /** Its size is the style sheet's alone, so pictures that come late don't move it. */
  #settle(): void {
    this.center();
    ui.clampDialogToViewport(this);
  }
}

const openWindow = () => ui.findDialog(TutorialDialog);

declare global {
  interface UI {
    TutorialDialog: typeof TutorialDialog;
    /** Opens the window on a guide, or switches the open one to it. */
    tutorialDialog: (guideId: string) => TutorialDialog;
    /** Puts away the guide that an event raised, but no other that the player has turned to. */
    closeTutorial: (guideId: string) => void;
    tutorialSeen: typeof tutorialSeen;
    tutorialMarkSeen: typeof tutorialMarkSeen;
    /** The first unseen guide whose level was crossed. */
    tutorialForLevelUp: (fromLevel: number, toLevel: number) => string | null;
  }
}
ui.TutorialDialog = TutorialDialog;
ui.tutorialDialog = (guideId) => {
  const open = openWindow();
  open?.select(guideId);
  open?.show();
  return open ?? new TutorialDialog(guideId);
};
ui.closeTutorial = (guideId) => {
  const open = openWindow();
  if (open?.guideId === guideId) open.close();
};
ui.tutorialSeen = tutorialSeen;
ui.tutorialMarkSeen = tutorialMarkSeen;
ui.tutorialForLevelUp = (fromLevel, toLevel) => {
  const isDue = ({ id, level }: Guide) => level && fromLevel < level && toLevel >= level && !tutorialSeen(id);
  return [...GUIDES.values()].find(isDue)?.id ?? null;
};
