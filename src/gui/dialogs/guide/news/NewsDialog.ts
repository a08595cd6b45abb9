/*
 * Shows posts beside an index of rows and keeps track of which have been read. The constructor
 * sorts the posts, builds a row for each and selects the first; from then on `select` changes the
 * post, and `show` and `hide` change whether it is seen. A post counts as read only while it is
 * both selected and visible, and its id is then stored through `marks`.
 */
import { compareTexts } from '#src/util/text/compareTexts';
import { indexRow, PagedDialog } from '../reading/PagedDialog';
import { StoredMarks } from '../reading/StoredMarks';
import { NEWS, NEWS_SEEN_KEY, type Post } from './NEWS';
import { newsDateParts } from './newsDateParts';
import './news.css';

ui.loadTemplateFile('news');

const marks = new StoredMarks(NEWS_SEEN_KEY, {
  read: 'News: could not read the read-post list:',
  write: 'News: could not save the read-post list:',
});

/** The release notes, newest first. It emits `read` when a post is first shown, and `closed` when it is hidden. */
export class NewsDialog extends PagedDialog<{ closed: []; read: [] }> {
  readonly #seen = marks.read();
  readonly #posts: Post[];
  readonly #rows: HTMLElement[];
  #selected = -1;
  /** While it is built it is on screen, but nobody has seen it. */
  #ready = false;

  constructor(posts: readonly Post[] = NEWS) {
    super('news');
    ui.button(this, '.continue')!.on('clicked', () => this.hide());
    ui.attachRipple(this.findAll('.button'));
    // `sort` works in place, so the given list is copied first. Rows and posts share one index
    // from here on, which `select` and `#refreshIndex` rely on.
    this.#posts = [...posts].sort((a, b) => compareTexts(b.date, a.date));
    this.#rows = this.#posts.map(({ date, title }, i) =>
      indexRow('stacked', newsDateParts(date).short, title, () => this.select(i)),
    );
    this.find('.index').append(...this.#rows);
    this._element.classList.toggle('single', posts.length < 2);
    this.select(0);
    this.#ready = true;
  }

  hasUnread(): boolean {
    return this.#posts.some(({ id }) => !this.#seen.has(id));
  }

  /** Opens on the first page of the newest unread post. */
  showLatest(): void {
    // With nothing unread, `findIndex` gives -1, `select` returns early and the last selection
    // stays.
    this.select(this.#posts.findIndex(({ id }) => !this.#seen.has(id)));
    // `select` leaves the page alone when the post is already selected, so the first page is asked
    // for here.
    this.page(0);
    this.show();
  }

  override show(): void {
    super.show();
    this.center();
    this.#markRead();
  }

  override hide(): void {
    // Taken before `super.hide()`, so that hiding a hidden dialog emits nothing.
    const wasVisible = this.isVisible();
    super.hide();
    if (wasVisible) this.emit('closed');
  }

  select(index: number): void {
    const post = this.#posts[index];
    if (!post || index === this.#selected) return;
    this.#selected = index;
    const texts = { '.tag': post.tag, '.aside': newsDateParts(post.date).full, '.heading': post.title };
    for (const [selector, text] of Object.entries(texts)) this.write(selector, text);
    this.openPages(post.pages.map(({ title, html }) => ({ name: title, html })));
    // Turning to another post in an open dialog reads it too. The index is still refreshed below,
    // as `#markRead` returns early for a post already seen.
    if (this.#ready && this.isVisible()) this.#markRead();
    this.#refreshIndex();
  }

  #markRead(): void {
    const post = this.#posts[this.#selected];
    if (!post || this.#seen.has(post.id)) return;
    this.#seen.add(post.id);
    // The marks of retired posts drop out here.
    marks.write(this.#posts.map(({ id }) => id).filter((id) => this.#seen.has(id)));
    this.#refreshIndex();
    this.emit('read');
  }

  #refreshIndex(): void {
    for (const [i, row] of this.#rows.entries()) {
      row.classList.toggle('selected', i === this.#selected);
      row.classList.toggle('unread', !this.#seen.has(this.#posts[i].id));
    }
  }
}

declare global {
  interface UI {
    NewsDialog: typeof NewsDialog;
    newsDialog: () => NewsDialog;
  }
}
ui.NewsDialog = NewsDialog;
ui.newsDialog = () => new NewsDialog();
