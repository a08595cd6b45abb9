import { EventEmitter } from '../../util/EventEmitter';

/**
 * The server's last answer to a look-up by staff. Answers don't name their question, so the last to arrive is shown.
 * All but `clear` emits `changed`.
 */
export abstract class TrackerData<Mode extends string> extends EventEmitter<{ changed: [] }> {
  /** Told with the character, and only to staff. It offers the tool; the server checks each query itself. */
  gmLevel = 0;
  mode: Mode | null = null;
  /** Tells a query on its way from an empty answer. */
  pending = false;
  notFound = false;

  clear(): void {
    this.mode = null;
    this.pending = this.notFound = false;
  }

  setGmLevel(gmLevel: number): void {
    this.gmLevel = gmLevel;
    this.emit('changed');
  }

  isGm(): boolean {
    return this.gmLevel > 0;
  }

  beginQuery(mode: Mode): void {
    this.replace(mode, () => (this.pending = true));
  }

  setNotFound(): void {
    this.replace(this.mode, () => (this.notFound = true));
  }

  protected replace(mode: Mode | null, fill: () => void): void {
    this.clear();
    this.mode = mode;
    fill();
    this.emit('changed');
  }
}
