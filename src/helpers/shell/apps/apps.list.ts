/** What the packaged apps add: the phone shell, which starts at once, the self-update, the data's download, the pause of cosmetics. */
import './AndroidShell';
import './AppUpdate';
import './download/DataDownload';
import './CombatFx';
