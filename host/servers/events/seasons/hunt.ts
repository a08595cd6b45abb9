import { isGround } from '#sampleworld/tables/zones/places';
import { HUNT, Hunt } from '../../zone/families/seasons/bossHunt';
import { isWayFree } from '../../zone/rules/walking';
import type { EventScript } from '../EventScript';
import { THINK_MS } from '../ScriptedPlayer';

/** Metres from the first player. */
const DISTANCE = 12;
/** The boss has so many times the attack of all hunters as health: a fight of about a minute. */
const TOUGHNESS = 14;

/** The company stays a little after the fight. */
const LINGER_MS = 6000;

export const hunt: EventScript = {
  ...HUNT,
  about: 'a boss to match the first player appears nearby, and rages before it falls',
  players: 4,

  async play(stage) {
    const { person } = stage;
    if (person.copyNo) throw new Error('no boss comes into a clan house');
    const hunters = await stage.cast();
    const { zoneNo, position } = person;
    const around = [Math.PI / 2, Math.PI, 0, -Math.PI / 2].map((angle) => ({
      x: position.x + DISTANCE * Math.cos(angle),
      y: position.y + DISTANCE * Math.sin(angle),
    }));
    const { x, y } = around.find((place) => isWayFree(position, place, (each) => isGround(zoneNo, each))) ?? position;
    const { level, attack, defense, accuracy } = (hunters[0]?.player ?? person).figures;
    const maxHp = Math.round(TOUGHNESS * (person.figures.attack + attack * hunters.length));
    const figures = { level, maxHp, attack, accuracy, defense, magicDefense: defense, dodge: 0 };

    const run = new Hunt(stage.zones, { zoneNo, x, y }, figures, () => stage.zones.later(LINGER_MS, () => stage.end()));
    stage.atEnd(() => run.end());
    for (const hunter of hunters) stage.every(THINK_MS, () => hunter.fight([run.boss]));
  },
};
