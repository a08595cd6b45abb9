import { TD_DUMMIES } from '#src/gamedata/arena/DamageTest';
import { EventCreature } from '../../beings/EventCreature';
import { type EventRules, putUnder } from '../../rules/events/eventRules';
import type { ZoneFamily } from '../../types';

const CLAN_HOUSE = 40;
/** They stand in a row in the court's south-west. Metres. */
const CORNER = { x: 5182.5, y: 5173, apart: 2.8 };

const NEVER_FALLS: EventRules = {
  onHit(dummy) {
    dummy.hp = dummy.figures.maxHp;
  },
};

/** The training dummies of the clan house, put up for its first visitor. */
export const dummies: ZoneFamily = {
  join({ zones, zoneNo, character }) {
    if (character.zoneNo !== CLAN_HOUSE) return;
    if (zones.creatures.some((each) => each.zoneNo === zoneNo && each.npcNo in TD_DUMMIES)) return;
    for (const [i, npcNo] of Object.keys(TD_DUMMIES).map(Number).entries()) {
      const dummy = new EventCreature(zones, zoneNo, { npcNo, x: CORNER.x + i * CORNER.apart, y: CORNER.y, radius: 0 });
      dummy.isHeld = true;
      putUnder(dummy, NEVER_FALLS);
    }
  },
  answers: [],
};
