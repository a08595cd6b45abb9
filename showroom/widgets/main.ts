/** Shows every widget and each kind of window, with sample things to try them on. */
import './widgets.css';
import { setTemplate } from '#src/gui/testing/windowSystem';
import { paintWorld } from './paintWorld';
import { installServices } from './services';
import templates from './templates.html?raw';

const canvas = document.createElement('canvas');
document.body.append(canvas);
paintWorld(canvas);
// The size is read inside paintWorld, so painting again is all that a new window size takes.
window.addEventListener('resize', () => paintWorld(canvas));
// Has to come before the windows are made below, since they find the character, the icons and the
// chat in these services.
installServices();

const samples = new DOMParser().parseFromString(templates, 'text/html');
// The parsed document never joins the page; it merely yields the markup inside its template
// elements, which is registered under their ids.
for (const { id, innerHTML } of samples.querySelectorAll('template')) setTemplate(id, innerHTML);

ui.loadTemplates('/gui/dialogs/templates', async () => {
  // Imported here and not at the top, so that the module first runs when the templates are loaded
  // and the services are installed.
  const { SampleBag, SampleBar, SampleChat, SampleLedger, SampleTitle, SampleWidgets } = await import('./windows');
  new SampleChat();
  new SampleBar();
  const [bag, widgets, ledger] = [new SampleBag(), new SampleWidgets(), new SampleLedger()];
  for (const dialog of [bag, widgets, ledger]) dialog.backAction = 'hide';
  // A portrait screen has no room for three windows side by side, so the workbench alone stays
  // open. The others can be fetched with their buttons.
  if (ui.isPortraitLayout()) {
    bag.hide();
    ledger.hide();
  } else {
    bag.alignLeftEdge(24);
    bag.alignTopEdge(24);
    ledger.alignRightEdge(24);
    ledger.alignTopEdge(84);
  }

  const panel = ui.debugDialog();
  panel.addButton('Bag', () => bag.toggle());
  panel.addButton('Workbench', () => widgets.toggle());
  panel.addButton('Errands', () => ledger.toggle());
  panel.addButton('Notice', () => ui.messageBox('The ferry leaves at dusk.\n\nBring a coat & a coin.'));
  panel.addButton('Question', () => ui.messageBox('Sell the <b>Hill Boots</b> for 120 coins?', ['Yes', 'No']));
  panel.addButton('Number', () => {
    const input = { min: 1, max: 24, value: 24 };
    // Runs on the number typed and returns markup, which is why the product is escaped. At the
    // initial 24 it reads: Total: 360 coins.
    const onInput = (count: number) => `Total: <b>${ui.escapeHtml(count * 15)}</b> coins`;
    // The event is named after the button, in small letters. Cancel has no listener, so it leads
    // to no message.
    ui.messageBox('How many draughts?', ['Buy', 'Cancel'], { input, onInput }).on('buy', (count) =>
      GCM.system(`You buy ${count}.`),
    );
  });
  panel.addButton('Title screen', () => new SampleTitle());
  // The opening is handed over as a function, so that safeOpen is the one to run it.
  panel.addButton('Lost window', () => ui.safeOpen('The lost window', () => ui.dialog('lost')));
  panel.addButton('Back press', () => GCM.notice(ui.handleBackPress() ? 'A window took it.' : 'No window took it.'));

  GCM.addGameMessage(MSG_TYPE.SAY, 'Is the <i>ferry</i> in yet?', 'Maren');
  GCM.addGameMessage(MSG_TYPE.SHOUT, 'Fresh eels at the quay!', 'Old Tobb');
  GCM.addGameMessage(MSG_TYPE.PARTY, 'Two more for the drowned gate', 'Ilse');
  GCM.whisper('Maren It comes at dusk.');
  GCM.quest('Letters to the hill farm: done');
  GCM.questReward('You receive 240 experience.');
  GCM.error('You are too far away.');
  // Set last, so whoever waits for this mark finds the windows open and the chat filled.
  document.body.dataset.ready = 'true';
});
