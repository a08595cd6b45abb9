import { campfire } from '../../landscaping/buildings/wilds';
import { creature } from '../creature';

/** Hearth Fire: stones and logs that a player summons. Its flames are an effect. */
export const hearth = () =>
  creature([['body', null, [0, 0, 0.1], [0, 0, 0.5]]], (tie) => tie(campfire().scale(0.7), 'body'), {
    STOP: { seconds: 1, loops: true, play: () => undefined },
  });
