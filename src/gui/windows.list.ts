/**
 * The window system, then every window. The order binds, for some windows build on others as they load. A comment keeps
 * the places of those that aren't built yet: a new window's line takes the place of its name.
 */
import './ui';
import './hud/GameUI';
import './plates/namePlates';
import './createChatBalloon';
// lowhealth
import './widgets';
// bosshunt buffbar charactercreate
import './dialogs/login/CharacterSelectDialog';
// characterstatus
import './dialogs/chat/EmojiPickerDialog';
import './dialogs/chat/ChatBox';
// expbar cart character
// clanstorage clanevent trainingdummy clanwar costume craft
import './dialogs/staff/DebugDialog';
import './dialogs/chat/EmotesDialog';
// events inventory
// lastmanstanding tugofwar redlight dragonegg eggcourier kingofthedragon seasonevent zombieoutbreak duel
// pet mount lotto fittingroom luckyspin slotmachine petshop itemmall unionshop
// compensation achievements invite rankings itemtracker pointstracker currencybar
// itemmod socketpicker repairpicker refinepicker refineprogress disassemblepicker
import './dialogs/login/LoginDialog';
import './dialogs/hud/MenuDialog';
import './dialogs/questions/MessageBoxDialog';
// news
import './dialogs/combat/RespawnDialog';
import './dialogs/guide/MiniMapDialog';
import './dialogs/quests/NpcChatDialog';
import './dialogs/quests/NpcMenuDialog';
import './dialogs/hud/OptionsDialog';
// shop storage trade vendsetup vendshop
// party partyfinder clan friends friendchat
// questlist questtracker gearwarning reflist monsterlist materiallist
import './dialogs/login/ServerSelectDialog';
// skills
import './dialogs/login/StatusDialog';
// tutorial stickerpicker quickbar radialbar combatbar joystick
