/** A clan's house takes weeks of play. These scripts give what is missing, and bring company. */

import { CLAN_HOUSE, CLAN_NAME_LENGTH, CLAN_RULES, currentWave, RANK } from '#src/gamedata/company/clan/clanRules';
import type { Clan } from '../../Clans';
import { runOf, startRun } from '../../zone/families/company/clan/clanEvent';
import { CLAN_WAR, War, warOf } from '../../zone/families/company/clan/clanWar';
import { sendToHouse } from '../../zone/families/company/clan/houses';
import { CLAN_EVENT, ENDED, HALL, isInHall } from '../../zone/families/company/clan/WaveRun';
import { TERMS } from '../../zone/families/company/invites';
import { giveMoney } from '../../zone/rules/belongings';
import type { Player } from '../../zone/types';
import type { EventScript } from '../EventScript';
import type { ScriptedPlayer } from '../ScriptedPlayer';
import { THINK_MS } from '../ScriptedPlayer';
import type { Stage } from '../Stage';

/** The rivals leave a person the time to get to the board. */
const HEAD_START_MS = 90_000;
const GIFT_CP = 150_000;

/** The player's clan with a house; one is founded for who has none. */
function withHouse({ zones: { clans }, character }: Player): Clan {
  clans.bestow(character, {
    name: `House ${character.name}`.slice(0, CLAN_NAME_LENGTH.most),
    slogan: '',
    back: 1,
    logo: 1,
  });
  const clan = clans.of(character);
  if (!clan) throw new Error(`no clan could be founded for ${character.name}`);
  // Both fields are set before the event goes out, so listeners see the grade and the house
  // together.
  Object.assign(clan, { grade: CLAN_HOUSE.REQUIRED_GRADE, ownsHouse: true });
  clans.emit('changed', clan);
  return clan;
}

/**
 * Makes the company members for the length of the stage only.
 */
function enlist(stage: Stage, clan: Clan, company: ScriptedPlayer[]): void {
  // These very objects are kept, because the clean-up recognises the guests by identity.
  const guests = company.map(({ player }) => ({ character: player.character, rank: RANK.FIRST }));
  clan.members.push(...guests);
  // Filters the list as it is at the end, so whoever joined in the meantime stays a member.
  stage.atEnd(() => (clan.members = clan.members.filter((member) => !guests.some((guest) => guest === member))));
}

/**
 * Works in two steps over two runs: a player without a clan gets the founding fee, and once the
 * clan exists the next run gives it the points.
 */
export const clan: EventScript = {
  name: 'clan',
  about: "gives the first player the fee for founding a clan; or that player's clan the points for grades and house",
  players: 0,
  phases: {},

  play(stage) {
    const { person } = stage;
    const { clans } = stage.zones;
    const own = clans.of(person.character);
    if (own) clans.addPoints(own, GIFT_CP);
    else giveMoney(person, CLAN_RULES.CREATE_COST);
  },
};

export const clanEvent: EventScript = {
  ...CLAN_EVENT,
  about: 'takes the first player into the Event Hall of a house of their own, with clan mates, and starts the waves',
  players: 2,

  async play(stage) {
    const { person } = stage;
    const own = withHouse(person);
    // Checked before the cast, so that a refusal brings no company into the world.
    if (own.isAtWar || runOf(own)) throw new Error('the house is busy');
    const mates = await stage.cast();
    enlist(stage, own, mates);
    // The person comes first and stands at the hall's own point; the mates line up behind at 2, 4
    // and more metres along y.
    for (const [i, { player }] of [{ player: person }, ...mates].entries()) {
      sendToHouse(player, own, { x: HALL.x, y: HALL.y + 2 * i });
    }
    // Begins at the wave that the clan's record has reached, not necessarily at the first.
    startRun(person, own, currentWave(own.eventRecord));
    // The run may be over by itself by then, and in that case there is nothing to stop.
    stage.atEnd(() => runOf(own)?.end(ENDED.STOPPED));
    stage.every(THINK_MS, () => {
      // A run that can no longer be found is the sign that the waves are over.
      if (!runOf(own)) return stage.end();
      for (const mate of mates) mate.fight(stage.zones.creatures.filter(isInHall));
    });
  },
};

export const clanWar: EventScript = {
  ...CLAN_WAR,
  about: "a war between all houses, with a rival clan that raids the first player's after a minute and a half",
  players: 2,

  async play(stage) {
    const { zones } = stage;
    const own = withHouse(stage.person);
    const rivals = await stage.cast();
    // Without any rival there is no second clan, but the war is still opened.
    if (rivals.length > 0) {
      // The first rival leads a clan of its own and the others enlist in it, so the raiders share
      // one side.
      const theirs = withHouse(rivals[0].player);
      enlist(stage, theirs, rivals.slice(1));
      stage.atEnd(() => zones.clans.disband(theirs));
    }
    const war = new War(zones);
    stage.atEnd(() => war.end());
    // The timer may fire after the stage has closed, hence the look at isOver before anybody
    // raids.
    zones.later(HEAD_START_MS, () => {
      if (!stage.isOver) for (const { client } of rivals) client.clanWarRaid(own.id);
    });
    stage.every(THINK_MS, () => {
      // Compares the war itself: if it is over, or another has taken its place, this stage has
      // nothing left to play.
      if (warOf(zones) !== war) return stage.end();
      for (const rival of rivals) rival.fight(war.standing(own));
    });
  },
};

export const invite: EventScript = {
  name: 'invite',
  about: "friends come by the first player's invite link; the first of them has the level that pays",
  players: 3,
  phases: {},

  async play(stage) {
    const { account } = stage.person;
    // Cast one by one, since each friend has a level of their own. If the paying level were 30,
    // three friends would have 30, 15 and 10.
    for (let i = 1; i <= stage.players; i++) {
      const level = Math.ceil(TERMS.level / i);
      const [scripted] = await stage.cast(1, { prepare: (character) => void (character.level = level) });
      // Only a friend who was really cast goes on the account's list.
      if (scripted) account.invited.push({ friend: scripted.player.account, paidAt: 0 });
    }
  },
};
