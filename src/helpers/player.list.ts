/** What serves the player: control, free camera, chat router, icons and tooltips. */
import './chat/GCM';
