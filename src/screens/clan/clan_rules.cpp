#include "screens/clan/clan_rules.hpp"

#include "core/lookup.hpp"
#include "data/constants.hpp"
#include "services/language/localization_vi.hpp"
#include "session/player.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kPlainMember = static_cast<int>(Data::ClanRank::member);
constexpr int kElder = static_cast<int>(Data::ClanRank::elder);

/// Among officers the lower number is the higher rank.
bool Outranks(int rank, int other) {
    return rank > kPlainMember && (other == kPlainMember || rank < other);
}

/// By `Data::ClanJoinType`, from -1.
constexpr std::array<Wording, 3> kJoinTypes{{{"Closed", "بسته شده"},
                                             {"Anyone Can Join", "همه میتوانند عضو شوند"},
                                             {"Request Only", "فقط با درخواست"}}};

}  // namespace

const Data::Player& MyAccount() {
    return Player::instanse->data;
}

bool IsInClan(const Data::Player& player) {
    return player.clanID >= 1;
}

bool HasRight(const Data::Player& player, std::span<const int> ranks) {
    return IsInClan(player) && Includes(ranks, player.clanRank);
}

MemberActions ActionsOn(const Data::ClanMember& member, const Data::Player& player) {
    if (member.id == player.id || member.clanID != player.clanID) {
        return {};
    }
    const bool above = Outranks(player.clanRank, member.rank);
    const bool kicks = above && HasRight(player, Data::clanRanksWithKickMembersPermission);
    const bool promotes = above && HasRight(player, Data::clanRanksWithPromoteMembersPermission);
    return {.shown = true,
            .kick = kicks && member.warID < 0,
            .promote = promotes,
            .demote = promotes && member.rank != kPlainMember && member.rank <= kElder};
}

std::string JoinTypeText(Data::ClanJoinType type) {
    return Localized(kJoinTypes.at(static_cast<int>(type) + 1));
}

std::string JoinTermsText(const Data::Clan& clan) {
    return fmt::format("{}\nUy Danh tối thiểu {}\nCấp Nhà Chính tối thiểu {}",
                       JoinTypeText(clan.joinType), clan.minTrophies, clan.minTownhallLevel);
}

namespace ClanNotices {
namespace {

constexpr CodeNotice kTooSoon{3, kOneClanADay.english, kOneClanADay.persian};
constexpr Wording kRequestSent{
    "Request to join the clan has been sent. You have to wait for them to accept your request.",
    "درخواست عضویت ارسال شد. باید منتظر بمانید تا درخواست شما را قبول کنند."};

constexpr CodeNotice kAboutTheName[] = {
    {6, "Tên bang 3–16 ký tự: chữ, số, khoảng trắng."},
    {7, "Tên bang đã có người dùng. Chọn tên khác."},
    {9, "Tên bang có từ ngữ thô tục / khiếm nhã — hãy chọn tên khác."},
};

constexpr CodeNotice kCreating[] = {
    {2, "Bạn đang ở trong một bang rồi."},
    kTooSoon,
    {4, "Không đủ Bạc để lập bang.", "منابع کافی ندارید."},
    {5, "Cần Nhà Chính cấp 3 trở lên để lập bang."},
};

constexpr CodeNotice kEditing[] = {
    {2, "Bạn không có quyền sửa thông tin bang.", "شما اجازه ویرایش مشخصات قبیله را ندارید."},
};

constexpr CodeNotice kJoining[] = {
    {2, "You already are in a clan."},
    kTooSoon,
    {4, "You don't have minimum requirements.",
     "شما شرایط تعیین شده برای عضویت در این قبیله را ندارید."},
    {5, "Can not find the clan."},
    {6, "Clan capacity is full."},
    {7, "Clan is not accepting new members."},
    {8, kRequestSent.english, kRequestSent.persian},
    {9, kRequestSent.english, kRequestSent.persian},
};

constexpr CodeNotice kLeaving[] = {
    {2, "You can not leave during war.", "نمیتوانید قبیله را در زمان جنگ ترک کنید."},
};

}  // namespace

void Created(int silver) {
    Toast(fmt::format("Đã lập bang với giá {} Bạc.", silver));
}

void Joined() {
    Toast("Bạn đã vào bang.");
}

void NotCreated(int code) {
    if (!ShowNotice(kCreating, code) && !ShowNotice(kAboutTheName, code)) {
        ShowNotice("Failed to create the clan.", "ایجاد قبیله با خطا مواجه شد.");
    }
}

void NotEdited(int code) {
    if (!ShowNotice(kEditing, code) && !ShowNotice(kAboutTheName, code)) {
        ShowNotice("Failed to edit the clan.");
    }
}

void NotJoined(int code) {
    if (!ShowNotice(kJoining, code)) {
        ShowNotice("Failed to join the clan.");
    }
}

void NotLeft(int code) {
    if (!ShowNotice(kLeaving, code)) {
        ShowNotice("Failed to leave the clan.");
    }
}

void NameTooShort() {
    const std::string least = std::to_string(Data::clanNameMinLength);
    // The box translates only the beginning of a text.
    const std::string text =
        "Clan name should not be less than " + least + " " + LocalizationVI::Line(" characters.");
    const std::string persian = "اسم قبیله نباید کمتر از " + least + " کاراکتر باشد.";
    ShowNotice(text.c_str(), persian.c_str());
}

}  // namespace ClanNotices
}  // namespace Orvessa::Keepwright
