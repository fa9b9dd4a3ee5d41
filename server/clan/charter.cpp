#include <algorithm>
#include <cctype>

#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "data/constants.hpp"
#include "data/player_text.hpp"
#include "net/wire/clan.hpp"
#include "server/accounts/rules.hpp"
#include "server/clan/clans.hpp"
#include "server/clan/handlers.hpp"
#include "server/clan/rules.hpp"
#include "server/hero/hero.hpp"
#include "server/hero/rules.hpp"
#include "server/hero/state.hpp"
#include "server/town/storage.hpp"

namespace Orvessa::Keepwright::Server {
namespace {

Data::Clan ReadSettings(Packet& packet) {
    const auto charter = ReadLayout<ClanCharter>(packet);
    const std::string typed = Unicode::Compose(Data::DecodeString(charter.name));
    Data::Clan settings;
    settings.name = Strings::Join(Strings::Words(typed), " ");
    settings.minTrophies = charter.minTrophies;
    settings.minTownhallLevel = charter.minTownHallLevel;
    settings.pattern = charter.pattern;
    settings.background = charter.background;
    settings.patternColor = charter.patternColor;
    settings.backgroundColor = charter.backgroundColor;
    settings.joinType = static_cast<Data::ClanJoinType>(charter.joinType);
    return settings;
}

bool IsColor(std::string_view text) {
    constexpr std::size_t kDigits = 6;
    return text.size() == kDigits &&
           std::ranges::all_of(text, [](unsigned char digit) { return std::isxdigit(digit) != 0; });
}

bool IsNameWellFormed(const ClanRules& rules, std::string_view name) {
    const int length = Unicode::Length(name);
    return length >= Data::clanNameMinLength && length <= rules.longestName &&
           std::ranges::all_of(Unicode::Decode(name), [](char32_t character) {
               return Unicode::IsLetter(character) || Unicode::IsDigit(character) ||
                      character == ' ';
           });
}

/// Whether the form could have given these.
bool AreChoicesValid(const ClanRules& rules, const Data::Clan& settings) {
    const int joinType = static_cast<int>(settings.joinType);
    return settings.minTrophies >= 0 && settings.minTrophies <= rules.mostTrophiesAsked &&
           settings.minTownhallLevel >= 0 && settings.minTownhallLevel <= rules.highestHallAsked &&
           settings.pattern >= 0 && settings.background >= 0 && joinType >= -1 && joinType <= 1 &&
           IsColor(settings.patternColor) && IsColor(settings.backgroundColor);
}

CharterStatus Judge(Realm& realm, const Data::Clan& settings, ClanId own) {
    if (!IsNameWellFormed(ClanRulesOf(realm), settings.name)) {
        return CharterStatus::BadName;
    }
    if (IsRude(realm, settings.name)) {
        return CharterStatus::RudeName;
    }
    if (realm.db.FirstRow("SELECT 1 FROM clans WHERE lower_name = ? AND id != ?",
                          Unicode::ToLower(settings.name), own)) {
        return CharterStatus::NameTaken;
    }
    return AreChoicesValid(ClanRulesOf(realm), settings) ? CharterStatus::Done
                                                         : CharterStatus::Invalid;
}

CharterStatus Found(Realm& realm, AccountId account, const Data::Clan& settings) {
    if (MembershipOf(realm, account)) {
        return CharterStatus::InAClan;
    }
    if (LoadTown(realm, account).HallLevel() < ClanRulesOf(realm).foundingHallLevel) {
        return CharterStatus::HallTooLow;
    }
    if (const CharterStatus status = Judge(realm, settings, 0); status != CharterStatus::Done) {
        return status;
    }
    if (NextJoinTime(realm, account) > realm.clock.Now()) {
        return CharterStatus::TooSoon;
    }
    if (!SpendSilver(realm, account, HeroRulesOf(realm).guildSilver)) {
        return CharterStatus::NoSilver;
    }
    FoundClan(realm, account, settings);
    PushState(realm, account);
    return CharterStatus::Done;
}

CharterStatus Edit(Realm& realm, AccountId account, const Data::Clan& settings) {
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

}  // namespace

void RouteCharterRequests(Router& router) {
    router.On(RequestsID::CREATECLAN, [](Request& request) {
        request.Answer(Found(request.realm, request.account, ReadSettings(request.packet)));
    });
    router.On(RequestsID::EDITCLAN, [](Request& request) {
        request.Answer(Edit(request.realm, request.account, ReadSettings(request.packet)));
    });
}

}  // namespace Orvessa::Keepwright::Server
