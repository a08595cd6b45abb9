import type { Flight, Stop } from './filmFlight';

/** As close as it gets: an upright phone just shows the outer stools. */
const BEFORE_THE_STOOLS: Stop = { eye: [-41.2, -4.05, 56.6], target: [-46.05, 2.35, 55.85], lens: 39 };

/** The title's camera motions by the end of their file's name. The room's people sit around (-47, 3). */
export const FLIGHTS: Record<string, Flight> = {
  // Down from the evening sky to the village
  INTRO01: {
    seconds: 4,
    stops: [
      { eye: [74, -70, 92], target: [-60, 70, 78], lens: 50 },
      { eye: [56, -52, 70], target: [-40, 40, 58], lens: 48 },
      { eye: [40, -30, 58], target: [-16, 6, 54], lens: 45 },
    ],
  },
  // Low over the water, past lit windows
  INTRO02: {
    seconds: 4,
    stops: [
      { eye: [30, -13, 53.2], target: [10, 0, 54.6] },
      { eye: [14, -12, 53.1], target: [-6, 2, 55] },
      { eye: [-4, -13, 53.4], target: [-24, 4, 55.6] },
    ],
  },
  // Along the boardwalk, as one comes home
  INTRO03: {
    seconds: 4,
    stops: [
      { eye: [17, 0.2, 54.9], target: [0, 0.4, 54.6] },
      { eye: [2, 0.5, 54.9], target: [-16, 0.2, 54.9] },
      { eye: [-15, 0.2, 55], target: [-40, 0.6, 56.4] },
    ],
  },
  // Around the room with its lanterns
  INTRO04: {
    seconds: 4,
    stops: [
      { eye: [-32, -15, 55.5], target: [-46, 0, 57] },
      { eye: [-46, -20, 56.5], target: [-46, 1, 57.2] },
      { eye: [-62, -12, 58], target: [-45, 2, 57] },
    ],
  },
  // Up, until the whole lake lies there
  INTRO05: {
    seconds: 4,
    stops: [
      { eye: [-8, -30, 56], target: [-24, 4, 56] },
      { eye: [8, -34, 59], target: [-20, 6, 57] },
      { eye: [24, -34, 61], target: [-18, 8, 57.5] },
    ],
  },
  // Behind the login window, for as long as it takes
  LOGIN01: {
    seconds: 48,
    loops: true,
    stops: [
      { eye: [24, -34, 61], target: [-18, 8, 57.5] },
      { eye: [10, -38, 58], target: [-20, 8, 57] },
      { eye: [-8, -36, 56], target: [-24, 6, 56.5] },
      { eye: [6, -30, 57], target: [-20, 6, 57] },
    ],
  },
  // To the people in the room
  INSELECT: {
    seconds: 5,
    stops: [
      { eye: [-22, -20, 58.5], target: [-44, 0, 57.5] },
      { eye: [-35, -9, 57.8], target: [-46, 2, 56.6] },
      BEFORE_THE_STOOLS,
    ],
  },
  // And out again, over the lake
  INGAME01: {
    seconds: 4,
    stops: [
      BEFORE_THE_STOOLS,
      { eye: [-37, -7, 58.5], target: [-47, 3, 57] },
      { eye: [-26, -20, 68], target: [-52, 12, 66] },
    ],
  },
};

const OVER_THE_POOL: Stop = { eye: [0, 26, 6], target: [4, 5, 2] };
const FACING: Stop = { eye: [4.5, 13, 2.8], target: [5, 5, 2.2] };
const FACE_TO_FACE: Stop = { eye: [5, 9, 2.7], target: [5, 5, 2.3] };

/** The same for the developers' test state, whose avatar stands on the Undercroft's islet at (5, 5). */
export const TEST_FLIGHTS: Record<string, Flight> = {
  INTRO01: { seconds: 4, stops: [{ eye: [-20, 20, 7], target: [3, 6, 2] }, OVER_THE_POOL] },
  INSELECT01: { seconds: 3, stops: [OVER_THE_POOL, FACING] },
  INGAME01: { seconds: 3, stops: [FACING, OVER_THE_POOL] },
  CREATE01: { seconds: 1, stops: [FACING, FACE_TO_FACE] },
  OUTCREATE01: { seconds: 1, stops: [FACE_TO_FACE, FACING] },
};
