// The ids of cooldown records (player/goods/cooldowns.h). "And a tier" means that the digits of a second
// number follow: 602 and tier 2 give 6022.
#pragma once

// --- items and the mall ---
constexpr int COOL_EVENT_ITEM_LIMIT = 301;     // and a row of the mall: bought so often (Flag1)
constexpr int COOL_EVENT_ITEM_TIME_SALE = 302; // and a row of the mall: on sale until its end
constexpr int COOL_EVENT_ITEM_NUM_USE = 303;   // and a gift: this pack was bought
constexpr int COOL_ITEM_BUY_DISCHARGE = 630;   // and an item: its discount was used
constexpr int COOL_ITEM_USE_NUM = 862;         // the star battle's charge this week (Flag1)
constexpr int COOL_EVENT_ADDTIMES = 8621;      // today's free point was added to the star battle's charge

// --- energy ---
constexpr int COOL_EVENT_SEND_STAMINA = 401;         // given to friends today (Flag1)
constexpr int COOL_EVENT_RECEIVE_STAMINA = 402;      // got from friends today (Flag1)
constexpr int COOL_ACCEPT_POWER = 403;               // whether gifts are welcome (Flag1)
constexpr int COOL_EVENT_INFINITE_STAMINA = 501;     // levels cost none, by the server
constexpr int COOL_EVENT_STAMINA_BUY_INFINITE = 502; // levels cost none, bought

// --- payments ---
constexpr int COOL_EVENT_SM_PAY_LIMIT = 601;        // the day's payments by text message (Flag1)
constexpr int COOL_EVENT_IS_GET_FIRST_CHARGE = 602; // and a tier: its first-purchase gift was taken
constexpr int COOL_EVENT_SM_PAY_WEEK_LIMIT = 603;   // the week's payments by text message
constexpr int COOL_EVENT_APPSTORE = 860;            // the reward for rating this version (Flag1)
// And a pack: bought once; Flag1 is 1 with its bonus.
constexpr int COOL_EVENT_HAVE_BUY_GOLD_FIRST_CHARGE = 927;
constexpr int COOL_EVENT_NOADS = 928;   // something was bought: no more ads
constexpr int COOL_EVENT_PAYMENT = 929; // and a payment: see rules/shop/purchases.h

// --- membership ---
constexpr int COOL_EVENT_BUY_VIP1 = 801;
constexpr int COOL_EVENT_BUY_VIP2 = 802;
constexpr int COOL_EVENT_FREE_VIP2 = 803;
constexpr int COOL_EVENT_VIP0_REWARD_TIME = 810;
constexpr int COOL_EVENT_VIP1_REWARD_TIME = 811;
constexpr int COOL_EVENT_VIP2_REWARD_TIME = 812;
constexpr int COOL_EVENT_VIP1_GOLD_1ST = 8112;  // the first reward was taken
constexpr int COOL_EVENT_VIP2_FREE_ITEM = 8121; // and a slot: the day's free booster was used

// --- the day ---
constexpr int COOL_EVENT_DAY_MISSION = 9111; // levels played for it
constexpr int COOL_EVENT_DAY_REWARD = 9112;
constexpr int COOL_EVENT_DAY_EXREWARD = 9113;

// --- video ads ---
constexpr int COOL_EVENT_ADS_DAILY = 1101;
constexpr int COOL_EVENT_ADS_STAMINA = 1103;
constexpr int COOL_EVENT_ADS_REWARD_DAILY = 1102;
constexpr int COOL_EVENT_ADS_INGAME = 1104;
constexpr int COOL_EVENT_ADS_INGAME_REWARD = 1105;

// --- the world map ---
constexpr int COOL_EVENT_TIMEUP_UNLOCK = 701; // a gate opens by itself when this ends
constexpr int COOL_PLAYER_HELP_UNLOCK = 1002; // friends who helped to open a gate
constexpr int COOL_JUMP_MAP = 1003;           // levels to skip (Flag1)
constexpr int COOL_JUMP_TIME = 1004;

// --- events ---
constexpr int COOL_STARWAR = 612;              // plays left today in the star battle (Flag1)
constexpr int COOL_STARWAR_LEVEL_REWARD = 613; // and a tier
constexpr int COOL_STARWAR_FRIEND_REWARD = 614;
constexpr int COOL_STARWAR_GLOBAL_REWARD = 615;
constexpr int COOL_STARWAR_FREETIME = 616;
constexpr int COOL_WEEKENDACT = 712;              // plays left today on the monster road (Flag1)
constexpr int COOL_WEEKENDACT_SCORE_REWARD = 713; // and a step
constexpr int COOL_WEEKENDACT_COIN_REWARD = 714;  // and a step
constexpr int COOL_WEEKENDACT_FRIEND_REWARD = 715;
constexpr int COOL_ROOKIE_WEEKACT = 716; // its guide is done
constexpr int COOL_EVENT_SENDFLOWER = 861;
constexpr int COOL_EVENT_ACTIVITY_GIFT = 930;
constexpr int COOL_EVENT_ACTIVITY_GIFT_LASTDAY = 931;
constexpr int COOL_EVENT_SPRING_FESTIVAL = 940;
constexpr int COOL_EVENT_SPRING_REWARD = 941;

// --- heroes and equipment: see rules/cards/heroes.h and rules/cards/equipment.h ---
constexpr int COOL_CARD_LEVELS = 1401; // and a card's slot: its skill level (Flag1) and health level (Flag2)
constexpr int COOL_BASIC_LEVELS = 1402;
constexpr int COOL_ITEMS_WORN = 1403;
constexpr int COOL_ITEM_DRAWS = 1404;

// --- other ---
constexpr int COOL_ACHIEVE_AWARD = 333; // and an achievement
constexpr int COOL_WEXIN_AWARD = 5408;
constexpr int COOL_EVENT_SHARE_AWARD = 951;
constexpr int COOL_EVENT_UPDATE_VERSION = 952; // the version of the last update reward (Flag1)
