/*
 * Lets whenSession decide when LowTextures.prepare runs.
 */
import { whenSession } from '../transfer/whenSession';

whenSession(() => LowTextures.prepare());
