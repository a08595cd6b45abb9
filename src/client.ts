/**
 * Loads the whole client in its start-up order. Each module publishes its own service as it loads, and may use those
 * that stand above it; a statement that must run between two steps lives in a module of its own. An empty heading keeps
 * the place of what isn't built yet.
 */
import './pending';

// Before anything makes a colour
import './platform/scene/plainColours';

// What the session gate needs
import './helpers/shell/DualClient';

// The empty server-client slots, and the session gate
import './net/serverClients';
import './util/sessionGate';

// Constants
import './constants';

// Value types, logging and utilities
import './util/Int64';
import './types/Color4';
import './util/DebugLogger';
import './util/logChannels';
import './util/BinaryReader';
import './util/EventEmitter';
import './util/StrToHashKey';
import './util/Font';
import './util/MultiWait';
import './util/normalizePath';
import './util/slerp1d';
import './util/enumToName';
import './util/debugValidateProps';
import './util/VIRTUAL_FUNC';

// Server clients; the first of them opens the relay channel
import './net/LoginClient';
import './net/WorldClient';
import './net/GameClient';

// Input, and the camera controls
import './controls/InputManager';
import './controls/OrbitControls';
import './controls/FlyControls';
import './controls/FreeFlyControls';

// Data manager, caches and settings
import './datamanagers/NeededLoads';
import './datamanagers/DataManager';
import './helpers/shell/Settings';

// World look and sound
import './helpers/sky/WorldEnv';
import './helpers/sky/weather/Weather';

// Loader front and file readers
import './loaders/transfer/MutableData';
import './loaders/effects/convertQadexBlendType';
import './loaders/effects/convertQadexBlendOp';
import './loaders/TORVLoader';
import './loaders/models/CharacterList';
import './loaders/quests/NpcChatData';
import './loaders/quests/NpcConData';
import './loaders/tables/LangTable';
import './loaders/textures/DDS';
import './loaders/effects/EffectData';
import './loaders/zones/HeightmapData';
import './loaders/zones/ZoneChunkData';
import './loaders/zones/LightmapData';
import './loaders/effects/ParticleSystemData';
import './loaders/quests/QuestLogicData';
import './loaders/quests/QsdBundle';
import './loaders/tables/DataTable';
import './loaders/tables/StringTable';
import './loaders/zones/TilemapData';
import './loaders/models/CameraSpecs';
import './loaders/models/SkeletonData';
import './loaders/models/AnimationData';
import './loaders/models/Mesh';
import './loaders/zones/ZoneData';
import './loaders/models/ModelList';

// Animators
import './animators/CameraAnimator';
import './animators/GeometryAnimator';
import './animators/SkeletonAnimator';
import './animators/ObjectAnimator';

// In-memory caches
import './datamanagers/IndexedCache';
import './datamanagers/DataCache';

// Pawns and what avatars wear

// Character-type enumerations
import './gamedata/character/ABILTYPE';

// Game models and rule tables
import './gamedata/ruleTables';
import './gamedata/character/CharStats';
import './gamedata/company/ClanGradeColors';
import './gamedata/combat/CombatPace';
import './gamedata/combat/PvmPolicy';
import './gamedata/craft/GemData';
import './gamedata/skills/HotIcons';
import './gamedata/combat/IngStatus';
import './gamedata/bag/InventoryData';
import './gamedata/character/JobStats';
import './gamedata/bag/ItemNameColors';
import './gamedata/bag/ItemPrice';
import './gamedata/bag/ItemRestrict';
import './gamedata/bag/ItemJobs';
import './gamedata/bag/SkillBook';
import './gamedata/character/McStats';
import './gamedata/character/NpcStats';
import './gamedata/skills/SkillData';
import './gamedata/skills/SummonGauge';

// Effects and world scenes
import './effects/EffectManager';
import './effects/BulletEffect';

// Map, editors, clan flags and photo, screen-space sprites
import './maps/gates/TELE_GATES';
import './maps/MapManager';
import './render/OrthoSprite';
import './render/DamageRender';

// Overlays and services between parts
import './helpers/shell/LoadScreen';
import './helpers/shell/ConnectionOverlay';
import './helpers/staff/DebugHelper';

// Event, pet, mount and game-of-chance models
import './gamedata/combat/PvpProfile';

// Player control, free camera, chat router, icons and tooltips
import './helpers/chat/GCM';

// Rendering resources and data managers
import './datamanagers/ShaderManager';
import './datamanagers/TextureManager';
import './loaders/textures/LowTextures';
import './loaders/textures/prepareLowTextures';
import './datamanagers/ModelListManager';
import './datamanagers/LightmapManager';
import './datamanagers/MorphAnimManager';
import './datamanagers/ItemDataManager';
import './datamanagers/SkillDataManager';

// Script engine and conversations

// Zone manager and object classes

// State machine and states
import './states/StateManager';
import './states/EmptyState';
import './states/MovGenState';
import './states/login/LoginState';

// Window system, then every window
import './gui/ui';
import './gui/widgets';
import './gui/plates/namePlates';
import './gui/createChatBalloon';
import './gui/dialogs/login/CharacterSelectDialog';
import './gui/dialogs/staff/DebugDialog';
import './gui/dialogs/login/LoginDialog';
import './gui/dialogs/questions/MessageBoxDialog';
import './gui/dialogs/login/ServerSelectDialog';
import './gui/dialogs/login/StatusDialog';

// Phone shell
import './helpers/shell/AndroidShell';
import './helpers/shell/AppUpdate';

// The data manager of the whole page, and the empty slot of the local player
import './datamanagers/GDM';
