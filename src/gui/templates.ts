import { messageOf } from '../util/text/messageOf';

/**
 * The windows' HTML templates: fetched in one batch at start-up, and again one by one when a window needs a template
 * that never arrived.
 */
export const templates = {
  /** What the window modules registered, each name once. */
  _templateFiles: [] as string[],
  _templateBase: '',
  /** The fetched markup of each name, in a container outside the page. */
  _templates: new Map<string, HTMLElement>(),
  _templateMissing: new Set<string>(),
  _templateWaiting: new Map<string, ((ready: boolean) => void)[]>(),
  /** Requests of one template before it is given up; each wait between them is one step longer. */
  TEMPLATE_ATTEMPTS: 4,
  TEMPLATE_RETRY_MS: 400,
  /** A request that hangs counts as failed; on a slow line a hundred of them wait for each other. */
  TEMPLATE_TIMEOUT_MS: 20_000,

  loadTemplateFile(name: string): void {
    if (!ui._templateFiles.includes(name)) ui._templateFiles.push(name);
  },

  /** Calls back when every fetch has ended. A missing template costs its window, never the start. */
  loadTemplates(basePath: string, callback?: () => void): void {
    ui._templateBase = basePath;
    const all = new MultiWait();
    for (const name of ui._templateFiles) {
      const done = all.one();
      ui._fetchTemplate(name, ui.TEMPLATE_ATTEMPTS, () => done());
    }

    // The page never lays the windows out in a wrong mode, not even for one frame.
    ui.applyLayoutClass();
    document.body.append(ui._element);

    all.wait(() => {
      const missing = ui.missingTemplates();
      if (missing.length > 0) {
        console.error(
          `UI: ${missing.length} of ${ui._templateFiles.length} templates did not load: ${missing.join(', ')}. ` +
            'Each will be requested again when its window is first opened.',
        );
      }
      callback?.();
    });
  },

  /** The only test of success: a proxy's error page also comes with a fine status. */
  templateReady(name: string): boolean {
    return templateRoot(name) !== null;
  },

  missingTemplates(): string[] {
    return [...ui._templateMissing];
  },

  ensureTemplate(name: string, callback?: (ready: boolean) => void): void {
    if (ui.templateReady(name)) {
      callback?.(true);
      return;
    }
    if (!ui._templateBase) {
      callback?.(false);
      return;
    }
    const waiting = ui._templateWaiting.get(name);
    if (waiting) {
      if (callback) waiting.push(callback);
      return;
    }
    ui._templateWaiting.set(name, callback ? [callback] : []);
    ui._fetchTemplate(name, ui.TEMPLATE_ATTEMPTS, (ready) => {
      const callbacks = ui._templateWaiting.get(name) ?? [];
      ui._templateWaiting.delete(name);
      for (const answer of callbacks) answer(ready);
    });
  },

  /** A fresh copy of the template's window root. */
  loadFromTemplate(name: string): HTMLElement {
    const root = templateRoot(name);
    if (root) return root.cloneNode(true) as HTMLElement;
    ui._templateMissing.add(name);
    throw new MissingTemplateError(name);
  },

  _fetchTemplate(name: string, attemptsLeft: number, done: (ready: boolean) => void): void {
    let holder = ui._templates.get(name);
    if (!holder) ui._templates.set(name, (holder = document.createElement('div')));

    loadMarkup(holder, `${ui._templateBase}/${name}`).then((status) => {
      if (ui.templateReady(name)) {
        ui._templateMissing.delete(name);
        done(true);
      } else if (attemptsLeft > 1) {
        const wait = ui.TEMPLATE_RETRY_MS * (ui.TEMPLATE_ATTEMPTS - attemptsLeft + 1);
        setTimeout(() => ui._fetchTemplate(name, attemptsLeft - 1, done), wait);
      } else {
        ui._templateMissing.add(name);
        console.error(
          `UI: template "${name}" failed to load (${status}) after ${ui.TEMPLATE_ATTEMPTS} attempts. ` +
            'Windows built from it will ask for it again when the player opens one.',
        );
        done(false);
      }
    });
  },
};

/** The one failure of a window that is answered by fetching its template again. */
export class MissingTemplateError extends Error {
  readonly templateName: string;

  constructor(templateName: string) {
    super(`UI: template "${templateName}" is missing or empty -- it failed to load, or contains no .dialog root.`);
    this.templateName = templateName;
  }
}

function templateRoot(name: string): Element | null {
  return ui._templates.get(name)?.querySelector(':scope > .dialog') ?? null;
}

/** Answers with the reply's status text, or with what went wrong on the way. */
async function loadMarkup(holder: HTMLElement, url: string): Promise<string> {
  try {
    const reply = await fetch(url, { signal: AbortSignal.timeout(ui.TEMPLATE_TIMEOUT_MS) });
    const markup = await reply.text();
    holder.innerHTML = reply.ok ? markup : '';
    return reply.statusText || String(reply.status);
  } catch (error) {
    return messageOf(error);
  }
}
