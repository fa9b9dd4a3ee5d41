/*
 * Works out what an account may do to other members, and words what the player is told about
 * joining, creating, editing and leaving a clan. ActionsOn and RankObstacle rest on the same two
 * tests: rank against rank in Outranks, and rank against a permission list in HasRight. The
 * ClanNotices functions search tables that pair a status with its text, and fall back to a general
 * notice when no entry fits. The account is read from Player::instanse, which must be set first.
 */
#include "screens/clan/clan_rules.hpp"

#include "base/upgrade/progression.hpp"
#include "core/lookup.hpp"
#include "data/constants.hpp"
#include "services/language/i18n.hpp"
#include "services/language/localization_vi.hpp"
#include "session/player.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlainMember = static_cast<int>(Data::ClanRank::member);
constexpr int kElder = static_cast<int>(Data::ClanRank::elder);

/// Among officers the lower number is the higher rank.
bool Outranks(int rank, int other) {
    // With member 0, leader 1, co-leader 2 and elder 3, rank 2 outranks 3 and 0, but neither 1 nor
    // another 2.
    return rank > kPlainMember && (other == kPlainMember || rank < other);
}

/// By `Data::ClanJoinType`, from -1.
constexpr std::array<Wording, 3> kJoinTypes{{{"Closed", "بسته شده"},
                                             {"Anyone Can Join", "همه میتوانند عضو شوند"},
                                             {"Request Only", "فقط با درخواست"}}};

/// Stands out for a player who falls short of it.
std::string MinimumText(std::string_view what, int least, int own) {
    const std::string text = fmt::format("{} {}", what, least);
    // Meeting the minimum exactly is enough: for a least of 500, an own value of 450 is coloured
    // and 500 stays plain.
    return own < least ? fmt::format("<color=#{}>{}</color>", Palette::NO.ToHex(), text) : text;
}

}  // namespace

const Data::Player& MyAccount() {
    return Player::instanse->data;
}

bool IsInClan(const Data::Player& player) {
    return player.clanID >= 1;
}

bool HasRight(const Data::Player& player, std::span<const int> ranks) {
    // The rank counts only inside a clan, so an account without one is refused whatever its
    // clanRank holds.
    return IsInClan(player) && Includes(ranks, player.clanRank);
}

MemberActions ActionsOn(const Data::ClanMember& member, const Data::Player& player) {
    // The player's own row and members of another clan get the default, in which shown is false
    // and the row has no buttons.
    if (member.id == player.id || member.clanID != player.clanID) {
        return {};
    }
    const bool above = Outranks(player.clanRank, member.rank);
    const bool kicks = above && HasRight(player, Data::clanRanksWithKickMembersPermission);
    const bool promotes = above && HasRight(player, Data::clanRanksWithPromoteMembersPermission);
    // A warID of 0 or more means the member is at war and cannot be kicked. Demotion uses the
    // promotion right, but leaves out plain members, who have no lower rank, and any rank number
    // above elder. A leader with both rights can thus promote and demote an elder, but only
    // promote a plain member.
    return {.shown = true,
            .kick = kicks && member.warID < 0,
            .promote = promotes,
            .demote = promotes && member.rank != kPlainMember && member.rank <= kElder};
}

// The missing right is reported before the comparison of ranks, so a plain member reads who may
// act at all and not that the other's rank is too high.
std::string RankObstacle(const Data::ClanMember& member, const Data::Player& player) {
    if (!HasRight(player, Data::clanRanksWithKickMembersPermission)) {
        return "Chỉ Bang Chủ và Phó Bang Chủ được đuổi người hoặc đổi chức.";
    }
    return Outranks(player.clanRank, member.rank)
               ? ""
               : "Chức của người này không thấp hơn chức của bạn.";
}

std::string JoinTypeText(Data::ClanJoinType type) {
    // The shift by one turns type -1 into index 0, "Closed", and type 1 into index 2, "Request
    // Only". Type 2 would be index 3, where at() throws.
    return Localized(kJoinTypes.at(static_cast<int>(type) + 1));
}

std::string JoinTermsText(const Data::Clan& clan) {
    return fmt::format(
        "{}\n{}\n{}", JoinTypeText(clan.joinType),
        MinimumText("Uy Danh tối thiểu", clan.minTrophies, MyAccount().trophies),
        MinimumText("Cấp Nhà Chính tối thiểu", clan.minTownhallLevel, SyncedTownHallLevel()));
}

namespace ClanNotices {
namespace {

template <class Status>
constexpr CodeNotice For(Status status, const char* text, const char* persian = nullptr) {
    return {.code = static_cast<int>(status), .text = text, .persian = persian};
}

// Lets a table reuse a Wording that is shown elsewhere too, such as kOneClanADay, which is also
// part of the question in ClanProfile::Leave.
template <class Status>
constexpr CodeNotice For(Status status, const Wording& wording) {
    return For(status, wording.english, wording.persian);
}

// Kept apart because creating and editing can both fail on the name.
constexpr CodeNotice kAboutTheName[] = {
    For(CharterStatus::BadName, "Tên bang 3–16 ký tự: chữ, số, khoảng trắng."),
    For(CharterStatus::NameTaken, "Tên bang đã có người dùng. Chọn tên khác."),
    For(CharterStatus::RudeName, "Tên bang có từ ngữ thô tục / khiếm nhã — hãy chọn tên khác."),
};

constexpr CodeNotice kCreating[] = {
    For(CharterStatus::InAClan, "Bạn đang ở trong một bang rồi."),
    For(CharterStatus::TooSoon, kOneClanADay),
    For(CharterStatus::NoSilver, "Không đủ Bạc để lập bang.", "منابع کافی ندارید."),
    For(CharterStatus::HallTooLow, "Cần Nhà Chính cấp 3 trở lên để lập bang."),
};

constexpr CodeNotice kEditing[] = {
    For(CharterStatus::NotAllowed, "Bạn không có quyền sửa thông tin bang.",
        "شما اجازه ویرایش مشخصات قبیله را ندارید."),
};

constexpr Wording kRequestSent{
    "Request to join the clan has been sent. You have to wait for them to accept your request.",
    "درخواست عضویت ارسال شد. باید منتظر بمانید تا درخواست شما را قبول کنند."};

// The last two entries are no failures: they tell the player that his request now waits for the
// clan, and they are here because their status is not Joined.
constexpr CodeNotice kJoining[] = {
    For(JoinStatus::InAClan, "You already are in a clan."),
    For(JoinStatus::TooSoon, kOneClanADay),
    For(JoinStatus::BelowRequirements, "You don't have minimum requirements.",
        "شما شرایط تعیین شده برای عضویت در این قبیله را ندارید."),
    For(JoinStatus::NoSuchClan, "Can not find the clan."),
    For(JoinStatus::Full, "Clan capacity is full."),
    For(JoinStatus::Closed, "Clan is not accepting new members."),
    For(JoinStatus::Requested, kRequestSent),
    For(JoinStatus::RequestedBefore, kRequestSent),
};

constexpr CodeNotice kLeaving[] = {
    For(LeaveStatus::AtWar, "You can not leave during war.",
        "نمیتوانید قبیله را در زمان جنگ ترک کنید."),
};

// The tables hold plain ints, so a status must be looked up in a table made from its own enum; the
// same number may mean something else in another.
bool Show(std::span<const CodeNotice> notices, auto status) {
    return ShowNotice(notices, static_cast<int>(status));
}

}  // namespace

void Created(int silver) {
    Toast(fmt::format("Đã lập bang với giá {} Bạc.", WrittenNumber(silver)));
}

void Joined() {
    Toast("Bạn đã vào bang.");
}

void Left() {
    Toast("Bạn đã rời bang.");
}

void NotCreated(CharterStatus status) {
    // The && stops at the first table that has the status, so the player gets one notice, and the
    // general one only when both tables lack it.
    if (!Show(kCreating, status) && !Show(kAboutTheName, status)) {
        ShowNotice("Failed to create the clan.", "ایجاد قبیله با خطا مواجه شد.");
    }
}

void NotEdited(CharterStatus status) {
    if (!Show(kEditing, status) && !Show(kAboutTheName, status)) {
        ShowNotice("Failed to edit the clan.");
    }
}

void NotJoined(JoinStatus status) {
    if (!Show(kJoining, status)) {
        ShowNotice("Failed to join the clan.");
    }
}

void NotLeft(LeaveStatus status) {
    if (!Show(kLeaving, status)) {
        ShowNotice("Failed to leave the clan.");
    }
}

void NameTooShort() {
    // The limit is put into both texts from the constant, so they follow it when it changes.
    const std::string least = std::to_string(Data::clanNameMinLength);
    // The box translates only the beginning of a text.
    const std::string text =
        "Clan name should not be less than " + least + " " + LocalizationVI::Line(" characters.");
    const std::string persian = "اسم قبیله نباید کمتر از " + least + " کاراکتر باشد.";
    ShowNotice(text.c_str(), persian.c_str());
}

}  // namespace ClanNotices
}  // namespace Orvessa::Keepwright
