/*
 * Answers the requests to found, edit, open and list clans, and builds the clan records that
 * players see. For founding and editing, ReadSettings turns the packet into settings, Judge cleans
 * the name and checks the choices, and only then does Found or Edit store anything. For viewing,
 * ClanRecord gathers a clan with its war and a MemberRecord for each member. DescribeMembership
 * adds the clan fields to a player's own description.
 */
#include "server/clan/charter.hpp"

#include <algorithm>
#include <cctype>
#include <ranges>

#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "net/wire/clan.hpp"
#include "server/accounts/rules.hpp"
#include "server/clan/members.hpp"
#include "server/clan/wars.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

// Only translates: the name is decoded, and nothing is checked until Judge. The join type may hold
// a number outside its enum at this point.
Data::Clan ReadSettings(Packet& packet) {
    const auto charter = ReadLayout<ClanCharter>(packet);
    Data::Clan settings;
    settings.name = Data::DecodeString(charter.name);
    settings.minTrophies = charter.minTrophies;
    settings.minTownhallLevel = charter.minTownHallLevel;
    settings.pattern = charter.pattern;
    settings.background = charter.background;
    settings.patternColor = charter.patternColor;
    settings.backgroundColor = charter.backgroundColor;
    settings.joinType = static_cast<Data::ClanJoinType>(charter.joinType);
    return settings;
}

// Exactly six hex digits without a leading sign: "a1B2c3" passes, "#a1B2c3" does not. The digits
// are taken as unsigned char because isxdigit is undefined for negative values.
bool IsColor(std::string_view text) {
    constexpr std::size_t kDigits = 6;
    return text.size() == kDigits &&
           std::ranges::all_of(text, [](unsigned char digit) { return std::isxdigit(digit) != 0; });
}

/// Whether the form could have given these.
bool AreChoicesValid(const ClanRules& rules, const Data::Clan& settings) {
    // Turned back into a number so that values outside the enum can be refused: -1, 0 and 1 pass.
    const int joinType = static_cast<int>(settings.joinType);
    return settings.minTrophies >= 0 && settings.minTrophies <= rules.mostTrophiesAsked &&
           settings.minTownhallLevel >= 0 && settings.minTownhallLevel <= rules.highestHallAsked &&
           settings.pattern >= 0 && settings.background >= 0 && joinType >= -1 && joinType <= 1 &&
           IsColor(settings.patternColor) && IsColor(settings.backgroundColor);
}

/// Cleans the name, too. One that the clan has already stays, whatever it holds.
CharterStatus JudgeName(Realm& realm, std::string& name, ClanId own) {
    // Needs the exact stored spelling, so a clan can edit its other settings without its old name
    // being judged again. Founding passes 0 as the own clan, which matches no row, since ids start
    // at 1.
    if (realm.db.FirstRow("SELECT 1 FROM clans WHERE name = ? AND id = ?", name, own)) {
        return CharterStatus::Done;
    }
    const auto clean = CleanName(name, Data::clanNameMinLength, ClanRulesOf(realm).longestName);
    if (!clean) {
        return CharterStatus::BadName;
    }
    // Written back to the caller, so the checks below and the later storing see the cleaned name.
    name = *clean;
    if (IsRude(realm, name)) {
        return CharterStatus::RudeName;
    }
    // Compared in lower case, so "Foxes" and "FOXES" collide between two clans. Leaving out the
    // own id lets a clan change just the case of its name.
    const bool isTaken = realm.db
                             .FirstRow("SELECT 1 FROM clans WHERE lower_name = ? AND id != ?",
                                       Unicode::ToLower(name), own)
                             .has_value();
    return isTaken ? CharterStatus::NameTaken : CharterStatus::Done;
}

// Changes settings.name in place through JudgeName. Found and Edit take their settings by value,
// so they store the cleaned copy.
CharterStatus Judge(Realm& realm, Data::Clan& settings, ClanId own) {
    if (const CharterStatus status = JudgeName(realm, settings.name, own);
        status != CharterStatus::Done) {
        return status;
    }
    return AreChoicesValid(ClanRulesOf(realm), settings) ? CharterStatus::Done
                                                         : CharterStatus::Invalid;
}

CharterStatus Found(Realm& realm, AccountId account, Data::Clan settings) {
    if (MembershipOf(realm, account)) {
        return CharterStatus::InAClan;
    }
    if (LoadTown(realm, account).HallLevel() < ClanRulesOf(realm).foundingHallLevel) {
        return CharterStatus::HallTooLow;
    }
    // No clan exists yet, so 0 stands for the own id.
    if (const CharterStatus status = Judge(realm, settings, 0); status != CharterStatus::Done) {
        return status;
    }
    if (NextJoinTime(realm, account) > realm.clock.Now()) {
        return CharterStatus::TooSoon;
    }
    // Paying is the last condition, so that a refusal for any other reason costs no silver.
    if (!SpendSilver(realm, account, HeroRulesOf(realm).guildSilver)) {
        return CharterStatus::NoSilver;
    }
    FoundClan(realm, account, settings);
    PushState(realm, account);
    return CharterStatus::Done;
}

CharterStatus Edit(Realm& realm, AccountId account, Data::Clan settings) {
    // The clan comes from the account's membership and not from the packet. No clan and too low a
    // rank both end in NotAllowed.
    const std::optional<ClanId> clan = ClanLedBy(realm, account, Data::clanRanksWithEditPermission);
    if (!clan) {
        return CharterStatus::NotAllowed;
    }
    const CharterStatus status = Judge(realm, settings, *clan);
    if (status == CharterStatus::Done) {
        StoreSettings(realm, *clan, settings);
    }
    return status;
}

/// The client takes 0 for a war.
constexpr std::int64_t kInNoWar = -1;

// The account must be in a clan and have a town, because the joined row is used without a check.
// ClanRecord passes ids that come from MembersOf.
Data::ClanMember MemberRecord(Realm& realm, AccountId account) {
    const Row row = *realm.db.FirstRow(R"(
        SELECT name, xp, trophies, hall_level, clan, rank
        FROM clan_members JOIN towns USING (account) JOIN accounts ON id = account
        WHERE account = ?)",
                                       account);
    const std::optional<WarPost> post = WarPostOf(realm, account);
    return {.id = account,
            .name = Data::EncodeString(row.Text("name")),
            .level = HeroLevelOf(realm, account),
            .xp = row.Int("xp"),
            .rank = row.Int("rank"),
            .trophies = row.Int("trophies"),
            .townHallLevel = row.Int("hall_level"),
            .online = realm.peers.IsOnline(account),
            .clanID = row.Long("clan"),
            .clanRank = row.Int("rank"),
            .warID = post ? post->war : kInNoWar,
            .warPos = post ? post->position : 0};
}

void HandleOpen(Request& request) {
    ClanId id = ReadLayout<OpenClanRequest>(request.packet).clan;
    const std::optional<Membership> membership = MembershipOf(request.realm, request.account);
    // 0 asks for the player's own clan.
    if (id == 0) {
        id = membership.value_or(Membership()).clan;
    }
    // Holds whether the own clan was asked for by 0 or by its id.
    if (membership && membership->clan == id) {
        SeeOwnClan(request.realm, request.account, id);
    }
    OpenClanAnswer answer{.clan = ClanRecord(request.realm, id)};
    answer.found = answer.clan.has_value();
    if (answer.found) {
        // A copy of the members, from which those without a war post are then removed. The full
        // list in answer.clan stays whole.
        answer.warMembers = answer.clan->members;
        std::erase_if(*answer.warMembers,
                      [](const Data::ClanMember& member) { return member.warID == kInNoWar; });
    }
    request.Answer(answer);
}

void HandleList(Request& request) {
    Realm& realm = request.realm;
    const int clans = realm.db.FirstRow("SELECT count(*) AS n FROM clans")->Int("n");
    // Rounds up, and gives one page even without clans, so that clamp has a valid upper bound.
    // With 50 to a page, 50 clans make 1 page and 51 make 2.
    Data::ClansList list{.pagesCount = 1 + std::max(0, clans - 1) / Data::clansPerPage};
    list.page = std::clamp(request.packet.ReadInt(), 1, list.pagesCount);
    // The id settles equal trophies, so the order is the same from page to page. ClanRecord
    // numbers the places by the same order, so they run on through the list.
    for (const Row& row :
         realm.db.Rows("SELECT id FROM clans ORDER BY trophies DESC, id LIMIT ? OFFSET ?",
                       Data::clansPerPage, (list.page - 1) * Data::clansPerPage)) {
        list.clans.push_back(ClanRecord(realm, row.Long("id")).value());
    }
    request.Answer(list);
}

// Needs player.id to be set already. Without a clan or a war post, the fields come from a default
// Membership or WarPost.
void DescribeMembership(Realm& realm, Data::Player& player) {
    const Membership membership = MembershipOf(realm, player.id).value_or(Membership());
    player.clanID = membership.clan;
    player.clanRank = static_cast<int>(membership.rank);
    player.clanTimer = NextJoinTime(realm, player.id);
    player.warID = WarPostOf(realm, player.id).value_or(WarPost()).war;
}

}  // namespace

std::optional<Data::Clan> ClanRecord(Realm& realm, ClanId clan) {
    // The place is numbered over all clans in the inner query, before the outer one picks a single
    // clan. With the condition inside, every clan would be first.
    const std::optional<Row> row = realm.db.FirstRow(R"(
        SELECT * FROM (SELECT *, row_number() OVER (ORDER BY trophies DESC, id) AS place FROM clans)
        WHERE id = ?)",
                                                     clan);
    if (!row) {
        // HandleOpen turns this into an answer with found set to false.
        return std::nullopt;
    }
    Data::Clan record{.id = clan,
                      .name = Data::EncodeString(row->Text("name")),
                      .joinType = static_cast<Data::ClanJoinType>(row->Int("join_type")),
                      .level = row->Int("level"),
                      .xp = row->Int("xp"),
                      .rank = row->Int("place"),
                      .trophies = row->Int("trophies"),
                      .minTrophies = row->Int("min_trophies"),
                      .minTownhallLevel = row->Int("min_hall_level"),
                      .pattern = row->Int("pattern"),
                      .background = row->Int("background"),
                      .patternColor = row->Text("pattern_color"),
                      .backgroundColor = row->Text("background_color"),
                      .war = WarOf(realm, clan)};
    // The client lists members of equal halls from the last to the first, and the leader leads.
    for (const AccountId member : MembersOf(realm, clan) | std::views::reverse) {
        record.members.push_back(MemberRecord(realm, member));
    }
    return record;
}

void InstallClanCharters(Realm& realm) {
    realm.router.On(RequestsID::CREATECLAN, [](Request& request) {
        request.Answer(Found(request.realm, request.account, ReadSettings(request.packet)));
    });
    realm.router.On(RequestsID::EDITCLAN, [](Request& request) {
        request.Answer(Edit(request.realm, request.account, ReadSettings(request.packet)));
    });
    realm.router.On(RequestsID::OPENCLAN, HandleOpen);
    realm.router.On(RequestsID::GETCLANS, HandleList);
    // Has the clan fields filled in whenever a town's description is raised.
    realm.State<TownEvents>().describing.Add(DescribeMembership);
}

}  // namespace Orvessa::Keepwright::Server
