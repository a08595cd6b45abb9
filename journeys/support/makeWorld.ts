import { prepareWorld } from '#sampleworld/prepareWorld';

/** Before the first journey, since a new machine makes the sample world for longer than a test may last. */
export const setup = () => prepareWorld();
