/** The window system without the game around it, for tests and the showroom. */
import '../../helpers/staff/FreeCam';
import '../../gamedata/pastimes.list';
import '../../audio/testing/silence';
import '../../objects/MC';
import '../../objects/CharObject';
import '../../objects/ZoneManager';
import '../../helpers/shell/screens/DualClient';
import '../../util/MultiWait';
import '../../helpers/shell/Settings';
import '../../helpers/chat/GCM';
import '../../helpers/icons/iconManager';
import '../../helpers/tooltips/tooltipManager';
import '../../helpers/shell/apps/AndroidShell';
import '../ui';
import '../widgets/widgets.list';
import '../dialogs/staff/DebugDialog';
import '../dialogs/questions/MessageBoxDialog';
import { DataManager } from '../../datamanagers/DataManager';

/** No table is loaded, unless a test or the showroom brings its own. */
globalThis.GDM ??= new DataManager();
/** Nor is there a server to ask. */
globalThis.netGame ??= null;

/** Gives a template its markup without asking the host. */
export function setTemplate(name: string, markup: string): void {
  const holder = document.createElement('div');
  holder.innerHTML = markup;
  ui._templates.set(name, holder);
}
