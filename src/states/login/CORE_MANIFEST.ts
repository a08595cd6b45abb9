import type { GameData } from '../../datamanagers/registerDataKeys';

/** What the title waits for, so that everybody who comes later finds it there. */
export const CORE_MANIFEST = [
  ...(['zone_names', 'list_zone', 'list_status', 'list_sky', 'char_motiontypes', 'char_motions', 'item_data'] as const),
  ...(['file_sound', 'list_stepsound', 'list_hitsound', 'male_skel', 'female_skel'] as const),
  ...(['itm_mface', 'itm_mhair', 'itm_mcap', 'itm_mbody', 'itm_marms', 'itm_mfoot', 'itm_mfaceitem'] as const),
  ...(['itm_fface', 'itm_fhair', 'itm_fcap', 'itm_fbody', 'itm_farms', 'itm_ffoot', 'itm_ffaceitem'] as const),
  ...(['itm_back', 'itm_weapon', 'itm_subwpn'] as const),
] satisfies (keyof GameData)[];
