/** Overlays, and the services that stand between the rooms. */
import './shell/LoadScreen';
import './shell/ConnectionOverlay';
import './dispatch/NetManager';
import './staff/DebugHelper';
import './views/PreviewRender';
