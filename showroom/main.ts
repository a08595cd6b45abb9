/** Shows one thing of the client alone: `/showroom/?flight` opens that room, and without a name all are listed. */
import './showroom.css';
import { config } from '#src/config';

interface Room {
  title: string;
  open: () => Promise<unknown>;
}

/**
 * The imports sit inside functions, so only the chosen room's modules are loaded. The widgets are
 * imported directly, without the steps of play, so that room sets no state and imports neither
 * client nor core itself.
 */
const ROOMS: Readonly<Record<string, Room>> = {
  widgets: { title: 'Widgets and windows', open: () => import('./widgets/main') },
  tooltips: { title: 'Icons and tooltips', open: () => play(() => import('./tooltips/TooltipsState')) },
  village: { title: 'The village on the water', open: () => play(() => import('./village/VillageState')) },
  flight: { title: 'A flight over a zone', open: () => play(() => import('./flight/FlightState')) },
  people: { title: 'People, creatures and things', open: () => play(() => import('./people/PeopleState')) },
  looks: { title: 'Refined gear, gems, wings and stalls', open: () => play(() => import('./looks/LooksState')) },
  riding: { title: 'Mounts, carts and their riders', open: () => play(() => import('./riding/RidingState')) },
  labels: { title: 'Names, voices, blows and weather', open: () => play(() => import('./labels/LabelsState')) },
  effects: { title: 'Fire, smoke, spells and bolts', open: () => play(() => import('./effects/EffectsState')) },
  events: { title: 'The dragon egg, its props and bursts', open: () => play(() => import('./events/EventsState')) },
  sounds: { title: 'Sounds and music', open: () => play(() => import('./sounds/SoundsState')) },
};

/**
 * The query without its question mark: `?flight` gives `flight`. Without a query it is empty,
 * which is no key of ROOMS, so the list is shown.
 */
const name = location.search.slice(1);
/**
 * Only the table's own keys count. A bare lookup of `toString` would find an inherited function
 * and take it for a room.
 */
const room = Object.hasOwn(ROOMS, name) ? ROOMS[name] : null;
config.debug = false;
if (room) {
  document.title = room.title;
  room.open();
} else listRooms();

/** Starts the client in the state that the module registers under the room's name. */
async function play(loadState: () => Promise<unknown>): Promise<void> {
  // The order matters: the state's name is set before the client is imported, and the core comes
  // last, once the room's module has run and registered its state.
  config.state = name;
  await import('#src/client');
  await loadState();
  await import('#src/core');
}

function listRooms(): void {
  const list = document.createElement('nav');
  for (const [name, { title }] of Object.entries(ROOMS)) {
    const link = document.createElement('a');
    // The key goes behind the question mark as it is, which is the form that the slice above reads
    // back.
    link.href = `/showroom/?${name}`;
    link.textContent = title;
    list.append(link);
  }
  document.body.append(list);
}
