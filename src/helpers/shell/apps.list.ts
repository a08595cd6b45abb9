/** What the packaged apps add: the phone shell, which starts at once, the self-update, and the pause of cosmetics. */
import './AndroidShell';
import './AppUpdate';
import './CombatFx';
