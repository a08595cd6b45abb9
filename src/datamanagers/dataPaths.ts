/** Where the file of each data key lies, by the kind of file. The sample world is written by these tables too. */
import { ITEMTYPE } from '../constants/items';

/**
 * The property names are data keys as well as labels. registerDataKeys registers each one with
 * DataTable, and GameData takes its key type from here, so a new entry is both typed and
 * registered without further code, while a renamed one breaks whoever asks for the old key.
 */
export const TABLE_PATHS = {
  list_zone: '3DDATA/STB/LIST_ZONE.STB',
  list_npc: '3DDATA/STB/LIST_NPC.STB',
  list_status: '3DDATA/STB/LIST_STATUS.STB',
  list_sky: '3DDATA/STB/LIST_SKY.STB',
  char_motiontypes: '3DDATA/STB/TYPE_MOTION.STB',
  char_motions: '3DDATA/STB/FILE_MOTION.STB',
  file_sound: '3DDATA/STB/FILE_SOUND.STB',
  list_stepsound: '3DDATA/STB/LIST_STEPSOUND.STB',
  list_hitsound: '3DDATA/STB/LIST_HITSOUND.STB',
  list_class: '3DDATA/STB/LIST_CLASS.STB',
  list_grade: '3DDATA/STB/LIST_GRADE.STB',
  list_sell: '3DDATA/STB/LIST_SELL.STB',
  list_quest: '3DDATA/STB/LIST_QUEST.STB',
  list_effect: '3DDATA/STB/LIST_EFFECT.STB',
  file_effect: '3DDATA/STB/FILE_EFFECT.STB',
  list_event: '3DDATA/STB/LIST_EVENT.STB',
  list_product: '3DDATA/STB/LIST_PRODUCT.STB',
  list_upgrade: '3DDATA/STB/LIST_UPGRADE.STB',
} as const;

/**
 * These keys are registered with StringTable. The texts of items and skills are not here, because
 * their managers load them through textsOf.
 */
export const STRING_PATHS = {
  zone_names: '3DDATA/STB/LIST_ZONE_S.STL',
  npc_names: '3DDATA/STB/LIST_NPC_S.STL',
  quest_names: '3DDATA/STB/LIST_QUEST_S.STL',
} as const;

/** The table of each item type; its names and descriptions lie beside it. Mounts have none. */
export const ITEM_TABLE_PATHS: Readonly<Record<number, string>> = {
  [ITEMTYPE.FACE_ITEM]: '3DDATA/STB/LIST_FACEITEM.STB',
  [ITEMTYPE.HELMET]: '3DDATA/STB/LIST_CAP.STB',
  [ITEMTYPE.ARMOR]: '3DDATA/STB/LIST_BODY.STB',
  [ITEMTYPE.ARMS]: '3DDATA/STB/LIST_ARMS.STB',
  [ITEMTYPE.BOOTS]: '3DDATA/STB/LIST_FOOT.STB',
  [ITEMTYPE.BACK]: '3DDATA/STB/LIST_BACK.STB',
  [ITEMTYPE.JEWEL]: '3DDATA/STB/LIST_JEWEL.STB',
  [ITEMTYPE.WEAPON]: '3DDATA/STB/LIST_WEAPON.STB',
  [ITEMTYPE.SHIELD]: '3DDATA/STB/LIST_SUBWPN.STB',
  [ITEMTYPE.USE]: '3DDATA/STB/LIST_USEITEM.STB',
  [ITEMTYPE.GEM]: '3DDATA/STB/LIST_JEMITEM.STB',
  [ITEMTYPE.NATURAL]: '3DDATA/STB/LIST_NATURAL.STB',
  [ITEMTYPE.QUEST]: '3DDATA/STB/LIST_QUESTITEM.STB',
  [ITEMTYPE.RIDE_PART]: '3DDATA/STB/LIST_PAT.STB',
  [ITEMTYPE.SET]: '3DDATA/STB/LIST_SET.STB',
};
/** The words that go before the names of better equipment. */
export const ITEM_PREFIX_PATH = '3DDATA/STB/STR_ITEMPREFIX.STL';
/**
 * This is no data key of its own. SkillDataManager loads it and passes it to textsOf, which turns
 * it into 3DDATA/STB/LIST_SKILL_S.STL, so the ending must stay .STB in capitals for the
 * replacement to match.
 */
export const SKILL_TABLE_PATH = '3DDATA/STB/LIST_SKILL.STB';

/** The names and descriptions of a table's rows. */
export const textsOf = (tablePath: string): string => tablePath.replace('.STB', '_S.STL');

/**
 * Each key is registered with ModelListManager. The itm_m and itm_f keys come in pairs with the
 * same endings, as itm_mcap and itm_fcap, while weapon, subwpn and back have a single list.
 */
export const MODEL_LIST_PATHS = {
  npc_models: '3DDATA/NPC/PART_NPC.QSC',
  fielditem_models: '3DDATA/ITEM/LIST_FIELDITEM.QSC',
  pat_models: '3DDATA/PAT/LIST_PAT.QSC',
  itm_weapon: '3DDATA/WEAPON/LIST_WEAPON.QSC',
  itm_subwpn: '3DDATA/WEAPON/LIST_SUBWPN.QSC',
  itm_back: '3DDATA/AVATAR/LIST_BACK.QSC',
  itm_mface: '3DDATA/AVATAR/LIST_MFACE.QSC',
  itm_mhair: '3DDATA/AVATAR/LIST_MHAIR.QSC',
  itm_mcap: '3DDATA/AVATAR/LIST_MCAP.QSC',
  itm_mbody: '3DDATA/AVATAR/LIST_MBODY.QSC',
  itm_marms: '3DDATA/AVATAR/LIST_MARMS.QSC',
  itm_mfoot: '3DDATA/AVATAR/LIST_MFOOT.QSC',
  itm_mfaceitem: '3DDATA/AVATAR/LIST_MFACEITEM.QSC',
  itm_mset: '3DDATA/AVATAR/LIST_MSET.QSC',
  itm_fface: '3DDATA/AVATAR/LIST_FFACE.QSC',
  itm_fhair: '3DDATA/AVATAR/LIST_FHAIR.QSC',
  itm_fcap: '3DDATA/AVATAR/LIST_FCAP.QSC',
  itm_fbody: '3DDATA/AVATAR/LIST_FBODY.QSC',
  itm_farms: '3DDATA/AVATAR/LIST_FARMS.QSC',
  itm_ffoot: '3DDATA/AVATAR/LIST_FFOOT.QSC',
  itm_ffaceitem: '3DDATA/AVATAR/LIST_FFACEITEM.QSC',
  itm_fset: '3DDATA/AVATAR/LIST_FSET.QSC',
} as const;

/**
 * These keys are registered with SkeletonData, so an entry must name a file that this reader
 * understands.
 */
export const SKELETON_PATHS = {
  male_skel: '3DDATA/AVATAR/MALE.QMD',
  female_skel: '3DDATA/AVATAR/FEMALE.QMD',
  ride_skel: '3DDATA/PAT/AVA_CART.QMD',
  aero_skel: '3DDATA/PAT/AVA_AERO.QMD',
  carpet_skel: '3DDATA/PAT/AVA_CARPET.QMD',
  tank_skel: '3DDATA/PAT/AVA_TANK.QMD',
  cart_skel: '3DDATA/PAT/CART01.QMD',
  vozazadave_skel: '3DDATA/PAT/VOZAZADAVE.QMD',
} as const;

/**
 * It stands outside the groups above because a group shares one reader, and this file is read by
 * CharacterList, under the key npc_chars.
 */
export const CHARACTER_LIST_PATH = '3DDATA/NPC/LIST_NPC.CHR';
/** Which chunks each zone has. */
export const MAP_BOUNDS_PATH = '3DDATA/STB/MAP_BOUNDS.STB';
/**
 * Not to be confused with list_quest above, which is LIST_QUEST.STB and a plain DataTable. This
 * one goes to QuestScriptManager under quest_scripts.
 */
export const QUEST_LIST_PATH = '3DDATA/STB/LIST_QUESTDATA.STB';
/**
 * Read by QuestTargetData under the key quest_targets.
 */
export const QUEST_TARGETS_PATH = '3DDATA/QUESTDATA/QUEST_TARGETS.JSON';
export const BESTIARY_PATH = '3DDATA/NPC/BESTIARY.JSON';
/**
 * Though it ends in .STB like the plain tables, it goes to MorphAnimManager, so moving it into
 * TABLE_PATHS would hand it to the wrong reader.
 */
export const MORPH_TABLE_PATH = '3DDATA/STB/LIST_MORPH_OBJECT.STB';
/**
 * A single motion, registered with AnimationData as fielditem_ani.
 */
export const DROP_MOTION_PATH = '3DDATA/ITEM/DROP.QMO';
