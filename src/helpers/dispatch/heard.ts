/**
 * Every event that the game hears, with its handler, in the order of subscription. A handler is given the event's record
 * and the session; one that only passes a record on to a model stands here.
 */

import { MSG_TYPE } from '../chat/GCM';
import * as duel from './arena/duel';
import * as throne from './arena/kingOfTheDragon';
import * as tournament from './arena/lastManStanding';
import * as contents from './bag/contents';
import * as equipment from './bag/equipment';
import { onPickup } from './bag/pickup';
import * as achievements from './character/achievements';
import * as growth from './character/growth';
import * as training from './character/training';
import * as chat from './chat';
import * as health from './combat/health';
import * as melee from './combat/melee';
import * as statuses from './combat/statuses';
import { onCombatStop } from './combat/stopEventCombat';
import * as clan from './company/clan';
import * as friends from './company/friends';
import * as party from './company/party';
import * as craft from './craft';
import * as escort from './escorts/dragonEgg';
import * as courier from './escorts/eggCourier';
import * as chance from './fair/chance';
import * as floor from './fair/floorGames';
import * as pets from './pets/pets';
import * as riding from './pets/riding';
import * as quests from './quests';
import * as bossHunt from './seasons/bossHunt';
import * as daily from './seasons/daily';
import * as season from './seasons/season';
import * as casts from './skills/casts';
import * as compensation from './trade/compensation';
import * as exchange from './trade/exchange';
import * as itemMall from './trade/itemMall';
import { setAccountBalances } from './trade/setAccountBalances';
import * as stallNews from './trade/stallNews';
import * as stalls from './trade/stalls';
import * as storage from './trade/storage';
import * as unionShop from './trade/unionShop';
import type { Handlers, WorldEvents, ZoneEvents } from './types';
import * as movement from './zone/movement';
import { snapPosition } from './zone/snapPosition';
import * as spawns from './zone/spawns';
import { onTeleport } from './zone/teleport';

/**
 * The key is the event's name, and the value is called with the record first and the session
 * second, so a handler that needs no session simply takes one parameter. Entries that call a
 * function here, such as `chat.onChannel(MSG_TYPE.SHOUT)`, run once while the table is built, and
 * what they return is the handler. Some handlers stand under several names: `onCombatStop` answers
 * the stop events of six features, and `snapPosition` the position events of four.
 */
export const FROM_ZONE: Handlers<ZoneEvents> = {
  // What the player has
  inventory_data: contents.onBag,
  skill_data: training.onSkillList,
  inventory_update_slots: contents.onSlots,
  shop_result: contents.onPayment,
  repair_result: contents.onPayment,
  storage_list: storage.onList,
  storage_ruze: storage.onMoney,
  // The player is taken from the session when the event comes, not when the table is built, so the
  // table itself holds on to no player or inventory. Only the slot goes on to the inventory.
  identify_result: ({ combinedSlot }, { player }) => player.inventory.setAppraised(combinedSlot),
  craft_result: craft.onCrafted,
  craft_status: craft.onCraftRefused,
  modify_item_result: craft.onModified,
  modify_item_done: craft.onOthersWork,
  // Money also comes with `storage_ruze` and `trade_ruze`, but those go to handlers of their own;
  // this one goes straight to the player's inventory.
  ruze_sync: ({ money }, { player }) => player.inventory.setMoney(money),
  exp_coupon: contents.onBonusTime,
  // The models named without an import, like this one, are globals. The arrow puts off looking the
  // name up until an event comes; a bare `PvpProfile.update` would be read while this module
  // loads, and would lose its `this` when called.
  pvp_profile: (profile) => PvpProfile.update(profile),
  pvm_policy: (policy) => PvmPolicy.applyFromServer(policy),

  // Who is in the zone, and where
  spawn_npc: spawns.onVillager,
  spawn_char: spawns.onPlayer,
  spawn_mob: spawns.onMonster,
  dropitem: spawns.onDrop,
  pickup_item: onPickup,
  event_status: spawns.onEventVariable,
  obj_remove: spawns.onRemove,
  teleport: onTeleport,
  // The session handles its own end, so it is passed whole here instead of being taken apart for
  // its player.
  exit: (exit, session) => session.exit(exit),
  obj_moveto: movement.onMove,
  obj_stop: movement.onStop,
  obj_attack: melee.onAttack,

  // Skills, stances and blows
  self_skill: casts.onSelfCast,
  target_skill: casts.onTargetCast,
  obj_speed: movement.onSpeed,
  obj_stance: movement.onStance,
  damage: melee.onDamage,
  skill_damage: casts.onSkillBlow,
  skill_effect: casts.onSkillEffect,
  set_hp: health.onHealth,
  char_hpmp_info: health.onRefresh,

  // Growth and chat
  set_xp: growth.onExperience,
  level_up: growth.onLevelUp,
  legend_state: growth.onLegend,
  legend_badge: growth.onLegendBadge,
  ability_update: growth.onAbility,
  add_stat_reply: training.onStatRaised,
  reset_book_result: training.onReset,
  skill_learn_reply: training.onSkillLearned,
  skill_level_up_reply: training.onSkillRaised,
  chat_say: chat.onSay,
  chat_whisper: chat.onWhisper,
  chat_party: chat.onParty,

  // The party, and the account's standing
  party_req: party.onInvitation,
  party_reply: party.onReply,
  party_member: party.onRoster,
  party_level: party.onLevel,
  party_member_update: party.onConditions,
  // The rule belongs to the player's own party, while the finder's entries below go to the global
  // `PartyFinder`, which needs no session.
  party_rule: ({ rule }, { player }) => player.party.setRule(rule),
  party_item: party.onLoot,
  party_finder_list: ({ listings }) => PartyFinder.setListings(listings),
  // The record is spread into three positional arguments, so their order must match the parameters
  // of `setState`.
  party_finder_state: ({ published, waiting, comment }) => PartyFinder.setState(published, waiting, comment),
  party_finder_applicant: party.onApplicant,
  party_finder_result: party.onApplicationResult,
  achievement_list: achievements.onList,
  achievement_claimed: achievements.onClaimed,
  achievement_claimed_all: achievements.onAllClaimed,
  achievement_unlocked: achievements.onUnlocked,
  // The first argument is the place of the diamonds, as the call for the pet shop's catalogue
  // shows. This record brings reward points alone, so `undefined` keeps that place and the points
  // stay second.
  reward_balance: ({ rewardPoints }) => setAccountBalances(undefined, rewardPoints),
  rankings_board: (board) => Rankings.updateBoard(board),

  // The staff's look-ups
  itemtrack_gmlevel: ({ gmLevel }, { player }) => player.itemTracker.setGmLevel(gmLevel),
  // The answers to a look-up go in whole, each kind through its own setter of the tracker. Only
  // the staff level above is unpacked first.
  itemtrack_item: (answer, { player }) => player.itemTracker.setItem(answer),
  itemtrack_char: (answer, { player }) => player.itemTracker.setChar(answer),
  itemtrack_find: (answer, { player }) => player.itemTracker.setFind(answer),
  itemtrack_suspicious: (answer, { player }) => player.itemTracker.setSuspicious(answer),
  // That nothing was found is told by the event itself, so the record is ignored and the setter
  // takes no argument.
  itemtrack_notfound: (_, { player }) => player.itemTracker.setNotFound(),
  // The points tracker is a separate object from the item tracker and is given its own staff
  // level, so one level event does not serve for both.
  pointstrack_gmlevel: ({ gmLevel }, { player }) => player.pointsTracker.setGmLevel(gmLevel),
  pointstrack_account: (answer, { player }) => player.pointsTracker.setAccount(answer),
  pointstrack_top: (answer, { player }) => player.pointsTracker.setTop(answer),
  pointstrack_history: (answer, { player }) => player.pointsTracker.setHistory(answer),
  pointstrack_notfound: (_, { player }) => player.pointsTracker.setNotFound(),

  // Events, pets and games
  event_state: daily.onDailyEvents,
  earthquake_event: daily.onEarthquake,
  // The roster goes straight into the model, while the ranking, the rage and the result pass
  // through the `bossHunt` module. The same split runs through the features below: an arrow where
  // the model alone is concerned, a named handler elsewhere.
  boss_hunt_state: (roster) => BossHunt.updateState(roster),
  boss_hunt_ranking: bossHunt.onRanking,
  boss_hunt_rage: bossHunt.onRage,
  boss_hunt_result: bossHunt.onResult,
  season_state: season.onState,
  // Points and board are applied to the model apart from `season_state`, which has its own
  // handler, so a change to that handler does not reach these two.
  season_points: (points) => SeasonEvent.applyPoints(points),
  season_quest: season.onQuest,
  season_exchange: season.onExchange,
  season_board: (board) => SeasonEvent.applyBoard(board),
  courier_state: courier.onState,
  // Offer, peers, carry and ground are four records with four methods of the same model. Each is
  // applied as it comes, and nothing here waits for another of them.
  courier_offer: (offer) => EggCourier.applyOffer(offer),
  courier_fx: courier.onFx,
  courier_peers: (peers) => EggCourier.applyPeers(peers),
  courier_carry: (carry) => EggCourier.applyCarry(carry),
  courier_ground: (ground) => EggCourier.applyGround(ground),
  courier_result: courier.onPaid,
  courier_refuse: courier.onRefused,
  lms_state: tournament.onState,
  lms_result: tournament.onResult,
  lms_denied: tournament.onDenied,
  // Server and tier go in as two positional arguments, in this order.
  lms_crown: ({ serverId, tier }) => LastManStanding.setCrown(serverId, tier),
  lms_combat_stop: onCombatStop,
  egg_state: escort.onState,
  egg_layout: (layout) => DragonEgg.setLayout(layout),
  egg_fx: escort.onFx,
  // Unlike `lms_result`, which has a handler in its module, this result goes to the model only.
  // Anything more that should happen at the end of the event needs a named handler here.
  egg_result: (result) => DragonEgg.setResult(result),
  egg_denied: escort.onDenied,
  egg_refuse: escort.onRefused,
  egg_position: snapPosition,
  egg_stop: onCombatStop,
  kotd_state: throne.onState,
  // Queue, ready check, result and call each replace no more than their own setter covers; the
  // state of the event comes by `kotd_state`.
  kotd_queue: (queue) => KingOfTheDragon.setQueue(queue),
  kotd_ready: (check) => KingOfTheDragon.setReady(check),
  kotd_fx: throne.onFx,
  kotd_result: (result) => KingOfTheDragon.setResult(result),
  kotd_denied: throne.onDenied,
  kotd_position: snapPosition,
  kotd_stop: onCombatStop,
  kotd_watch_state: (state) => KingOfTheDragon.setWatchState(state),
  kotd_watch_list: (list) => KingOfTheDragon.setWatchList(list),
  // Of the end of watching only the reason is passed on. The watch state and the watch list have
  // setters of their own above.
  kotd_watch_end: ({ reason }) => KingOfTheDragon.endWatch(reason),
  kotd_call: (call) => KingOfTheDragon.setCall(call),
  tow_state: floor.onTugState,
  // A push goes to the model by itself, without passing through the handler of `tow_state`.
  tow_push: (push) => TugOfWar.setPush(push),
  tow_modifier: floor.onTugModifier,
  tow_result: (result) => TugOfWar.setResult(result),
  tow_denied: floor.onTugDenied,
  tow_position: snapPosition,
  tow_combat_stop: onCombatStop,
  rlgl_state: floor.onRaceState,
  rlgl_light: floor.onLight,
  rlgl_result: (result) => RedLight.setResult(result),
  rlgl_denied: floor.onRaceDenied,
  rlgl_position: snapPosition,
  rlgl_stop: onCombatStop,
  rlgl_out: floor.onOut,
  duel_state: duel.onState,
  duel_invite: duel.onInvite,
  duel_result: duel.onResult,
  duel_denied: duel.onDenied,
  pet_state: pets.onState,
  // The whole pouch goes to the model without a word in the chat. A change of one slot goes to
  // `onPouchSlot` instead, which also tells what was picked up.
  pet_pouch: (pouch) => Pet.updatePouch(pouch),
  pet_pouch_slot: pets.onPouchSlot,
  pet_emote: pets.onTrick,
  pet_cosmetic: pets.onCostume,
  pet_explore_result: pets.onHome,
  // Only the level is unpacked; the rest of the pet's condition comes with `pet_state`, which also
  // sets the timer for a trip.
  pet_access: ({ accessLevel }) => Pet.setAccessLevel(accessLevel),
  pet_shop: pets.onCatalogue,
  mount_state: riding.onStable,
  mount_riding: riding.onRiding,
  lotto_state: chance.onLottoState,
  lotto_result: chance.onLottoResult,
  lotto_draw: chance.onLottoDraw,
  luckyspin_state: (state) => LuckySpinData.updateState(state),
  luckyspin_result: chance.onWheelResult,
  slotmachine_state: chance.onSlotState,
  slotmachine_result: chance.onSlotResult,

  // Quests, gear, company and trade
  quest_vars: ({ vars }, { player }) => player.quests.setVars(vars),
  // This sets the list of quests from the server. `closeUp` in the quests module calls the same
  // `setQuests` after an abandoned quest, so both ways of changing the log meet in that method.
  quest_log: (state, { player }) => player.quests.setQuests(state.quests),
  // The list of quest items is set here. `questitem_reward` below only tells of what was earned or
  // lost and changes no list.
  questitem_list: ({ items }, { player }) => player.quests.setItems(items),
  questitem_reward: quests.onItemReward,
  // Only the daily log is taken out of the completion data.
  quest_completion_data: ({ dailyLog }, { player }) => player.quests.setDailyLog(dailyLog),
  quest_reply: quests.onReply,
  cart_fuel: riding.onFuel,
  char_equip_item: equipment.onEquip,
  char_ammo: equipment.onAmmunition,
  trade_action: exchange.onAction,
  trade_item: exchange.onItem,
  trade_ruze: exchange.onMoney,
  shop_open: stalls.onOpen,
  shop_close: stalls.onClose,
  shop_contents: stalls.onContents,
  shop_stock: stalls.onStock,
  vend_setup: stalls.onSavedSetup,
  vend_notify: stallNews.onNotice,
  vend_offline_log: stallNews.onOfflineLog,
  // Items and the right to withdraw are set in one call, so the storage is not given a new list
  // without the right that came with it.
  clan_storage_list: ({ items, canWithdraw }, { player }) => player.clanHouse.setStorage(items, canWithdraw),
  clan_storage_denied: ({ reason }, { player }) => player.clanHouse.storageDenied(reason),
  clan_event_status: (status, { player }) => player.clanHouse.setEventStatus(status),
  clan_event_denied: ({ reason }, { player }) => player.clanHouse.eventDenied(reason),
  // The end of a clan event brings two values, while a refusal of one, just above, brings the
  // reason alone.
  clan_event_ended: ({ reason, bestCleared }, { player }) => player.clanHouse.eventEnded(reason, bestCleared),
  clan_war_state: (state) => ClanWar.updateState(state),
  // Only the reason reaches the model. The stop of fighting in a clan war is a separate event with
  // the shared `onCombatStop`.
  clan_war_denied: ({ reason }) => ClanWar.denied(reason),
  clan_war_combat_stop: onCombatStop,
  compensation_status: compensation.onStatus,
  compensation_result: compensation.onResult,
  invite_info: (reply) => InviteData.update(reply),
  // This event has no content to store: it is passed on as `paid` to whoever listens to
  // `InviteData`. The reply to `invite_info` goes through `update` instead.
  invite_paid: () => InviteData.emit('paid'),

  // The item mall and the union shop
  itemmall_catalog: itemMall.onCatalog,
  // The player's items in the mall belong to `player.itemMall`, as does the wish list below; the
  // catalogue goes through its own handler.
  itemmall_list: ({ items }, { player }) => player.itemMall.setItems(items),
  itemmall_take: itemMall.onTaken,
  itemmall_bought: itemMall.onBought,
  itemmall_gemsold: itemMall.onGemsSold,
  itemmall_locked: itemMall.onLocked,
  wish_list: ({ wishes }, { player }) => player.itemMall.setWishList(wishes),
  unionshop_catalog: unionShop.onCatalog,
  unionshop_bought: unionShop.onBought,
  ride_request: riding.onOffer,
  ride_accepted: riding.onSeated,
  ride_ended: riding.onRideEnded,

  // What else the features hear
  ride_denied: riding.onDeclined,
  cart_part_changed: riding.onCartPart,
  obj_motion: movement.onMotion,
  status_refresh: statuses.onRefresh,
  chat_shout: chat.onChannel(MSG_TYPE.SHOUT),
  chat_trade: chat.onChannel(MSG_TYPE.TRADE),
  chat_union: chat.onChannel(MSG_TYPE.ALLY),
};

/**
 * The second table serves the world connection, with handlers of the same shape as in `FROM_ZONE`.
 * No event name stands in both tables, so where a name is listed decides on which connection it is
 * heard: party chat comes from the zone, clan chat from the world.
 */
export const FROM_WORLD: Handlers<WorldEvents> = {
  messenger_chat: friends.onMessage,
  // The list goes in whole, while the two entries below change one friend at a time, found by the
  // id.
  friend_list: (list, { player }) => player.friends.setList(list.friends),
  friend_added: ({ id, name }, { player }) => player.friends.add(id, name),
  friend_status: ({ id, online }, { player }) => player.friends.setStatus(id, online),
  friend_request: friends.onRequest,
  friend_refused: friends.onRefused,
  friend_not_found: friends.onNotFound,
  clan_info: clan.onInfo,
  clan_created: clan.onCreated,
  clan_invited: clan.onInvited,
  clan_invite_refused: clan.onInviteRefused,
  // The event says all there is to say, so the record is not used.
  clan_full: (_record, { player }) => player.clan.clanFull(),
  clan_members: ({ members }, { player }) => player.clan.setMembers(members),
  // Shares `updateMember` with the change of rank below, but only this entry passes `true` as the
  // second argument. The two cannot be merged without losing that difference.
  clan_member_status: ({ member }, { player }) => player.clan.updateMember(member, true),
  clan_member_rank: ({ member }, { player }) => player.clan.updateMember(member),
  clan_member_levelup: ({ name, level, job }, { player }) => player.clan.updateMemberLevel(name, level, job),
  clan_member_joined: ({ name, inviterName }, { player }) => player.clan.memberJoined(name, inviterName),
  // The arrow exists for the third argument. `clan_member_left` calls the same `onLeft` with
  // record and session only, so there the reason is `undefined`.
  clan_member_kicked: (member, session) => clan.onLeft(member, session, 'kicked'),
  clan_member_left: clan.onLeft,
  // This is the player's own rank; the rank of a member comes as `clan_member_rank`, with the
  // member's record.
  clan_rank_changed: ({ rank }, { player }) => player.clan.setSelfRank(rank),
  clan_news: ({ news }, { player }) => player.clan.setNews(news),
  clan_leveled_up: ({ grade }, { player }) => player.clan.levelUp(grade),
  // Skills and their enabled state go in together, in this order.
  clan_skills: ({ skills, enabled }, { player }) => player.clan.setSkills(skills, enabled),
  clan_quest: clan.onQuest,
  clan_house_state: clan.onHouse,
  clan_disorganized: clan.onDisorganized,
  chat_clan: chat.onChannel(MSG_TYPE.CLAN),
  chat_server: chat.onAllWorlds,
  announce_world: chat.onAnnouncement,
};
