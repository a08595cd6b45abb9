/**
 * What isn't built yet, in one place: a stand-in for each service that others already name, taking the plain path.
 * A service that gets built is published from its own file, and its stand-in is deleted here.
 */

/** Named in the start-up order, called by nobody yet. */
const NAMED_ONLY = [
  'WorldEnv Weather SoundEvents',
  'CharacterList NpcChatData NpcConData LangTable DDS EffectData HeightmapData ZoneChunkData LightmapData',
  'ParticleSystemData QuestLogicData QsdBundle TilemapData CameraSpec SkeletonData',
  'AnimationData Mesh ZoneData ModelList',
  'CameraAnimator GeometryAnimator SkeletonAnimator ObjectAnimator',
  'ItemPawn NpcPawn CharPawn WingFlap WingDust GemDust GemAura',
  'ABILTYPE',
  'AchievementData CharStats ClanData CompensationData ClanSkillData ClanGradeColors ClanHouseData Bestiary BuffData',
  'CartData CombatPace PvmPolicy CraftData FateData FriendsData GemData GradeData HotIcons IngStatus InventoryData',
  'JobStats ItemNameColors ItemMallData ItemModData ItemTrackerData PointsTrackerData ItemRestrict ItemJobs McStats',
  'MedalData NpcStats PartyData PartyFinder QuestData QuestGuide ShopData SkillData StorageData SummonGauge TradeData',
  'UnionData UnionShopData VendShopData',
  'EffectManager BulletEffect ScreenShake BossRageScene KotdScene KotdWatch QuestTrail PetClaimBubble PetPerch',
  'MapManager GateEditor GemAnchors GemEditor NpcEditor ClanPhoto ClanFlags OrthoSprite',
  'NetManager DamageRender PreviewRender EventState',
  'BossHunt Rankings LastManStanding TugOfWar RedLight DragonEgg EggCourier KingOfTheDragon SeasonEvent Pet',
  'PetEmotes PetCosmetics PetItems MountData LottoData LuckySpinData SlotMachineData InviteData PvpProfile PetShop',
  'ClanWar',
  'GC FreeCam',
  'ShaderManager TextureManager LowTextures WebGPUSwitch ModelListManager LightmapManager MorphAnimManager',
  'ItemDataManager SkillDataManager',
  'luaFunctions QuestScriptManager Conversation NpcConversation',
  'GZM GameObject ProxyObject ItemObject ActorObject MobObject NpcObject CharObject MyCharacter',
  'DataDownload CombatFx',
]
  .join(' ')
  .split(' ');

for (const name of NAMED_ONLY) Object.assign(globalThis, { [name]: {} });

/** The packaged apps' data cache on the device: without it every file comes over the network. */
declare global {
  var NativeDataCache: {
    /** Points the cache at the data host, with the token of the data session. */
    configure(token?: string): void;
    isAvailable(): boolean;
    /** Calls back with an address on the device, or nothing: then the file comes over the network. */
    resolve(path: string, callback: (localUrl: string | null) => void): void;
  };
}
globalThis.NativeDataCache = { configure() {}, isAvailable: () => false, resolve: (_path, callback) => callback(null) };

/** Sounds: silence. */
declare global {
  var SoundManager: {
    /** Plays a row of the sound table; without a position it is a sound of the interface. */
    play(row: number): void;
  };
}
globalThis.SoundManager = { play() {} };

/** The local player: none, as before a character is chosen. */
declare global {
  var MC: {
    position?: { x: number; y: number; z: number };
    accessLevel?: number;
    union?: number;
    clan?: { exists: boolean } | null;
  } | null;
}
globalThis.MC = null;

/** The connections to the world and zone servers: none yet. */
declare global {
  var netWorld: Record<'chatClan' | 'chatServer', (text: string) => void> | null;
  var netGame:
    | (Record<'chatSay' | 'chatShout' | 'chatParty' | 'chatTrade' | 'chatUnion', (text: string) => void> & {
        chatWhisper(name: string, text: string): void;
      })
    | null;
}
globalThis.netWorld = globalThis.netGame = null;

/** Icons of items, skills and emotes: none yet, so every slot is empty. */
declare global {
  var iconManager: Record<
    `get${'Item' | 'Command' | 'Skill' | 'Emote' | 'Dialog' | 'ClanSkill'}Icon`,
    (content: object) => HTMLElement | null
  >;
}
const noIcon = () => null;
globalThis.iconManager = {
  getItemIcon: noIcon,
  getCommandIcon: noIcon,
  getSkillIcon: noIcon,
  getEmoteIcon: noIcon,
  getDialogIcon: noIcon,
  getClanSkillIcon: noIcon,
};

/** Tooltips: none yet. */
declare global {
  var tooltipManager: Record<
    `get${'Item' | 'Command' | 'Skill' | 'Emote' | 'Dialog' | 'ClanSkill'}Tooltip`,
    (content: object) => HTMLElement | null
  > & {
    /** Shows such a block beside a point of the page. */
    showTooltip(content: HTMLElement | null, x: number, y: number): void;
    hideTooltip(): void;
  };
}
const noTooltip = () => null;
globalThis.tooltipManager = {
  getItemTooltip: noTooltip,
  getCommandTooltip: noTooltip,
  getSkillTooltip: noTooltip,
  getEmoteTooltip: noTooltip,
  getDialogTooltip: noTooltip,
  getClanSkillTooltip: noTooltip,
  showTooltip() {},
  hideTooltip() {},
};

export {};
