/*
 * Turns a clan's joining rules into display text, with JoinTermsText building on JoinTypeText.
 */
#include "screens/clan/join_terms.hpp"

#include "screens/parts/prompts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By `Data::ClanJoinType`, from -1.
constexpr std::array<Wording, 3> kJoinTypes{{{"Closed", "بسته شده"},
                                             {"Anyone Can Join", "همه میتوانند عضو شوند"},
                                             {"Request Only", "فقط با درخواست"}}};

}  // namespace

std::string JoinTypeText(Data::ClanJoinType type) {
    // The shift puts -1 in slot 0, "Closed", and 1 in slot 2, "Request Only"; at() throws
    // std::out_of_range for values beyond them.
    return Localized(kJoinTypes.at(static_cast<int>(type) + 1));
}

std::string JoinTermsText(const Data::Clan& clan) {
    return fmt::format("{}\nUy Danh tối thiểu {}\nCấp Nhà Chính tối thiểu {}",
                       JoinTypeText(clan.joinType), clan.minTrophies, clan.minTownhallLevel);
}

}  // namespace Orvessa::Keepwright
