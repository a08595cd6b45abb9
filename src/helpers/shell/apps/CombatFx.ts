import type { GORef } from '#src/objects/GORef';
import type { MyCharacter } from '#src/objects/MyCharacter';
import { isWithin } from '#src/util/isWithin';

/** How long a fight with monsters holds after its last sign. */
const FIGHT_HOLD_MS = 10_000;
/** How long an answer is good for. */
const CHECK_MS = 100;

/** In the packaged apps gem dust, halos and wing beats pause while the player fights; this says when. */
export class _CombatFx {
  _lastFight = 0;
  _checkedAt = 0;
  _value = false;
  /** Whose wounds are listened to. */
  _hookedMc: MyCharacter | null = null;

  /** Cheap enough for every avatar in every frame. */
  active(): boolean {
    return globalThis.AndroidShell?.isNativeApp() === true && this.isFighting();
  }

  /** In a browser too. */
  isFighting(): boolean {
    const now = Date.now();
    if (!isWithin(CHECK_MS, this._checkedAt)) {
      this._checkedAt = now;
      this._value = this._compute(now);
    }
    return this._value;
  }

  _compute(now: number): boolean {
    if (!MC) return false;
    this._hookHits();
    if (GC.isPvpZone() || Duel.isFighting()) return true;
    const { target }: { target?: GORef; isComplete?: boolean } = MC.activeCmd ?? {};
    if (target?.object?.type === 'mob') this._lastFight = now;
    return isWithin(FIGHT_HOLD_MS, this._lastFight);
  }

  _hookHits(): void {
    if (this._hookedMc === MC) return;
    this._hookedMc = MC;
    MC?.on('damage', () => {
      this._lastFight = Date.now();
      this._checkedAt = 0;
    });
  }
}

declare global {
  var CombatFx: _CombatFx;
}
globalThis.CombatFx = new _CombatFx();
