import './GateEditor';
import './GemEditor';
import './NpcEditor';
import type { WorldEditor } from './WorldEditor';

/** In the order in which they are offered the mouse. */
export const EDITORS: readonly WorldEditor[] = [GateEditor, GemEditor, NpcEditor];
