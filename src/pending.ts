/**
 * What isn't built yet, in one place: a stand-in for each service that others already name, taking the plain path.
 * A service that gets built is published from its own file, and its stand-in is deleted here.
 */

/** Named in the start-up order, called by nobody yet. */
const NAMED_ONLY = [
  'WorldEnv Weather SoundManager SoundEvents',
  'CharacterList NpcChatData NpcConData LangTable DDS EffectData HeightmapData ZoneChunkData LightmapData',
  'ParticleSystemData QuestLogicData QsdBundle DataTable StringTable TilemapData CameraSpec SkeletonData',
  'AnimationData Mesh ZoneData ModelList',
  'CameraAnimator GeometryAnimator SkeletonAnimator ObjectAnimator',
  'IndexedCache DataCache',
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
  'BossHunt Rankings LastManStanding TugOfWar RedLight DragonEgg EggCourier KingOfTheDragon SeasonEvent Duel Pet',
  'PetEmotes PetCosmetics PetItems MountData LottoData LuckySpinData SlotMachineData InviteData PvpProfile PetShop',
  'ClanWar',
  'GC FreeCam GCM iconManager tooltipManager',
  'ShaderManager TextureManager LowTextures WebGPUSwitch ModelListManager LightmapManager MorphAnimManager',
  'ItemDataManager SkillDataManager',
  'luaFunctions QuestScriptManager Conversation NpcConversation',
  'GZM GameObject ProxyObject ItemObject ActorObject MobObject NpcObject CharObject MyCharacter',
  'ui DataDownload CombatFx',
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
  };
}
globalThis.NativeDataCache = { configure() {}, isAvailable: () => false };

export {};
