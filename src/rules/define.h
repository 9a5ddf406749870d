// Numbers that the whole game, its stored files and its servers agree on.
#pragma once

// Levels of the map, and those of the events.
constexpr int MIN_MAPID = 1001;
constexpr int MAX_MAPID = 1370;
constexpr int MIN_ACTID = 10001;
constexpr int MAX_ACTID = 10005;
constexpr int weekday_level = 10001; // never ends
constexpr int weekend_level = 10002;
constexpr int first_festival_level = 10003;
constexpr int last_festival_level = 10005;
constexpr int GATE_WAY_MAX = 20; // levels on one page of the map

// A second line of levels, for which there is room in the records. It is empty: it ends before it begins.
constexpr int MIN_MAPID_SECOND = 5001;
constexpr int MAX_MAPID_SECOND = 5000;

constexpr int PTYPE_GAME_MODE_NEW_PVE = 1;     // a level of the map
constexpr int PTYPE_GAME_MODE_PVE_Endless = 2; // a level of an event

constexpr int PLATFORM_UNKNOWN = 0;
constexpr int PLATFORM_IOS = 1;
constexpr int PLATFORM_ANDROID = 2;

constexpr int LOGIN_TYPE_GUEST = 0;
constexpr int LOGIN_TYPE_WECHAT = 2;
constexpr int LOGIN_TYPE_FACEBOOK = 3;

constexpr int SERVICE_WORLDSERVER = 5; // to whom a message goes; account service and gate are 0

// The results of a request to skip a level.
constexpr int TYPE_JUMPMAP_MOST = 1;
constexpr int TYPE_JUMPMAP_CODETIME = 2;
constexpr int TYPE_JUMPMAP_MUSTGATEOPEN = 3;
constexpr int TYPE_JUMPMAP_SUCCESS = 4;
constexpr int TYPE_JUMPMAP_OTHER = 5;
constexpr int TYPE_JUMPMAP_READY = 6;
constexpr int TYPE_JUMPMAP_MUSTOPENALL = 7;
constexpr int TYPE_JUMPMAP_MONEYNOT = 8;
