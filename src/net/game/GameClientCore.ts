import type { Family } from '../assembleClient';
import { RESPAWN } from '../packets/game/character/conduct';
import { RowChunks } from '../RowChunks';
import { ServerClient } from '../ServerClient';
import type { AchievementRow } from './character/achievements';
import type { ModifyAction, PendingCraft } from './craft';
import type { CatalogRow } from './trade/itemMall';

export type GameFamily = Family<GameClientCore>;

/** What the packet families of the zone server's client share: the state. */
export class GameClientCore extends ServerClient {
  /** Where a dead player wants to stand up again. */
  static readonly REVIVE_SAVE_TOWN = RESPAWN.SAVE_TOWN;
  static readonly REVIVE_CURRENT_FIELD = RESPAWN.CURRENT_FIELD;

  /** Quest triggers that the client sent on its own, by trigger hash. */
  _autoTriggers = new Map<number, { at: number; pending: number }>();
  /** Quest triggers whose step opens a client dialog, by trigger hash. */
  _luaDialogTriggers = new Map<number, { at: number; luaFunction: string }>();
  /** Positional requests are dropped: the server has already placed the player on another map. */
  _actionsHeld = false;
  _exitRequested = false;
  _switchServerRequested = false;
  _offlineShopRequested = false;

  // The open requests of the workshop, whose replies don't say what they answer
  _pendingCraft: PendingCraft | null = null;
  _craftSentAt = 0;
  _pendingModifyAction: ModifyAction | null = null;
  _modifySentAt = 0;

  // Lists that are still arriving
  _achievementRows = new RowChunks<AchievementRow>();
  _mallCatalogParts = new RowChunks<CatalogRow>();

  constructor() {
    super('gs', 'GameClient');
    // The periodic HP and MP status, and the gain counters
    this.socket.logIgnoreCmds.push(0x7ec, 0x720, 0x833);
  }

  holdActions(hold: boolean): void {
    this._actionsHeld = hold;
  }
}
