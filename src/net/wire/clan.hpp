// The messages of clans and their wars. Requests that name a single clan, player or war carry its
// id as a long; `GETCLANS` carries a page.
#pragma once

#include "data/battle_report.hpp"
#include "data/clan.hpp"
#include "net/wire/message.hpp"

namespace Orvessa::Keepwright {

// ---- Looking at a clan

struct OpenClanRequest {
    std::int64_t unused = 0;
    std::int64_t clan = 0;  ///< 0 is the player's own

    static auto Fields(auto& request) { return std::tie(request.unused, request.clan); }
};

struct OpenClanAnswer {
    bool found = false;
    std::optional<Data::Clan> clan;
    std::optional<std::vector<Data::ClanMember>> warMembers;  ///< only during a war

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.found);
        if (answer.found) {
            pass(answer.clan);
            if (answer.clan->war.id >= 1) {
                pass(answer.warMembers);
            }
        }
    }
};

// ---- Founding, joining and leaving

/// `CREATECLAN` and `EDITCLAN`.
struct ClanCharter {
    std::string name;  ///< in Base64
    std::int32_t minTrophies = 0;
    std::int32_t minTownHallLevel = 0;
    std::int32_t pattern = 0;
    std::int32_t background = 0;
    std::string patternColor;
    std::string backgroundColor;
    std::int32_t joinType = 0;  ///< a `Data::ClanJoinType`

    static auto Fields(auto& charter) {
        return std::tie(charter.name, charter.minTrophies, charter.minTownHallLevel,
                        charter.pattern, charter.background, charter.patternColor,
                        charter.backgroundColor, charter.joinType);
    }
};

/// The answer to a `ClanCharter`.
enum class CharterStatus {
    Invalid = 0,
    Done = 1,
    InAClan = 2,     ///< when founding
    NotAllowed = 2,  ///< when editing
    TooSoon = 3,
    NoSilver = 4,
    HallTooLow = 5,
    BadName = 6,
    NameTaken = 7,
    RudeName = 9,
};

/// The answer to `JOINCLAN`.
enum class JoinStatus {
    Joined = 1,
    InAClan = 2,
    TooSoon = 3,
    BelowRequirements = 4,
    NoSuchClan = 5,
    Full = 6,
    Closed = 7,
    Requested = 8,
    RequestedBefore = 9,
};

/// The answer to `LEAVECLAN`.
enum class LeaveStatus { InNoClan = 0, Left = 1, AtWar = 2 };

/// `JOINRESPONSE`: an officer's verdict on an applicant.
struct JoinDecision {
    std::int64_t request = 0;
    bool accept = false;

    static auto Fields(auto& decision) { return std::tie(decision.request, decision.accept); }
};

/// `PROMOTEMEMBER` and `DEMOTEMEMBER`: one step from the rank that the officer has seen. It may
/// have changed since. Older clients name no rank.
struct RankStep {
    std::int64_t member = 0;
    std::int32_t seen = 0;  ///< a `Data::ClanRank`

    static auto Fields(auto& step) { return std::tie(step.member, step.seen); }
};

/// The answer to `KICKMEMBER`, `PROMOTEMEMBER` and `DEMOTEMEMBER`, and the notice to that member.
struct MemberAnswer {
    static constexpr std::int32_t kRefused = 0;
    static constexpr std::int32_t kDone = 1;
    static constexpr std::int32_t kHappenedToYou = -1;  ///< in the notice

    std::int64_t member = 0;
    std::int32_t response = kRefused;
    std::string officer;  ///< who did it, in the notice

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.member, answer.response);
        if (answer.response == kHappenedToYou) {
            pass(answer.officer);
        }
    }
};

// ---- Wars

/// The answer to `WARREPORT`.
struct WarReportAnswer {
    bool found = false;
    std::optional<Data::ClanWarData> war;

    static void Fields(auto& answer, const auto& pass) {
        pass(answer.found);
        if (answer.found) {
            pass(answer.war);
        }
    }
};

}  // namespace Orvessa::Keepwright
