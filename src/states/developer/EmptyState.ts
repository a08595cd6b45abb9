import { State } from '../State';

/** Does nothing: shows the core and the frame loop alone. */
export class EmptyState extends State {}

StateManager.register('empty', EmptyState);
