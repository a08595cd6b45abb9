import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventEmitter } from '../../util/EventEmitter';
import '../testing/windowSystem';
import { PILL } from './drawing/drawPill';
import './namePlates';
import type { ZoneObject } from '../../objects/ZoneObject';

/** What is written over a stall without a name. */
const BOARD = ['Shop rgba(0, 0, 0, 0.6)', 'Shop #fff6dc', 'SALE! #ffd23c'];

type Changeable = { -readonly [K in keyof ZoneObject]: ZoneObject[K] };

/** What has been written and which gauges drawn since the last look, in order. */
let drawn: string[];
let player: Changeable & { level?: number; party?: EventEmitter; clan: EventEmitter };
let zone: EventEmitter;

const fillText = CanvasRenderingContext2D.prototype.fillText;
const addColorStop = CanvasGradient.prototype.addColorStop;
const GAUGES: Record<string, string> = {
  [PILL.HP.top]: '(hp)',
  [PILL.MP.top]: '(mp)',
  [PILL.BOSS.top]: '(boss hp)',
  '#fff3a0': '>darts<',
};

beforeEach(() => {
  vi.restoreAllMocks();
  drawn = [];
  vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText').mockImplementation(function (
    this: CanvasRenderingContext2D,
    ...args
  ) {
    if (this.fillStyle !== '#000000') drawn.push(`${args[0]} ${this.fillStyle}`);
    fillText.apply(this, args);
  });
  vi.spyOn(CanvasGradient.prototype, 'addColorStop').mockImplementation(function (this: CanvasGradient, at, colour) {
    if (at === 0 && GAUGES[colour]) drawn.push(GAUGES[colour]);
    addColorStop.call(this, at, colour);
  });
  zone = new EventEmitter();
  vi.stubGlobal('GZM', { objects: zone, map: { mapIdx: 1 } });
  vi.stubGlobal('GC', { isPvpZone: () => false });
  const stats = { getMaxHp: () => 100, getMaxMp: () => 40 };
  player = Object.assign(create('local', 'Ilse', { hp: 50, mp: 10, stats }), { clan: new EventEmitter() });
  vi.stubGlobal('MC', player);
});

afterEach(() => {
  for (const object of created.splice(0)) GZM.objects!.emit('object_removed', object);
  ui.flushNamePlates();
});

const created: Changeable[] = [];
function create(type: string, name: string, more: Partial<Changeable> = {}): Changeable {
  const fields = { type, name, serverObjectIdx: created.length + 1, ...more };
  created.push(Object.assign(new EventEmitter(), fields) as Changeable);
  return created.at(-1)!;
}
const monster = (name = 'Reed Stalker', level = 8) =>
  create('mob', name, { hp: 30, maxHp: 60, stats: { getLevel: () => level } });

function look(): string[] {
  ui.flushNamePlates();
  return drawn.splice(0);
}

const count = (emitter: EventEmitter) =>
  [...emitter.eventHandlers.values()].reduce((sum, list) => sum + list.length, 0);

test('a plate is painted at once, then at most once a frame, and only if it would look different', () => {
  const mob = monster();
  const texture = ui.createNamePlate(mob);
  const painted = texture.version;
  expect(painted).toBeGreaterThan(0);
  look();
  for (const hp of [29, 20, 10]) {
    mob.hp = hp;
    mob.emit('hp_changed');
  }
  expect(texture.version, 'not before the flush').toBe(painted);
  look();
  expect(texture.version).toBe(painted + 1);
  mob.emit('hp_changed');
  mob.maxHp = 60.001;
  mob.emit('hp_changed');
  look();
  expect(texture.version).toBe(painted + 1);
});

test('each kind of object shows what there is to know', () => {
  const crown = { glyph: '♛', name: 'Gold', color: '#ffd24a' };
  const cases: [object: Changeable, size: string, shown: string[]][] = [
    [monster('[Bog] Reed Stalker'), '128x82', ['Reed Stalker #ffffff', '[Bog] #ffceae', '(hp)']],
    [
      Object.assign(monster('[Bog] Reed Stalker'), { selected: true }),
      '128x82',
      ['(hp)', '>darts<', 'Reed Stalker #ffffff', '[Bog] #ffceae'],
    ],
    [create('mob', 'Gate Hound'), '128x82', ['Gate Hound #ffffff']],
    [create('mob', 'Gate Hound', { selected: true }), '128x82', ['(hp)', '>darts<', 'Gate Hound #ffffff']],
    [create('npc', '[Ferry] Old Tobb'), '128x64', ['Old Tobb #ffd76a', '[Ferry] #ffceae']],
    [Object.assign(monster('Ummoth'), { isBoss: true }), '240x82', ['<BOSS> #ffbb5f', 'Ummoth #ffe1ad', '(boss hp)']],
    [create('item', 'Golden Oar'), '128x64', ['Golden Oar #8fd8ff']],
    [create('item', '120 Zivev', { item: { itemType: 31 } }), '128x64', ['120 Zivev #aef5ff']],
    [create('item', ''), '128x64', []],
    [player, '320x106', ['Ilse #b9f2ff', '(hp)', '(mp)']],
    [
      create('char', 'Maren', { hp: 1, maxHp: 2, clanName: 'Ferrymen', clanGrade: 3, legendLevel: '12' }),
      '320x106',
      ['♛  #ffd24a', 'Maren #ffffff', ' ★12 #d9e4ee', 'Ferrymen #ffff00'],
    ],
    [
      create('char', 'Bram', { vending: true, clanName: 'Ferrymen', selected: true }),
      '320x106',
      ['Bram #ffffff', ...BOARD, '>darts<'],
    ],
  ];
  vi.spyOn(LastManStanding, 'crownFor').mockImplementation((player) => (player?.name === 'Maren' ? crown : null));
  for (const [object, size, shown] of cases) {
    const { width, height } = ui.createNamePlate(object).image as HTMLCanvasElement;
    expect([`${width}x${height}`, ...drawn.splice(0)], object.name).toEqual([size, ...shown]);
  }
});

test("monsters' names say how dangerous they are, as soon as that is known, and again at each new level", () => {
  for (const level of [8, 30]) ui.createNamePlate(monster(`Level ${level}`, level));
  ui.createNamePlate(create('npc', 'Old Tobb'));
  look();
  player.level = 8;
  player.emit('changed');
  expect(look()).toEqual(['Level 8 #fff07a', '(hp)', 'Level 30 #dd9bff', '(hp)']);
  player.emit('changed');
  expect(look()).toEqual([]);
  player.level = 28;
  player.emit('changed');
  expect(look()).toEqual(['Level 8 #c9ced6', '(hp)', 'Level 30 #fff07a', '(hp)']);
});

test("other players' gauges show in a duel, and their mana when the party knows it", () => {
  const other = create('char', 'Maren', { hp: 1, maxHp: 2 });
  ui.createNamePlate(other);
  look();
  vi.spyOn(Duel, 'isActive').mockReturnValue(true);
  Object.assign(Duel, { opponentIdx: other.serverObjectIdx });
  Duel.emit('changed');
  expect(look()).toEqual(['Maren #ffffff', '(hp)']);
  const member = { mp: 3, maxMP: 4 };
  player.party = Object.assign(new EventEmitter(), { findMemberByIdx: () => member });
  look();
  player.party.emit('changed');
  expect(look()).toEqual(['Maren #ffffff', '(hp)', '(mp)']);
  player.party.emit('changed');
  expect(look()).toEqual([]);
  other.vending = true;
  other.emit('shop_changed');
  expect(look()).toEqual(['Maren #ffffff', ...BOARD]);
});

test('the own clan stands over the player as soon as there is one, and goes with it', () => {
  ui.createNamePlate(player);
  look();
  for (const [clan, shown] of [
    [{ name: 'Ferrymen', grade: 3 }, ['Ferrymen #ffff00']],
    [{ name: '', grade: 0 }, []],
  ] as const) {
    Object.assign(player.clan, clan).emit('changed');
    expect(look()).toEqual(['Ilse #b9f2ff', ...shown, '(hp)', '(mp)']);
  }
});

test('a plate ends with its object, however that leaves, and nobody misses an event for it', () => {
  const shows = (texture: object) => ({ nameTag: { visible: true, renderSprite: { material: { map: texture } } } });
  const [removed, destroyed, reset, stays] = ['removed', 'destroyed', 'reset', 'stays'].map((name) => monster(name));
  const all = [removed, destroyed, reset, stays, player];
  for (const object of all) object.pawn = shows(ui.createNamePlate(object)) as ZoneObject['pawn'];
  look();
  const heard: string[] = [];
  zone.on('object_removed', () => heard.push('the next listener'));
  zone.emit('object_removed', removed);
  expect(heard).toEqual(['the next listener']);
  Object.assign(destroyed.pawn!, { _destroyed: true });
  const second = ui.createNamePlate(reset);
  reset.pawn = shows(second) as ZoneObject['pawn'];
  GZM.objects = new EventEmitter() as typeof GZM.objects;
  look();
  expect(all.map(count)).toEqual([0, 0, 6, 6, 6]);
  Object.assign(reset.pawn!, { _destroyed: true });
  vi.stubGlobal('MC', null);
  look();
  expect(all.map(count)).toEqual([0, 0, 0, 6, 0]);

  GZM.objects!.emit('object_removed', stays);
  ui.createNamePlate(monster());
  expect(count(stays), 'while nothing is drawn').toBe(0);
});

test('the longest name stays whole between crown and badge', () => {
  vi.spyOn(LastManStanding, 'crownFor').mockReturnValue({ glyph: '♛', color: '#ffd24a' } as never);
  const champion = create('char', 'W'.repeat(20), { legendLevel: '200' });
  const canvas = ui.createNamePlate(champion).image as HTMLCanvasElement;
  for (const edge of [0, canvas.width - 1]) {
    const column = canvas.getContext('2d')!.getImageData(edge, 0, 1, canvas.height).data;
    expect(column.every((value) => value === 0)).toBe(true);
  }
});
