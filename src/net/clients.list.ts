/** The server clients; the first of them opens the relay channel. */
import './LoginClient';
import './WorldClient';
import './GameClient';
