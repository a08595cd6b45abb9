/*
 * Plays an evening of whole rounds with one real browser amid a scripted crowd, and compares page
 * and server after each. `play` builds the evening, gathers everybody, runs the rounds and clears
 * up whatever happens. The browser comes in through a line that can be cut, while the scripted
 * players join the servers directly. Tokens and windows are counted once before the first round,
 * and later counts must equal these. Numbered whispers run through it all, to show whether a push
 * gets lost, doubled or out of order.
 */
import assert from 'node:assert/strict';
import { setTimeout as sleep } from 'node:timers/promises';
import { ScriptedPlayer } from '#host/servers/events/ScriptedPlayer';
import type { GameServers } from '#host/servers/startGameServers';
import { whisperLine } from '#src/net/packets/game/chat';
import { Line } from '../support/Line';
import { Mischief } from '../support/Mischief';
import { openPlayground, type Playground, type Visitor } from '../support/openPlayground';
import { Crowd, equipForEvening, LANDS, tokenSlot } from './Crowd';
import { type Gauges, look, readGauges, watchPage } from './gauges';
import { GREEN, PASTIMES } from './PASTIMES';
import { TROUBLES } from './TROUBLES';

const CROWD = 60;
const WHISPER_MS = 2000;
const PATIENCE_MS = 90_000;
/** A picture is taken in every so many rounds. */
const ROUNDS_A_LOOK = 4;
/** What a request that meets the cut line makes the browser say. */
const CUT_OFF =
  /ERR_(CONNECTION|EMPTY_RESPONSE|SOCKET|INCOMPLETE|CONTENT_LENGTH)|WebSocket connection|status of 40[03]/;

interface Plan {
  /**
   * The least time, not the most: a round that has begun is finished, and the wait for the crowd
   * comes after it.
   */
  minutes: number;
  seed?: number;
  /** Where the pictures go; without it they are only drawn. */
  pictures?: string;
  /**
   * Called once the round has passed its checks and its gauges have been read.
   */
  onRound?(round: number, gauges: Gauges): void;
}

/**
 * One browser among sixty scripted players. It plays rounds of all pastimes; in each round every trouble meets another
 * of them, and after it the page must agree with the server. It throws at the first thing that is wrong.
 */
export class Evening {
  /**
   * The crowd and the troubles draw from the same dice.
   */
  readonly dice: Mischief;
  readonly crowd: Crowd;
  round = 0;
  hero!: Visitor;
  /** Stays on the green to trade with. */
  partner!: ScriptedPlayer;
  line!: Line;
  games!: GameServers;
  /**
   * The number of the next whisper, and so also how many were sent.
   */
  #whispers = 0;

  /** Whole rounds, until the time is over and the crowd has done everything. Answers the gauges of each. */
  static async play(plan: Plan): Promise<Gauges[]> {
    const evening = new Evening(plan.seed ?? 1);
    const game = await openPlayground({ sound: true });
    try {
      await evening.#gather(game);
      return await evening.#playRounds(game, plan);
    } finally {
      // The crowd stops first, so that none of its turns falls into a game that is closing. The
      // line may be undefined here, when gathering failed before it was made.
      evening.crowd.disperse();
      evening.line?.close();
      await game.close();
    }
  }

  private constructor(seed: number) {
    this.dice = new Mischief(seed);
    this.crowd = new Crowd(this.dice);
  }

  /**
   * Looks before it checks the clock, so a condition that already holds never fails for lack of
   * time. After that it looks again every 250 ms, and throws with `what` in the message after 90
   * seconds.
   */
  async until(what: string, holds: () => boolean | Promise<boolean>): Promise<void> {
    const limit = Date.now() + PATIENCE_MS;
    while (!(await holds())) {
      assert.ok(Date.now() < limit, `Waited in vain until ${what}.`);
      await sleep(250);
    }
  }

  async #gather(game: Playground): Promise<void> {
    this.games = game.host.games;
    this.line = await Line.to(game.host);
    const { url } = this.line;
    await game.page.setViewportSize({ width: 960, height: 540 });
    // Has to come before `enter`: an init script works only in pages loaded after it was added.
    await watchPage(game.page);
    // Only the hero gets the address of the line, so a cut strikes the browser and leaves the
    // others connected.
    this.hero = await game.enter({ name: 'Hero', at: GREEN, prepare: equipForEvening, draw: true, url });
    const at = { zoneNo: LANDS[0], x: GREEN.x - 2, y: GREEN.y };
    this.partner = await ScriptedPlayer.enter(this.games, { name: 'Partner', at, prepare: equipForEvening });
    this.crowd.tradeWillingly(this.partner);
    await this.crowd.gather(this.games, CROWD);
  }

  async #playRounds(game: Playground, { minutes, pictures, onRound }: Plan): Promise<Gauges[]> {
    const { page, player } = this.hero;
    const end = Date.now() + minutes * 60_000;
    // Tokens wander from bag to bag, but their sum must stay. Hero, partner and crowd are 62
    // players equipped with 200 each, 12,400 in all.
    const [tokens, windows] = [this.#tokens(), await this.#windows()];
    const readings: Gauges[] = [];
    await page.evaluate(() => {
      netGame!.on(
        'chat_whisper',
        ({ senderName, message }) => senderName === 'Counter' && watched.whispers.push(Number(message)),
      );
    });
    const whisper = () => player.push(whisperLine, { senderName: 'Counter', message: String(this.#whispers++) });
    const counter = setInterval(whisper, WHISPER_MS);
    try {
      // The time is looked at after a round, so even 0 minutes give one.
      do {
        await this.#playRound();
        await this.#agreesWithServer();
        assert.equal(this.#tokens(), tokens, 'the tokens in all bags');
        assert.deepEqual(await this.#windows(), windows, 'the windows on the screen');
        assert.deepEqual(
          game.errors.splice(0).filter((line) => !CUT_OFF.test(line)),
          [],
          "the page's errors",
        );
        // Rounds 0, 4, 8 and so on. Without a folder the path is undefined, and the frame is drawn
        // but not saved.
        if (this.round % ROUNDS_A_LOOK === 0) await look(page, pictures && `${pictures}/${this.round}.png`);
        readings.push(await readGauges(page));
        onRound?.(this.round, readings.at(-1)!);
        this.round++;
      } while (Date.now() < end);
      // A short evening may end before the dice have picked the rarer deeds, so it goes on until
      // none of the counts is 0.
      await this.until('the crowd has done everything', () => Object.values(this.crowd.done).every(Boolean));
    } finally {
      clearInterval(counter);
    }
    return readings;
  }

  async #playRound(): Promise<void> {
    const pastimes = Object.entries(PASTIMES);
    const troubles = Object.entries(TROUBLES);
    // With seven pastimes and three troubles, round 0 puts the troubles on pastimes 0, 3 and 6,
    // round 1 on 1, 4 and 0. They never share a pastime, and after seven rounds each trouble has
    // met each pastime. More troubles or fewer pastimes could make two fall together, and `find`
    // would take only the first.
    for (const [i, [name, pastime]] of pastimes.entries()) {
      // Each trouble moves on by one pastime a round.
      const [trouble, meet] = troubles.find((_, n) => (this.round + 3 * n) % pastimes.length === i) ?? [];
      const play = () => pastime(this);
      // A trouble gets the pastime as a function and decides itself when to start it. A failure of
      // either is wrapped, so the message names the pair.
      await (meet ? meet(this, play) : play()).catch((cause) => {
        throw new Error(`Round ${this.round}: ${name}, with ${trouble ?? 'no trouble'}`, { cause });
      });
    }
  }

  async #agreesWithServer(): Promise<void> {
    const { page, character } = this.hero;
    const sent = this.#whispers;
    // Waits for the last number sent before the check. If the order holds, the earlier ones are
    // there by then.
    await page.waitForFunction((last) => watched.whispers.includes(last), sent - 1);
    const whispers = await page.evaluate(() => watched.whispers);
    // The list must equal its own indexes: 0, 1, 2 passes, while 0, 2 shows a loss and 0, 1, 1 a
    // double. Whispers that came in meanwhile do no harm.
    assert.deepEqual(whispers, [...whispers.keys()], 'each whisper once, and in its order');

    // Both sides are turned into sorted text, so the place of an item in the bag doesn't matter,
    // but its kind and quantity do.
    const held = await page.evaluate(() => ({
      money: MC!.inventory.balance(),
      level: MC!.level,
      items: MC!.inventory.items.map((item) => `${item.itemType}/${item.itemNo} x ${item.quantity}`).sort(),
    }));
    const items = character.bag.slots
      .flatMap((item) => (item ? `${item.itemType}/${item.itemNo} x ${item.quantity}` : []))
      .sort();
    assert.deepEqual(held, { money: character.bag.money, level: character.level, items }, "the page's player");
  }

  /**
   * Summed over everybody, since a trade changes single bags but not the total.
   */
  #tokens(): number {
    const everybody = [this.hero, this.partner, ...this.crowd.members].map(({ player }) => player.character);
    return everybody.reduce((sum, character) => sum + (character.bag.at(tokenSlot(character))?.quantity ?? 0), 0);
  }

  #windows(): Promise<string[]> {
    return this.hero.page.evaluate(() => {
      // Those that come and go with the target and its like have no frame.
      const framed = ui._dialogs.filter(
        (dialog) => dialog.isVisible() && dialog._element.matches('.framed, .message-box'),
      );
      return framed.map(({ _element }) => _element.className).sort();
    });
  }
}
