/** The window system without the game around it, for tests and the showroom. */
import '../../pending';
import '../../helpers/DualClient';
import '../../util/MultiWait';
import '../../helpers/Settings';
import '../../helpers/GCM';
import '../../helpers/AndroidShell';
import '../ui';
import '../widgets';
import '../dialogs/DebugDialog';
import '../dialogs/MessageBoxDialog';

/** Gives a template its markup without asking the host. */
export function setTemplate(name: string, markup: string): void {
  const holder = document.createElement('div');
  holder.innerHTML = markup;
  ui._templates.set(name, holder);
}
