import type { Character } from '#host/servers/Character';
import type { Place } from '#sampleworld/tables/zones/places';
import type { Player, Zones } from '../../types';
import { standUp } from './eventRules';

interface Trip {
  venue: Venue;
  home: Place & { zoneNo: number };
}

/** By character: a trip may outlast a connection. */
const trips = new WeakMap<Character, Trip>();

/** Where one run of an event is held. No gate leads there or back: it fetches its guests, and sees them home. */
export class Venue {
  readonly mapNo: number;
  /** Whoever leaves the game here is here again on coming back, as long as the event lasts. */
  readonly keepsPlaces: boolean;
  readonly #zones: Zones;
  readonly #guests = new Set<Character>();

  constructor(zones: Zones, mapNo: number, { keepsPlaces = false } = {}) {
    this.#zones = zones;
    this.mapNo = mapNo;
    this.keepsPlaces = keepsPlaces;
  }

  /** Whoever is fetched from another event goes home in the end, not back to that one. */
  fetch(player: Player, place: Place): void {
    const { character } = player;
    const home = tripOf(character)?.home ?? { zoneNo: character.zoneNo, ...character.position };
    trips.set(character, { venue: this, home });
    this.#guests.add(character);
    this.#zones.send(player, this.mapNo, place);
  }

  /** Only a guest who is still here, in the game or not. */
  sendHome(character: Character): void {
    const trip = tripOf(character);
    if (trips.get(character)?.venue === this) trips.delete(character);
    if (trip?.venue !== this) return;
    const { zoneNo, x, y } = trip.home;
    const player = this.#zones.playerOf(character);
    if (player) this.#zones.send(player, zoneNo, trip.home);
    else {
      character.zoneNo = zoneNo;
      character.position.set(x, y);
    }
  }

  /** All go home, in full health. */
  close(): void {
    for (const character of this.#guests) {
      const player = tripOf(character)?.venue === this && this.#zones.playerOf(character);
      if (player) standUp(player);
      this.sendHome(character);
    }
  }
}

/** For one who has left the game: nobody wakes up where an event was. */
export function wakeAtHome({ character }: Player): void {
  const venue = tripOf(character)?.venue;
  if (!venue?.keepsPlaces) venue?.sendHome(character);
}

/** Nothing for one who has left the venue in another way. */
function tripOf(character: Character): Trip | undefined {
  const trip = trips.get(character);
  return trip?.venue.mapNo === character.zoneNo ? trip : undefined;
}
