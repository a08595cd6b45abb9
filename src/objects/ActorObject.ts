import * as THREE from 'three';
import { AVTANI } from '../constants/avatar';
import { EPSILON } from '../constants/units';
import type { ActorStats } from '../gamedata/character/types';
import type { IngStatus } from '../gamedata/combat/IngStatus';
import { isWithin } from '../util/isWithin';
import { ApproachCmd } from './commands/ApproachCmd';
import { AttackCmd } from './commands/AttackCmd';
import { _land, updateLanding } from './commands/flight';
import type { MoCommand } from './commands/MoCommand';
import { MoveToObjCmd } from './commands/MoveToObjCmd';
import { MoveToPosCmd } from './commands/MoveToPosCmd';
import { SkillToObjCmd } from './commands/SkillToObjCmd';
import { SkillToSelfCmd } from './commands/SkillToSelfCmd';
import { StopCmd } from './commands/StopCmd';
import { GameObject } from './GameObject';
import { GORef } from './GORef';
import type { ActorPawn } from './pawnTypes';

/** Far more than any frame needs: a command that neither spends time nor ends must not hang the page. */
const MOST_TURNS = 100;
/** So long after the report of health that came with a blow, its number may still show. */
const NUMBER_LAG_MS = 2000;

/**
 * An object that moves and acts, by one command at a time, with at most one more waiting behind it. It tells when it
 * has `died` or `revived`, and of `hp_changed`.
 *
 * An order only queues its command and returns it, so that the caller can listen to it before the next frame enters it.
 */
export class ActorObject extends GameObject {
  /** Centimetres per second, whatever the statuses. */
  static readonly WALK_SPEED = 200;
  /** The second of the page's clock at which the page was hidden last. */
  static hiddenSince = 0;

  declare pawn: ActorPawn | null;
  /** Radians; 0 faces south, a quarter turn east. */
  direction = 0;
  /** Centimetres per second. */
  moveSpeed = 550;
  walking = false;
  activeCmd: MoCommand | null = null;
  nextCmd: MoCommand | null = null;
  isDead = false;
  /** Its steps mind walls and ledges; everybody else walks where the server says. */
  useMoveCollision = false;
  /** What it rides; 0 for nothing. */
  mountNpcId = 0;
  /** It has stopped in the air on a flying mount, and sinks to the ground. */
  _flyLanding = false;
  /** Up to which second of the page's clock its walk has come; 0 for none. */
  _walkedUntil = 0;

  // Whoever spawns it fills these in.
  stats!: ActorStats;
  hp?: number;
  maxHp?: number;
  ingStatus?: IngStatus;

  /** Whose effects its hits show, for a damage report names no skill; -1 for those of the weapon. */
  _castingSkillIdx = -1;
  /** Whom it attacked last. */
  _lastAtkTargetIdx?: number;
  /** Which cast, and at whom, the server may be repeating by itself; -1 for none. */
  _autoSkillIdx = -1;
  _autoSkillTarget = -1;

  /** Health that the server's reports have taken before any number told of it, and when they last did. */
  #unexplainedLoss = 0;
  #lostAt = 0;

  constructor(type: string, world?: GameObject['world']) {
    super(type, world);
    this.on('damage', (amount) => this._onDamage(amount));
  }

  setVisible(visible: boolean): void {
    if (this.pawn) this.pawn.rootObj.visible = visible;
  }

  setDirection(radians: number): void {
    this.direction = radians;
    this.emit('moved');
  }

  /** Whatever is queued. */
  isIdle(): boolean {
    return !this.activeCmd || this.activeCmd instanceof StopCmd;
  }

  isSitting(): boolean {
    return false;
  }

  /** It replaces what was queued; the running command decides how soon it gives way. */
  _setNextCmd<Command extends MoCommand>(cmd: Command): Command {
    if (!this.useMoveCollision && document.hidden) this.#setOutUnseen(cmd);
    if (this.activeCmd) this.activeCmd.wantInterrupt = true;
    this.nextCmd = cmd;
    return cmd;
  }

  _stop(): StopCmd {
    return this._setNextCmd(new StopCmd(this));
  }

  _moveTo(x: number, y: number): MoveToPosCmd {
    return this._setNextCmd(new MoveToPosCmd(this, new THREE.Vector2(x, y)));
  }

  /** Stops `distance` metres short; without one, as far as suits the target's kind. */
  _moveToObj(objectRef: GORef, distance?: number): MoveToObjCmd | undefined {
    if (!isRef(objectRef, '_moveToObj')) return undefined;
    return this._setNextCmd(new MoveToObjCmd(this, objectRef, distance));
  }

  _attackObj(objectRef: GORef): AttackCmd | undefined {
    if (!isRef(objectRef, '_attackObj')) return undefined;
    return this._setNextCmd(new AttackCmd(this, objectRef));
  }

  _skillToObj(objectRef: GORef, skillIdx: number): SkillToObjCmd | undefined {
    const row = isRef(objectRef, '_skillToObj') && announcedSkill(skillIdx);
    return row ? this._setNextCmd(new SkillToObjCmd(this, objectRef, row)) : undefined;
  }

  _skillToSelf(skillIdx: number): SkillToSelfCmd | undefined {
    const row = announcedSkill(skillIdx);
    return row ? this._setNextCmd(new SkillToSelfCmd(this, row)) : undefined;
  }

  /** Plays a motion once, such as an emote, and goes back to what it was doing; whoever sits down by one stays down. */
  _setMotion(motion: number): void {
    const { pawn } = this;
    pawn?.playMotion(motion, 1, false, (emote) => {
      if (motion === AVTANI.SIT) return;
      emote.on('finish', () => {
        if (pawn.activeMotions[0] === emote) pawn.resumeStance();
      });
    });
  }

  /** A stun cuts short what it does, even in the middle of a swing. */
  _holdStunned(): void {
    if (this.isDead || this.isSitting()) return;
    this._haltUnseen();
    // The server refuses what the player ordered before the stun arrived.
    if (this.type === 'local') this.nextCmd = null;
    this.#leaveActive();
  }

  /** Ends what it does and forgets what it was to do, as when it is put somewhere else. */
  _dropCommands(): void {
    this.#leaveActive();
    this.nextCmd = null;
    this._walkedUntil = 0;
  }

  /** The caller plays the death motion. */
  _die(): void {
    this._dropCommands();
    this.isDead = true;
    this.emit('died');
  }

  _revive(): void {
    this.isDead = false;
    this.emit('revived');
  }

  /** The server's own figure. The caller has the gauges repaint. */
  setServerHp(hp: number): void {
    const loss = (this.hp ?? hp) - hp;
    this.hp = hp;
    if (loss <= 0) return;
    this.#unexplainedLoss = this.#recentLoss() + loss;
    this.#lostAt = Date.now();
  }

  /** The one place where a blow's number lowers anybody's health: unless the server's figure was there first. */
  _onDamage(amount: number): void {
    const loss = this.#recentLoss();
    this.#unexplainedLoss = Math.max(0, loss - amount);
    if (loss === 0 && this.hp !== undefined) this.hp = Math.max(0, this.hp - amount);
    this.emit('hp_changed');
  }

  override update(delta: number): void {
    this.#runCommands(delta);
    if (this._flyLanding) updateLanding(this, delta);
    this.pawn?.setDirection(this.direction);
    super.update(delta);
  }

  /** Seen again, the player's own figure goes on from where the page has it. */
  override followUnseen(): void {
    if (this.useMoveCollision && !document.hidden) return;
    // An order that was still waiting then begins there.
    this.#walkUnseen()?.update(performance.now() / 1000 - (this._walkedUntil || ActorObject.hiddenSince));
  }

  /** The server has ended its way. What is in sight has come as far already; on a hidden page it is put there. */
  _haltUnseen(): void {
    if (!document.hidden) return;
    this.followUnseen();
    if (!leadsAway(this.#order)) return;
    this._dropCommands();
    _land(this);
  }

  _isFighting(foe: ActorObject): boolean {
    const order = this.#order;
    return order instanceof ApproachCmd && order.isHostile && order.target.object === foe;
  }

  /** A cast would go on by its timers, and the aura of a status for ever. */
  override destroy(): void {
    this.#leaveCast();
    this.ingStatus?.setRootObj(null);
    super.destroy();
  }

  #recentLoss(): number {
    return isWithin(NUMBER_LAG_MS, this.#lostAt) ? this.#unexplainedLoss : 0;
  }

  get #order(): MoCommand | null {
    return this.nextCmd ?? this.activeCmd;
  }

  /** Where its order leads, as a walk of its own: nobody hears of its end, so that the dead begin no talk. */
  #walkUnseen(): MoveToPosCmd | null {
    const order = this.#order;
    if (order instanceof ApproachCmd) return this.#chaseUnseen(order);
    // Whom the player follows, the server doesn't know: only where that was when the page last told it.
    if (order instanceof MoveToObjCmd && !this.useMoveCollision) {
      return new MoveToObjCmd(this, order.target, order.distance);
    }
    return order instanceof MoveToPosCmd ? new MoveToPosCmd(this, order.targetPos) : null;
  }

  /** A fight goes on beside the foe, wherever that is by now. A blessing is over, and nobody runs after whom they blessed. */
  #chaseUnseen(order: ApproachCmd): MoveToObjCmd | null {
    const { object } = order.target;
    if (!order.isHostile) {
      if (order === this.nextCmd) this.nextCmd = null;
      return null;
    }
    if (object instanceof ActorObject && object.#order instanceof MoveToPosCmd) object.followUnseen();
    return new MoveToObjCmd(this, order.target, order.reach);
  }

  /** The new order is followed at the next one, or when the page is seen again. */
  #setOutUnseen(cmd: MoCommand): void {
    this.followUnseen();
    if (this.activeCmd instanceof MoveToPosCmd) this.#leaveActive();
    this._walkedUntil = leadsAway(cmd) ? performance.now() / 1000 : 0;
  }

  #runCommands(delta: number): void {
    let left = delta;
    for (let turn = 0; !this.isDead && left > EPSILON; turn++) {
      if (turn === MOST_TURNS) {
        console.error(`A command of object ${this.serverObjectIdx} neither spends time nor ends; it is dropped.`);
        this.#leaveActive();
        return;
      }
      const cmd = this.activeCmd ?? this.#enterNext();
      left = cmd.update(left);
      // One of its listeners may have dropped it already.
      if (cmd.isComplete && cmd === this.activeCmd) this.#leaveActive();
    }
  }

  #enterNext(): MoCommand {
    const cmd = this.nextCmd ?? new StopCmd(this);
    this.activeCmd = cmd;
    this.nextCmd = null;
    cmd._enter();
    return cmd;
  }

  #leaveActive(): void {
    this.activeCmd?._leave();
    this.activeCmd = null;
  }

  #leaveCast(): void {
    if (this.activeCmd?.isSkillCast) this.#leaveActive();
  }
}

const leadsAway = (cmd: MoCommand | null): boolean => cmd instanceof MoveToPosCmd || cmd instanceof ApproachCmd;

function isRef(objectRef: unknown, order: string): boolean {
  if (objectRef instanceof GORef) return true;
  console.warn(`Reference passed to ${order} was not a GORef.`);
  return false;
}

function announcedSkill(skillIdx: number): readonly string[] | null {
  const row = GDM.getNow('skill_data').getData(skillIdx);
  if (!row) console.warn(`The server announced skill ${skillIdx}, which the skill table lacks.`);
  return row;
}

declare global {
  var ActorObject: typeof import('./ActorObject').ActorObject;
}
globalThis.ActorObject = ActorObject;
