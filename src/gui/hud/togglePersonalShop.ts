import { askInZone } from '../../helpers/dispatch/questions';
import type { Dialog } from '../widgets/Dialog';

const CLOSE_OR_LEAVE =
  'Close your personal shop, or go offline and leave it open? ' +
  'Going offline logs you out; the shop stays open until you log in again.';

/** The one that was put last: another press of the key doesn't pile a second on it. */
let question: Dialog | null = null;

/** Sets up a stall, asking for its currency unless told; or asks what is to become of the one that stands. */
export function togglePersonalShop(currency?: 'ruze' | 'diamond'): void {
  question?.closeIfOpen();
  if (currency && !MC?.myShopOpen) ui.safeOpen('The shop setup', () => ui.vendSetupDialog(currency === 'diamond'));
  else question = ui.safeOpen('The confirmation box', MC?.myShopOpen ? askToClose : askForCurrency);
}

const askToClose = (): Dialog =>
  askInZone(CLOSE_OR_LEAVE, ['Close', 'Go Offline', 'Cancel'])
    .on('close', () => netGame?.closeShop())
    .on('go offline', goOffline);

const askForCurrency = (): Dialog =>
  askInZone('Which shop do you want to open?', ['Ruze', 'Diamond', 'Cancel'])
    .on('ruze', () => togglePersonalShop('ruze'))
    .on('diamond', () => togglePersonalShop('diamond'));

function goOffline(): void {
  // The server lets no member of a party go.
  if (MC?.party.exists) MC.party.leave();
  GCM.system('Going offline...');
  netGame?.vendGoOffline();
}
