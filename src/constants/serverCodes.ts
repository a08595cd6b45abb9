/** The login server's answer, in the low seven bits of the result byte. */
export const NETLOGINREPLY = {
  OK: 0,
  Failed: 1,
  InvalidUsername: 2,
  InvalidPassword: 3,
  AlreadyLoggedIn: 4,
  RefusedAccount: 5,
  NeedCharge: 6,
  NoRights: 7,
  Overloaded: 8,
  NoRealName: 9,
  BadVersion: 10,
  OutOfIp: 11,
} as const;

// Character creation
export const RESULT_CREATE_CHAR_OK = 0x00;
export const RESULT_CREATE_CHAR_FAILED = 0x01;
export const RESULT_CREATE_CHAR_DUP_NAME = 0x02;
export const RESULT_CREATE_CHAR_INVALID_NAME = 0x03;
export const RESULT_CREATE_CHAR_NO_MORE_SLOT = 0x04;
export const RESULT_CREATE_CHAR_BLOCKED = 0x05;
export const RESULT_CREATE_CHAR_NEED_PREMIUM = 0x06;

// Picking up an item from the ground
export const REPLY_GET_FIELDITEM_REPLY_OK = 0x00;
export const REPLY_GET_FIELDITEM_REPLY_NONE = 0x01;
export const REPLY_GET_FIELDITEM_REPLY_NO_RIGHT = 0x02;
export const REPLY_GET_FIELDITEM_REPLY_TOO_MANY = 0x03;

// Party rules, a bit set
export const PARTY_RULE_EXP_PER_PLAYER = 0x001;
export const PARTY_RULE_ITEM_TO_ORDER = 0x080;
export const PARTY_MEMBER_SUB = 0xff;

// Party replies
export const PARTY_REPLY_NOT_FOUND = 0x00;
export const PARTY_REPLY_BUSY = 0x01;
export const PARTY_REPLY_ACCEPT_MAKE = 0x02;
export const PARTY_REPLY_ACCEPT_JOIN = 0x03;
export const PARTY_REPLY_REJECT_JOIN = 0x04;
export const PARTY_REPLY_DESTROY = 0x05;
export const PARTY_REPLY_FULL_MEMBERS = 0x06;
export const PARTY_REPLY_INVALID_LEVEL = 0x07;
export const PARTY_REPLY_CHANGE_OWNER = 0x08;
export const PARTY_REPLY_CHANGE_OWNERnDISCONN = 0x09;
export const PAATY_REPLY_NO_CHARGE_TARGET = 0x0a;
export const PARTY_REPLY_SHARE_ENABLED = 0x0b;
export const PARTY_REPLY_SHARE_DISABLED = 0x0c;
export const PARTY_REPLY_BAN = 0x80;
export const PARTY_REPLY_DISCONNECT = 0x81;
export const PARTY_REPLY_REJOIN = 0x82;

// Party requests
export const PARTY_REQ_MAKE = 0x00;
export const PARTY_REQ_JOIN = 0x01;
export const PARTY_REQ_LEFT = 0x02;
export const PARTY_REQ_CHANGE_OWNER = 0x03;
export const PARTY_REQ_BAN = 0x81;

// Quest requests
export const TYPE_QUEST_REQ_ADD = 0x01;
export const TYPE_QUEST_REQ_DEL = 0x02;
export const TYPE_QUEST_REQ_DO_TRIGGER = 0x03;

// Quest replies
export const RESULT_QUEST_REPLY_ADD_SUCCESS = 0x01;
export const RESULT_QUEST_REPLY_ADD_FAILED = 0x02;
export const RESULT_QUEST_REPLY_DEL_SUCCESS = 0x03;
export const RESULT_QUEST_REPLY_DEL_FAILED = 0x04;
export const RESULT_QUEST_REPLY_TRIGGER_SUCCESS = 0x05;
export const RESULT_QUEST_REPLY_TRIGGER_FAILED = 0x06;
export const RESULT_QUEST_REPLY_UPDATE = 0x07;
export const RESULT_QUEST_REPLY_COMPLETE = 0x08;
export const RESULT_QUEST_REPLY_RESET = 0x09;
export const RESULT_QUEST_REPLY_DAILY_RESET = 0x0a;

// Quest rewards, and kinds of quest data
export const RESULT_QUEST_REWARD_ADD_ITEM = 0x01;
export const RESULT_QUEST_REWARD_REMOVE_ITEM = 0x02;
export const RESULT_QUEST_DATA_QUESTVAR = 0x00;
export const RESULT_QUEST_DATA_QUESTLOG = 0x01;

// Trade actions, the same in both directions
export const TRADE_ACTION_REQUEST = 0x00;
export const TRADE_ACTION_ACCEPT = 0x01;
export const TRADE_ACTION_CANCEL = 0x03;
export const TRADE_ACTION_LOCK = 0x04;
export const TRADE_ACTION_EXECUTE = 0x06;

// Passenger rides, the same in both directions: who asks drives, who accepts sits behind, and either may get off
export const RIDE_ACTION_REQUEST = 0x01;
export const RIDE_ACTION_ACCEPT = 0x02;
export const RIDE_ACTION_DENY = 0x03;
export const RIDE_ACTION_GETOFF = 0x04;

// Item modification, whatever its kind
export const MODIFY_ITEM_GEM_SUCCESS = 0x01;
export const MODIFY_ITEM_NO_SOCKET = 0x02;
export const MODIFY_ITEM_DEGEM_PERFECT = 0x05;
export const MODIFY_ITEM_DEGEM_IMPERFECT = 0x06;
export const MODIFY_ITEM_DISASSEMBLE_OK = 0x07;
export const MODIFY_ITEM_INVALID_ITEM = 0x08;
export const MODIFY_ITEM_NOT_ENOUGH_MONEY = 0x09;
export const MODIFY_ITEM_REFINE_SUCCESS = 0x10;
export const MODIFY_ITEM_REFINE_FAILED = 0x11;
export const MODIFY_ITEM_INVALID_MATERIAL = 0x12;
/** A chest was opened: the reply carries the rewards and the box's own slot. */
export const MODIFY_ITEM_CHEST_OK = 0x13;
export const MODIFY_ITEM_DRILL_SUCCESS = 0x20;
export const MODIFY_ITEM_DRILL_FAILED = 0x21;
export const MODIFY_ITEM_ALREADY_SOCKETED = 0x23;

// What onlookers play for a finished modification
export const MODIFY_DONE_GEM = 0;
export const MODIFY_DONE_SUCCESS = 1;
export const MODIFY_DONE_FAILED = 2;

// Crafting refused before any roll
export const CRAFT_STATUS_NOT_ENOUGH_RESOURCE = 0x02;
export const CRAFT_STATUS_BAD_MATERIALS = 0x03;
export const CRAFT_STATUS_NO_SKILL = 0x05;

// Personal stalls
/** A stall opened; every player hears it. */
export const VENDNOTIFY_SHOP_OPEN = 0x00;
/** The stall's owner alone hears of sales and purchases. */
export const VENDNOTIFY_SOLD = 0x01;
export const VENDNOTIFY_BOUGHT = 0x02;
/** Asks for, and answers with, the set-up of the character's last stall. */
export const VENDNOTIFY_SETUP = 0x03;
/** Asks to log out and leave the stall standing; answered with a result byte. */
export const VENDNOTIFY_OFFLINE = 0x04;
