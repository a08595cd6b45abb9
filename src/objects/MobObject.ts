import type { NpcStats } from '../gamedata/character/NpcStats';
import { NPC_DATA } from '../loaders/columns';
import { cellNumbers } from '../loaders/tables/cellNumbers';
import type { MapManager } from '../maps/MapManager';
import { ActorObject } from './ActorObject';
import type { CreaturePawn } from './pawnTypes';

/** Seconds between two idle voices. */
const IDLE_VOICE_MIN_DELAY = 8;
const IDLE_VOICE_MAX_DELAY = 25;

const nextVoiceDelay = () => IDLE_VOICE_MIN_DELAY + Math.random() * (IDLE_VOICE_MAX_DELAY - IDLE_VOICE_MIN_DELAY);

/** A monster, a summon or a villager. It tells of `name_changed`. */
export class MobObject extends ActorObject {
  /** A row that is smaller than this is no character, but something that the server keeps its books by. */
  static readonly MARKER_SIZE_PCT = 5;

  declare pawn: CreaturePawn | null;
  declare stats: NpcStats;
  /** Its row of the monster table; 0 before `setChar`. */
  charIdx = 0;
  /** Its row of the conversation table; 0 for none. */
  eventIdx = 0;
  name = '';
  /** Of a boss hunt. */
  isBoss = false;
  /** Of a crystal in a clan war: the clan in whose house it stands. */
  clanWarOwner = 0;
  /** Wins over the table's name. */
  serverName: string | null = null;
  /** Nobody sees or picks it. */
  isMarker = false;
  isSummon = false;
  summonOwnerIdx = 0;
  /** 100 for a hostile monster, 0 for a friend, else a team of players. */
  teamNo?: number;
  /** The percentage of its speed at which a raging boss swings. */
  bossRageSpeedPct = 0;
  _idleVoiceIn = nextVoiceDelay();

  constructor(world?: MapManager | null) {
    super('mob', world);
  }

  override update(delta: number): void {
    if (this.isSummon) PetPerch.updatePet(this);
    if (!this.isDead) this.#murmur(delta);
    super.update(delta);
  }

  /** Takes size, look and name from a row of the table. It must have its pawn, and know whether it is a boss. */
  setChar(charIdx: number): void {
    this.charIdx = charIdx;
    const row = GDM.getNow('list_npc').row(charIdx);
    const size = cellNumbers(row)[NPC_DATA.SIZE] ?? 0;
    this.pawn?.setScale(size);
    if (Pet.isPetNpc(charIdx)) this.pawn?.setGroundOffset(Pet.GROUND_OFFSET);
    this.isMarker = size < MobObject.MARKER_SIZE_PCT;
    if (this.isMarker) this.setVisible(false);
    // The glow is built when the model has arrived, which may be at once.
    if (this.isBoss) this.pawn?.setBossGlow(true);
    this.pawn?.setModel(charIdx);

    if (this.serverName) this.#setName(this.serverName);
    else {
      GDM.get('npc_names', (names) => {
        if (!this.serverName) this.#setName(names.getByKey(row[NPC_DATA.STRING_KEY]).text);
      });
    }
  }

  #setName(name: string): void {
    this.name = name;
    this.emit('name_changed');
  }

  #murmur(delta: number): void {
    this._idleVoiceIn -= delta;
    if (this._idleVoiceIn > 0) return;
    this._idleVoiceIn = nextVoiceDelay();
    if (this.isIdle()) SoundEvents.mobIdleVoice(this);
  }
}

declare global {
  var MobObject: typeof import('./MobObject').MobObject;
}
globalThis.MobObject = MobObject;
