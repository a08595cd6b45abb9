/*
 * Defers LowTextures.prepare, looking the global up only when the callback runs.
 */
import { whenSession } from './whenSession';

whenSession(() => LowTextures.prepare());
