/**
 * The window system, then every window. The order binds, for some windows build on others as they load. A comment keeps
 * the places of those that aren't built yet: a new window's line takes the place of its name.
 */
import './ui';
import './hud/GameUI';
import './plates/namePlates';
import './createChatBalloon';
import './dialogs/hud/readouts/LowHealthWarning';
import './widgets';
// bosshunt
import './dialogs/hud/readouts/BuffBarDialog';
import './dialogs/login/CharacterCreateDialog';
import './dialogs/login/CharacterSelectDialog';
import './dialogs/hud/readouts/CharacterStatusDialog';
import './dialogs/chat/EmojiPickerDialog';
import './dialogs/chat/ChatBox';
import './dialogs/hud/readouts/ExpBarDialog';
import './dialogs/pets/CartDialog';
import './dialogs/character/CharacterDialog';
import './dialogs/company/clanHouse/ClanStorageDialog';
import './dialogs/company/clanHouse/ClanEventDialog';
import './dialogs/company/clanHouse/ClanWarDialog';
// trainingdummy
import './dialogs/bag/CostumeDialog';
import './dialogs/craft/making/CraftDialog';
import './dialogs/staff/DebugDialog';
import './dialogs/chat/EmotesDialog';
// events
import './dialogs/bag/InventoryDialog';
// lastmanstanding tugofwar redlight dragonegg eggcourier kingofthedragon seasonevent zombieoutbreak
import './dialogs/arena/DuelDialog';
import './dialogs/pets/care/PetDialog';
// mount lotto fittingroom luckyspin slotmachine
import './dialogs/pets/shop/PetShopDialog';
import './dialogs/pets/PetClaimBubble';
import './dialogs/trade/mall/levelGate';
// compensation
import './dialogs/character/achievements/AchievementsDialog';
// invite
import './dialogs/character/rankings/RankingsDialog';
// itemtracker pointstracker
import './dialogs/trade/compensation/CompensationDialog';
import './dialogs/company/invite/InviteDialog';
// achievements rankings itemtracker pointstracker
import './dialogs/hud/readouts/CurrencyBarDialog';
import './dialogs/craft/ItemModDialog';
import './dialogs/craft/pickers/SocketPickerDialog';
import './dialogs/craft/pickers/RepairPickerDialog';
import './dialogs/craft/pickers/RefinePickerDialog';
import './dialogs/craft/refining/RefineProgressDialog';
import './dialogs/craft/pickers/DisassemblePickerDialog';
import './dialogs/login/LoginDialog';
import './dialogs/hud/menu/MenuDialog';
import './dialogs/questions/MessageBoxDialog';
import './dialogs/guide/news/NewsDialog';
import './dialogs/combat/RespawnDialog';
import './dialogs/guide/MiniMapDialog';
import './dialogs/quests/NpcChatDialog';
import './dialogs/quests/NpcMenuDialog';
import './dialogs/hud/options/OptionsDialog';
import './dialogs/trade/shop/ShopDialog';
import './dialogs/trade/storage/StorageDialog';
import './dialogs/trade/exchange/TradeDialog';
import './dialogs/trade/stalls/VendSetupDialog';
import './dialogs/trade/stalls/VendShopDialog';
import './dialogs/company/party/PartyDialog';
import './dialogs/company/party/PartyFinderDialog';
// clan
// shop storage trade vendsetup vendshop
// party partyfinder
import './dialogs/company/clan/ClanDialog';
import './dialogs/company/FriendsDialog';
import './dialogs/company/FriendChatDialog';
import './dialogs/quests/QuestListDialog';
import './dialogs/quests/tracker/QuestTrackerDialog';
import './dialogs/hud/readouts/GearWarningDialog';
import './dialogs/guide/lists/MonsterListDialog';
import './dialogs/guide/lists/MaterialListDialog';
import './dialogs/login/ServerSelectDialog';
import './dialogs/skills/book/SkillsDialog';
import './dialogs/login/StatusDialog';
import './dialogs/guide/tutorial/TutorialDialog';
import './dialogs/chat/stickers/StickerPickerDialog';
import './dialogs/skills/QuickBarDialog';
import './dialogs/skills/RadialBarDialog';
import './dialogs/hud/controls/CombatBarDialog';
import './dialogs/hud/controls/JoystickDialog';
