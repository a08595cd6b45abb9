/** What the packaged apps add: the phone shell, which starts at once, and the self-update. */
import './AndroidShell';
import './AppUpdate';
