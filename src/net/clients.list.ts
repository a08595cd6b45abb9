/** The server clients, behind the line that they speak over. */
import './transport/chooseTransport';
import './LoginClient';
import './WorldClient';
import './GameClient';
