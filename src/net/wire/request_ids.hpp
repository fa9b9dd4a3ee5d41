// The ids of the game's requests. An answer starts with the id of its request.
#pragma once

#include <cstdint>

namespace Orvessa::Keepwright {

enum class RequestsID : std::int32_t {
    // The base game.
    AUTH = 1,
    SYNC = 2,
    BUILD = 3,
    REPLACE = 4,  ///< move a building
    COLLECT = 5,
    PREUPGRADE = 6,
    UPGRADE = 7,
    INSTANTBUILD = 8,
    TRAIN = 9,
    CANCELTRAIN = 10,
    BATTLEFIND = 11,
    BATTLESTART = 12,
    BATTLEFRAME = 13,
    BATTLEEND = 14,
    OPENCLAN = 15,
    GETCLANS = 16,
    JOINCLAN = 17,
    LEAVECLAN = 18,
    EDITCLAN = 19,
    CREATECLAN = 20,
    OPENWAR = 21,
    STARTWAR = 22,
    CANCELWAR = 23,
    WARSTARTED = 24,  ///< answer only
    WARATTACK = 25,
    WARREPORTLIST = 26,
    WARREPORT = 27,
    JOINREQUESTS = 28,
    JOINRESPONSE = 29,
    GETCHATS = 30,
    SENDCHAT = 31,
    SENDCODE = 32,
    CONFIRMCODE = 33,
    EMAILCODE = 34,
    EMAILCONFIRM = 35,
    LOGOUT = 36,
    KICKMEMBER = 37,
    BREW = 38,
    CANCELBREW = 39,
    RESEARCH = 40,
    PROMOTEMEMBER = 41,
    DEMOTEMEMBER = 42,
    SCOUT = 43,
    BUYSHIELD = 44,
    BUYGEM = 45,
    BYUGOLD = 46,
    REPORTCHAT = 47,
    PLAYERSRANK = 48,
    BOOST = 49,
    BUYRESOURCE = 50,
    BATTLEREPORTS = 51,
    BATTLEREPORT = 52,
    RENAME = 53,

    // The hero extension.
    STATE = 100,
    EQUIP = 101,
    UNEQUIP = 102,
    SECTUP = 103,
    PVEOPEN = 104,    ///< open a stronghold
    PVERESULT = 105,  ///< answer only
    SECTCHOOSE = 106,
    SKILLUP = 107,
    LEARN = 108,
    MANUALBUY = 109,
    GARRISON = 110,
    FORMATION = 111,
    GATE = 112,
    LOADOUT = 113,
    CMDACK = 114,  ///< answer only: the verdicts on hero commands
    INV = 115,     ///< the bag and the item shop
    BANDIT = 116,
    REMOVEWALL = 117,
    BAOCAC = 118,  ///< the premium shop
    TROOPLAB = 119,
    DAILY = 120,
    MARKET = 121,
    TRADE = 122,
    RAO = 123,  ///< the market's notice board
    PM = 124,   ///< private messages
    ACCOUNT = 125,
    GUILDWAR = 126,
    VERSION = 127,
    REDEEM = 128,  ///< gift codes
    TREE = 129,    ///< the decoration tree
    ROOM_JOIN = 130,
    ROOM_INPUT = 131,
    ROOM_SNAP = 132,  ///< answer only
    ROOM_PING = 133,
    ROOM_LOG = 134,
    ROOM_LEAVE = 135,
    ROOM_JOINED = 136,  ///< answer only
    ROOM_CMD = 137,
    PARTY = 138,
    QUEUE = 139,
    TCHAT = 140,  ///< a room's team chat
    ROTATE = 141,
    FORGE = 142,
    TOWER = 143,
    TIENTRANG = 144,  ///< the money exchange
    REVENGE = 145,
    FRIENDS = 146,
    CANCELBUILD = 147,
};

/// What a request `ACCOUNT` asks for: its first field.
enum class AccountOperation : std::int32_t {
    REGISTER = 1,
    LOGIN = 2,
    LINK = 3,
    CHANGEPASS = 4,
    LOGOUT = 5,
    STATUS = 6,
    EMAIL_SEND = 7,
    EMAIL_CONFIRM = 8,
    RECOVER_SEND = 9,
    RECOVER_CONFIRM = 10,
    REVOKE_OTHERS = 11,
    DELETE = 12,
};

}  // namespace Orvessa::Keepwright
