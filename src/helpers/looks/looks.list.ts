/** What beats, circles and trickles on avatars. Their tunables can be tried from the console. */
import './wings/WingFlap';
import './wings/WingDust';
import './gems/GemDust';
import './gems/GemAura';
import './gems/GemAnchors';
