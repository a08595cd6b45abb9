/*
 * Hands `whenSession` the callback that starts the choice between WebGL and WebGPU.
 */
import { whenSession } from '#src/loaders/transfer/whenSession';

whenSession(() => WebGPUSwitch.auto());
