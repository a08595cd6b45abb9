import * as THREE from 'three';
import { isDead } from '#host/servers/zone/rules/presence';
import type { Player } from '#host/servers/zone/types';
import { TOWER_SPOTS } from '#sampleworld/lands/dragonarena/SPOTS';
import { STATUS } from '#src/net/packets/game/arena/kingOfTheDragon';

/** One of a match's four. Times are by the zones' clock. */
export class Contender {
  readonly player: Player;
  readonly tower: number;
  readonly towerPos: THREE.Vector2;
  status: number = STATUS.ACTIVE;
  /** On the throne, as its king. */
  reignMs = 0;
  kills = 0;
  deaths = 0;
  streak = 0;
  respawnAt = 0;
  protectUntil = 0;
  heardAt = 0;
  isLinkLost = false;
  isTied = false;

  constructor(player: Player, tower: number) {
    this.player = player;
    this.tower = tower;
    this.towerPos = new THREE.Vector2().copy(TOWER_SPOTS[tower]);
  }

  get score(): number {
    return Math.floor(this.reignMs / 1000);
  }

  get isIn(): boolean {
    return this.status === STATUS.ACTIVE;
  }

  /** 0 on the way to the arena, and once out of the match. */
  get objectIdx(): number {
    return this.isIn ? this.player.objectIdx : 0;
  }

  /** As the roster and the tables have it. */
  get record() {
    const { objectIdx, score, status, kills, deaths, tower, towerPos, player } = this;
    const left = (until: number) => Math.max(0, until - player.zones.now);
    return {
      objectIdx,
      name: player.character.name,
      score,
      status,
      kills,
      deaths,
      tower,
      towerPos,
      alive: !isDead(player),
      tied: this.isTied,
      linkLost: this.isLinkLost,
      respawnLeftMs: left(this.respawnAt),
      protectLeftMs: left(this.protectUntil),
    };
  }
}
