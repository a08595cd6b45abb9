/*
 * Shows the login form and hands out a name and password that passed the local checks. The
 * constructor fills in the name, then both Enter in a field and the confirm button lead through
 * the form's `submit` event to `#submit`. There a fault is shown and focused, or else the name is
 * stored if wanted, `done` is emitted and the window closes. Typing in either field clears the
 * shown fault. Beside this the window links to the registration and may show a hint at the app,
 * whose dismissal is kept in storage.
 */
import './login.css';
import { config } from '#src/config';
import { readStored, store } from '#src/platform/storage';
import { isAppleMobile } from '#src/render/isAppleMobile';
import { siteUrl } from '#src/util/siteUrl';
import { Dialog } from '../../widgets/Dialog';

ui.loadTemplateFile('login');

// What the login server and the website's registration take.
const USERNAME_MIN = 5;
const USERNAME_MAX = 15;
const USERNAME_ALLOWED = /^[A-Za-z0-9]+$/;
/** Looser than the registration: older accounts may hold longer passwords. */
const PASSWORD_MIN = 6;
const PASSWORD_MAX = 32;

/**
 * Chosen once, when the module loads. A guest client has its own key, so the two remembered names
 * do not overwrite each other.
 */
const NAME_KEY = DualClient.isGuest() ? 'login_user_2' : 'login_user';
const HINT_KEY = 'tbAppHintHidden';

/** Asks for an account's name and password: `done` carries both, as typed, and the window closes. */
export class LoginDialog extends Dialog<{ done: [userName: string, password: string] }> {
  override backAction = 'none' as const;

  readonly #userName = ui.textbox(this, '.username')!;
  readonly #password = ui.textbox(this, '.password')!;
  readonly #remember = ui.checkbox(this, '.remember')!;
  readonly #error = this.find('.error');

  /** After a login that failed, the name that was tried stands in its field again. */
  constructor(triedName?: string) {
    super('login');
    const remembered = readStored(NAME_KEY);
    const name = triedName ?? remembered;
    if (name) {
      this.#userName.text(name);
      // Ticked only if the name shown is the stored one: with Ferry stored and Guest tried, Guest
      // appears without the tick.
      this.#remember.checked(name === remembered);
    }

    // A form is what password managers look for.
    const form = this._element as HTMLFormElement;
    form.addEventListener('submit', (event) => {
      // Otherwise the browser would send the form itself and leave the page.
      event.preventDefault();
      this.#submit();
    });
    for (const field of [this.#userName, this.#password]) {
      // `requestSubmit` fires the `submit` event, which a plain `submit()` would skip along with
      // the checks.
      field.on('returnpressed', () => form.requestSubmit());
      field._element.addEventListener('input', () => this.#say(''));
    }
    // Needs no click handler, since its click arrives as the form's `submit` event.
    ui.button(this, '.confirm');
    ui.button(this, '.cancel')!.on('clicked', () => this.#clear());
    this.#dressRegisterLink();
    this.#offerApp();
    ui.autoFitDialog(this, 330, 300, { maxScale: 1, padX: 0.96, padY: 0.94 });
    if (!ui.isTouchInput()) this.#takeFocus();
  }

  /** Later, or the key that skipped the title's flight would be typed into the field. */
  #takeFocus(): void {
    setTimeout(() => {
      // The window may have closed before the timer ran. With a name already filled in, the
      // password is what is left to type.
      if (this._element) (this.#userName.text() ? this.#password : this.#userName)._element.focus();
    });
  }

  #submit(): void {
    const userName = this.#userName.text();
    const password = this.#password.text();
    const nameFault = faultOfName(userName);
    // The password is judged only once the name is fine, so one fault shows at a time and the
    // focus goes to its field.
    const fault = nameFault ?? faultOfPassword(password);
    if (fault) {
      this.#say(fault);
      (nameFault ? this.#userName : this.#password)._element.focus();
      return;
    }
    if (this.#remember.checked()) store(NAME_KEY, userName);
    this.emit('done', userName, password);
    this.close();
  }

  #clear(): void {
    this.#userName.text('');
    this.#password.text('');
    this.#say('');
  }

  #say(fault: string): void {
    this.#error.textContent = fault;
    // An empty text hides the line, which is how `#say('')` clears it.
    this.#error.hidden = !fault;
  }

  #dressRegisterLink(): void {
    const link = ui.button(this, '.register')!;
    link.find('.text').innerHTML =
      '<span class="register-ask">No account?</span> <span class="register-go">Register here »</span>';
    link.on('clicked', () => openSite('/register'));
  }

  /** Points players at the packaged app, where there is one for their device. */
  #offerApp(): void {
    const platform = appPlatform();
    const stamp = config.buildStamp ?? 'dev';
    // What is stored is the build's stamp and not a plain flag, so hiding the hint lasts until a
    // build with another stamp runs.
    if (!platform || readStored(HINT_KEY) === stamp) return;
    const hint = this.find('.app-hint');
    this.write('.app-text', `Smoother gameplay in the ${platform} app.`);
    this.find('.app-download').addEventListener('click', () => openSite('/download'));
    this.find('.app-hide').addEventListener('click', () => {
      store(HINT_KEY, stamp);
      hint.classList.remove('shown');
    });
    hint.classList.add('shown');
  }
}

function faultOfName(userName: string): string | undefined {
  // Length comes first: `a_b` is told of its length, `under_score` of its signs. Both bounds are
  // allowed values.
  if (userName.length < USERNAME_MIN || userName.length > USERNAME_MAX) {
    return `Username must be ${USERNAME_MIN}-${USERNAME_MAX} characters`;
  }
  if (!USERNAME_ALLOWED.test(userName)) return 'Username may only contain letters and numbers';
}

function faultOfPassword(password: string): string | undefined {
  if (password.length < PASSWORD_MIN || password.length > PASSWORD_MAX) {
    return `Password must be ${PASSWORD_MIN}-${PASSWORD_MAX} characters`;
  }
}

function appPlatform(): 'Android' | 'Windows' | undefined {
  // Nothing is offered inside a native shell or on Apple's mobile devices.
  if (AndroidShell.isNativeApp() || globalThis.TorvNative || isAppleMobile()) return;
  // Asked before Windows, so a user agent that names both counts as Android.
  if (/Android/i.test(navigator.userAgent)) return 'Android';
  if (/Windows NT/i.test(navigator.userAgent)) return 'Windows';
}

function openSite(path: string): void {
  // `noopener` keeps the opened page from getting a handle on the game's window.
  window.open(siteUrl(path), '_blank', 'noopener');
}

declare global {
  interface UI {
    LoginDialog: typeof LoginDialog;
    loginDialog: (triedName?: string) => LoginDialog;
  }
}
ui.LoginDialog = LoginDialog;
ui.loginDialog = (triedName) => new LoginDialog(triedName);
