/** What serves the player: control, free camera, chat router, icons and tooltips. */
import './control/GC';
import './staff/FreeCam';
import './chat/GCM';
import './icons/iconManager';
import './tooltips/tooltipManager';
