import type { GameUI } from '../../gui/hud/GameUI';
import { CameraScene } from '../../helpers/views/CameraScene';
import { EDITORS } from '../../maps/editors/editors';
import type { MyCharacter } from '../../objects/MyCharacter';
import type { ZoneObject } from '../../objects/ZoneObject';
import { closeSight } from '../../render/sight';
import { State } from '../State';
import { CameraRig } from './CameraRig';
import { Following } from './Following';
import { AutoAttack, autoMayEngage, skillCastInFlight } from './fighting/AutoAttack';
import { SkillRotation } from './fighting/SkillRotation';
import { Targeting } from './fighting/Targeting';
import { WorldInput } from './input/WorldInput';
import { joinZone } from './joinZone';
import { browseStall } from './menus/browseStall';
import { interactNpc, startNpcTalk } from './menus/npcMenu';
import { GateTrigger } from './places/GateTrigger';
import { MapEventTrigger, openLuaEventDialog } from './places/MapEventTrigger';
import { QuestWaypoints } from './places/QuestWaypoints';
import { isInCameraScene } from './spectating';

/** The arena counts a silent fighter as one whose line has dropped. */
const KEEPALIVE_MS = 3000;

/** The first tooltip, footstep or blow looks these up, and doesn't wait for them. */
const TABLES = [
  'item_data',
  'list_grade',
  'skill_data',
  'list_npc',
  'list_sell',
  'list_class',
  'char_motiontypes',
  'file_sound',
  'list_stepsound',
  'list_hitsound',
] as const;

/**
 * Playing. Each duty is a part that it holds; the state is their order: on entering, in a frame, and on leaving.
 * One state serves all sessions of the page, so `leave` undoes whatever a session did.
 */
export class GameState extends State {
  gameUI: GameUI | null = null;

  readonly rig = new CameraRig();
  readonly targeting = new Targeting((target) => this.gameUI?.combatBar?.setTarget(target));
  readonly following = new Following();
  readonly auto = new AutoAttack(this.targeting, this.following);
  readonly #rotation = new SkillRotation(this.auto, () => this.gameUI?.combatBar?.skills() ?? []);
  readonly input: WorldInput = new WorldInput(this);
  readonly #gates = new GateTrigger();
  readonly #mapEvents = new MapEventTrigger();
  readonly #waypoints = new QuestWaypoints();
  _kotdKeepaliveTimer: ReturnType<typeof setInterval> | undefined;

  override prepare(callback: () => void): void {
    GDM.get(...TABLES, () => callback());
  }

  override enter(): void {
    const player = MC!;
    GZM.addToScene();
    // Before the input: the orbit control is to hear each press first.
    this.rig.setUp(player.position);
    CameraScene.setRig(this.rig);
    FreeCam.setRig(camera, this.rig.controls!, this.rig.anchor);
    joinZone(player);
    this.#openHud(player);
    this.input.listen();
    this.#waypoints.start(netGame);
    this._kotdKeepaliveTimer = setInterval(
      () => KingOfTheDragon.inMatch() && netGame?.kotdRequestState(),
      KEEPALIVE_MS,
    );
  }

  override leave(): void {
    FreeCam.exit();
    FreeCam.clearRig();
    CameraScene.clearRig();
    for (const editor of EDITORS) editor.setEnabled(false);
    clearInterval(this._kotdKeepaliveTimer);
    PetClaimBubble.reset();
    this.gameUI?.close();
    this.gameUI = null;
    this.input.stopListening();
    this.auto.reset();
    this.#rotation.reset();
    this.following.reset();
    this.#waypoints.stop();
    this.leaveZone();
    WorldEnv.clearZone();
    Weather.clear();
    SoundManager.clearZone();
    GZM.removeFromScene();
    this.rig.takeDown();
  }

  /** Forgets what belongs to a visit of a zone: at each teleport, also within one map, and at the end. */
  leaveZone(): void {
    CameraScene.current?.end();
    this.targeting.clear();
    this.input.reset();
    this.#gates.disarm();
    this.#mapEvents.reset();
    this.gameUI?.eggCourier?.closeStory();
    NpcEditor.leaveZone();
  }

  /** The order binds. The camera moves by increments, so a step in the wrong place makes it drift. */
  override update(delta: number): void {
    const { rig, input } = this;
    const cluster = this.gameUI?.combatBar;
    GZM.update(delta);
    PetClaimBubble.update();
    ClanFlags.update();
    this.targeting.dropIfUnseen();

    const now = Date.now();
    input.update(now);
    rig.allowDragging(!isInCameraScene() && !input.isStickOnScreen());
    if (!isInCameraScene()) rig.turnByStick(cluster?.cameraVector(), delta);
    this.following.update(now);
    this.auto.update(now);
    MC?.skills.updateQueuedSkill();
    this.#rotation.update(now);
    if (MC) cluster?.setSitting(MC.isSitting());

    rig.takeShakeOff();
    GemEditor.update();
    NpcEditor.update();
    if (MC?.pawn && GZM.map && GZM.centerObj === MC) {
      GateEditor.update();
      this.#gates.update(GZM.map, MC);
      this.#mapEvents.update(GZM.map, MC.position);
      this.#waypoints.update(GZM.map.mapIdx, MC.position, now);
    }

    if (KotdWatch.update()) rig.anchor.position.copy(KotdWatch.followPoint() ?? rig.anchor.position);
    else if (MC) rig.anchorAbove(MC.position);
    // Whoever looks elsewhere sees everything whole.
    closeSight();
    if (!CameraScene.update()) {
      if (FreeCam.isCamera()) FreeCam.update(delta);
      else rig.follow(input.steering.heading, delta);
    }
    rig.putShakeOn(delta);
  }

  // The state as other rooms and the console know it; its parts answer.

  get controls() {
    return this.rig.controls;
  }

  get mcPawnRoot() {
    return this.rig.anchor;
  }

  get targetGo(): ZoneObject | null {
    return this.targeting.target;
  }

  get _autoAttack(): boolean {
    return this.auto.isOn;
  }

  readonly _setTarget = (object: ZoneObject) => this.targeting.set(object);
  readonly _clearTarget = () => this.targeting.clear();
  readonly _targetIsAttackable = () => this.targeting.isAttackable();
  readonly _attackTarget = () => this.auto.attackByHand();
  readonly _cycleTarget = () => this.targeting.cycle();
  readonly _setAutoAttack = (on: boolean) => {
    this.#rotation.reset();
    this.auto.switch(on);
  };
  readonly _autoMayEngage = autoMayEngage;
  readonly _skillCastInFlight = skillCastInFlight;
  readonly isFollowing = (other: ZoneObject) => this.following.isFollowing(other);
  readonly _cancelFollowForMove = (goal: ZoneObject | null) => this.following.giveUpFor(goal);
  readonly _openVendShop = (seller: ZoneObject) => browseStall(seller, this.following);
  readonly _interactNpc = interactNpc;
  readonly _startNpcTalk = startNpcTalk;
  readonly openLuaEventDialog = openLuaEventDialog;
  /** Lets a gate that was moved under the player's feet wait until they have stepped off it. */
  readonly suppressWarpTrigger = () => this.#gates.disarm();

  #openHud(player: MyCharacter): void {
    this.gameUI = ui.gameUI(player);
    const cluster = this.gameUI.combatBar;
    cluster?.on('attack', this._attackTarget);
    cluster?.on('cycle-target', this._cycleTarget);
    cluster?.on('auto-attack', this._setAutoAttack);
    cluster?.setTarget(this.targetGo);
    try {
      this.gameUI.showLoginPopups(player.level === 1 && player.xp === 0);
    } catch (error) {
      console.error('GameState: the arrival windows failed to open.', error);
    }
  }
}

declare global {
  interface States {
    game: GameState;
  }
}
StateManager.register('game', GameState);
