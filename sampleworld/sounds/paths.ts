/**
 * Turns names into file paths: UI/CLICK becomes 3DDATA/SOUND/UI/CLICK.WAV.
 */
export const soundPath = (name: string) => `3DDATA/SOUND/${name}.WAV`;
/**
 * Only the time is put into capitals; the tune stays as it is given.
 */
export const musicPath = (tune: string, time: 'day' | 'night') =>
  `3DDATA/SOUND/MUSIC/${tune}_${time.toUpperCase()}.MP3`;
