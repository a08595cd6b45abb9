/**
 * The steps of the client's start-up, in their order. A step of several modules is a `*.list.ts` in the room that it
 * loads: a new module gets its line there. Each module publishes its own service as it loads, and may use those that
 * were loaded before it; a statement that must run between two of them lives in a module of its own.
 */

// Before anything makes a colour
import './platform/scene/plainColours';

// The session gate, behind what it needs and the empty slots of the server clients
import './helpers/shell/screens/DualClient';
import './net/serverClients';
import './loaders/transfer/sessionGate';

// Tools, servers and devices
import './constants/constants.list';
import './util/utilities.list';
import './net/clients.list';
import './controls/controls.list';

// Data, and what reads and plays it
import './datamanagers/data.list';
import './helpers/sky/ambience.list';
import './loaders/readers.list';
import './animators/animators.list';
import './datamanagers/caches.list';

// The game
import './pawns/pawns.list';
import './gamedata/character/ABILTYPE';
import './gamedata/models.list';
import './effects/effects.list';
import './maps/maps.list';
import './helpers/services.list';
import './gamedata/pastimes.list';
import './helpers/player.list';
import './datamanagers/resources.list';
import './events/scripts.list';
import './objects/objects.list';

// What the player sees of it
import './states/states.list';
import './gui/windows.list';
import './helpers/shell/apps/apps.list';

// The data manager of the whole page, and the empty slot of the local player
import './datamanagers/GDM';
import './objects/MC';
