#include "features/bandits/bandit_panels.hpp"

#include <algorithm>
#include <array>

#include <fmt/format.h>

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "features/bandits/bandits.hpp"
#include "features/bandits/gang.hpp"
#include "screens/hero/battle/result_screen.hpp"
#include "services/language/i18n.hpp"
#include "session/player.hpp"
#include "stage/canvas_order.hpp"
#include "ui/layout/middle_page.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

using enum TextAlign;

constexpr const char* kPlate = "zarn_plate_dark";
constexpr float kSolid = 0.97f;
constexpr Color kTitleInk{0.97f, 0.88f, 0.66f, 1};

/// What the player reads of the sides of his village, by `Data::TownSide`.
constexpr std::array SIDE = {"phía Nam", "phía Bắc", "phía Tây", "phía Đông"};

// By `BanditTactic`.
constexpr std::array TACTIC_NAME = {"ĐÓN ĐẦU BÌA RỪNG", "THỦ QUANH NHÀ CHÍNH"};
constexpr std::array TACTIC_DESC = {
    "Nhân vật và quân ra xa nhà để chặn địch. Kẻ nào lọt qua vẫn phá được làng.",
    "Giữ quân gần nhà, đợi địch tiến vào. Nhà ở rìa làng bị đánh trước."};

constexpr std::array NO_TROOPS = {"Không có quân sẵn sàng để ra nghênh chiến",
                                  "Không có quân sẵn sàng để thủ quanh Nhà Chính"};
constexpr std::array TROOPS_FOUGHT = {"quân ra nghênh chiến", "quân thủ quanh Nhà Chính"};

/// For a hero without a ready soldier.
constexpr std::array DESC_ALONE = {
    "Chưa có quân sẵn sàng: nhân vật ra chặn một mình từ xa.",
    "Chưa có quân sẵn sàng: nhân vật một mình đứng gần nhà, đợi địch tiến vào."};

std::size_t TacticOf(const ZarnBanditResult& result) {
    return Clamp(result.tactic, 0, Count(TACTIC_NAME) - 1);
}

std::string TacticLine(const ZarnBanditResult& result) {
    std::string line = fmt::format("Thế trận: <b>{}</b>", TACTIC_NAME.at(TacticOf(result)));
    if (result.powerPct > 100) {
        line +=
            "  ·  Sơn Tặc mạnh ×" + WrittenNumber(Format::Number(result.powerPct / 100.0, "0.0"));
    }
    return line + "\n";
}

std::string FightLines(const ZarnBanditResult& result) {
    const std::size_t tactic = TacticOf(result);
    // Whoever falls is back in the camp afterwards.
    const std::string troops =
        result.troopsOut < 1
            ? NO_TROOPS.at(tactic)
            : fmt::format("{} {}, quân gây {}% sát thương\nKhông mất hẳn lính nào.",
                          result.troopsOut, TROOPS_FOUGHT.at(tactic), result.troopDamagePct);
    return fmt::format(
        "Hạ {}/{} Sơn Tặc  ·  {} giây  ·  làng hư hại {}% (chỉ trong trận)\n"
        "Nhân vật môn phái gây {}% sát thương\n{}\n\n",
        result.killed, result.total, result.seconds, result.destructionPct, result.heroDamagePct,
        troops);
}

const char* AdviceFor(const ZarnBanditResult& result) {
    constexpr int kGoodHeroPct = 25;
    if (result.troopsOut < 1) {
        return "huấn luyện quân trước đã: đợt này chưa có quân ra trận.";
    }
    if (result.heroDamagePct < kGoodHeroPct) {
        return "nâng võ công và trang bị cho tướng: đợt này tướng gây ít sát thương.";
    }
    return TacticOf(result) == static_cast<std::size_t>(BanditTactic::Intercept)
               ? "thêm quân, xây hoặc nâng trụ phòng thủ trước đợt sau."
               : "thử ĐÓN ĐẦU BÌA RỪNG: chặn địch trước khi vào làng.";
}

std::string ItemLines(const ZarnBanditResult& result) {
    if (result.item) {
        return fmt::format("Trang bị: <b>{}</b> ({}){}", result.item->name, result.item->rarityName,
                           result.itemPending ? "\n<color=#E0A060>Túi đầy — phần thưởng đang được "
                                                "giữ, sẽ vào túi khi có chỗ.</color>"
                                              : "");
    }
    if (result.victory) {
        return "<color=#B8B0A0>Không rơi trang bị.</color>";
    }
    return fmt::format(
        "<color=#E0A060>Thua nên không rơi đồ. Làng không mất gì thật, đợt sau đánh lại.</color>\n"
        "<color=#9BE37A>Lần sau: {}</color>",
        AdviceFor(result));
}

const char* NameOfSide(const ZarnBanditStatus& raid) {
    return SIDE.at(static_cast<std::size_t>(SideOf(raid)));
}

/// A strip across the top of a panel, so many pixels below its edge.
Placement AtTop(float left, float right, float top, float bottom) {
    return {
        .anchorMin = Anchor::kTopLeft, .offsetMin = {left, -bottom}, .offsetMax = {-right, -top}};
}

/// In the middle of a panel's foot.
Placement AtFoot(float halfWidth, float low, float high) {
    return {.anchorMin = Anchor::kBottom,
            .anchorMax = Anchor::kBottom,
            .offsetMin = {-halfWidth, low},
            .offsetMax = {halfWidth, high}};
}

}  // namespace

std::string RewardText(const ZarnBanditResult& result) {
    std::string gains;
    if (result.victory || result.silver > 0) {
        gains = fmt::format("<b>Phần thưởng</b>\n+{} Bạc", result.silver);
        if (result.stoneTier > 0) {
            gains += fmt::format("  ·  +1 Đá Tẩy Luyện bậc {}", result.stoneTier);
        }
        gains += "\n";
    }
    return TacticLine(result) + FightLines(result) + gains + ItemLines(result);
}

void BanditPanels::EnsureUi() {
    if (canvas) {
        return;
    }
    canvas = Kit::MakeCanvas("~ZARN_BanditCanvas", CanvasOrder::kBandits);
    canvas->GetNode()->KeepAcrossScenes();
    rewardVeil = Kit::Veil(canvas->GetNode(), "RewardVeil", kBlack.WithAlpha(0.6f));
    root = MiddlePage::AddRoot(canvas->GetNode())->GetNode();

    banner = Kit::Box(root, "Banner", kPlate, {560, 118, 1360, 196}, kWhite.WithAlpha(kSolid));
    bannerText = Kit::Text(banner, "Text", "", 25, {0.98f, 0.80f, 0.62f, 1}, Left,
                           {.offsetMin = {24, 6}, .offsetMax = {-250, -6}});
    bannerText->SetWrap(false);
    bannerText->SetAutoSize(18, 25);
    fightBtn = Kit::Btn(
        banner, "Fight", "NGHÊNH CHIẾN", 24,
        {.anchorMin = Anchor::kBottomRight, .offsetMin = {-236, 10}, .offsetMax = {-14, -10}},
        Kit::kPrimary, actions_.fight);
    SetBanner(false);

    reward = Kit::Box(root, "Reward", kPlate, {500, 200, 1420, 800}, kWhite.WithAlpha(kSolid));
    reward->catchesPointer = true;
    rewardTitle =
        Kit::Text(reward, "Title", "", 38, kTitleInk, Center, AtTop(20, 20, 20, 86), Kit::kBold);
    rewardText =
        Kit::Text(reward, "Body", "", 27, {0.95f, 0.92f, 0.86f, 1}, Top, Placement::Inset(30, 100));
    Kit::Btn(reward, "Ok", "NHẬN", 26, AtFoot(120, 24, 88), Kit::kPrimary, actions_.closeReward);
    HideReward();
}

void BanditPanels::Announce(const ZarnBanditStatus& raid) {
    EnsureUi();
    bannerText->SetText(fmt::format("<b>SƠN TẶC KÉO ĐẾN!</b>  {} tên từ bìa rừng {}.", raid.bandits,
                                    NameOfSide(raid)));
}

void BanditPanels::TellNews(const ZarnBanditStatus& raid) {
    constexpr Color kAlarm{0.95f, 0.66f, 0.46f, 1};
    Keepwright::Announce(fmt::format("Sơn Tặc đang kéo đến từ {}!", NameOfSide(raid)), kAlarm);
}

void BanditPanels::SetBanner(bool shown) const {
    if (banner) {
        banner->GetNode()->SetActive(shown);
    }
}

void BanditPanels::SetMayFight(bool may) const {
    if (fightBtn) {
        fightBtn->interactable = may;
    }
}

void BanditPanels::OpenTactics(const ZarnBanditStatus& raid) {
    CloseTactics();
    tacticPanel = Kit::Box(root, "Tactic", kPlate, {510, 204, 1410, 704}, kWhite.WithAlpha(kSolid));
    tacticPanel->catchesPointer = true;
    Kit::Text(tacticPanel, "T", "BÀY TRẬN", 38, kTitleInk, Center, AtTop(20, 20, 16, 74),
              Kit::kBold);
    Kit::Text(tacticPanel, "S",
              fmt::format("{} Sơn Tặc từ bìa rừng {}. Đánh theo thế nào?", raid.bandits,
                          NameOfSide(raid)),
              23, kPageInk, Center, AtTop(20, 20, 76, 116));
    AddTactic(BanditTactic::Intercept);
    AddTactic(BanditTactic::HoldHall);
    Kit::Btn(tacticPanel, "Back", "ĐỂ SAU", 21, AtFoot(90, 14, 62), Kit::kNormal,
             [this] { CloseTactics(); });
}

void BanditPanels::AddTactic(BanditTactic tactic) {
    constexpr float kStep = 134;
    const auto index = static_cast<std::size_t>(tactic);
    const float down = kStep * static_cast<float>(index);
    Kit::Button4(tacticPanel, fmt::format("Pick{}", index), TACTIC_NAME.at(index), 23,
                 Edges{26, 144, 350, 244}.Moved(0, down), tactic == BanditTactic::Intercept,
                 [this, tactic] { actions_.fightWith(tactic); });
    const bool alone = std::ranges::none_of(Player::instanse->data.units, &Data::Unit::ready);
    Kit::Text(tacticPanel, fmt::format("Desc{}", index),
              (alone ? DESC_ALONE : TACTIC_DESC).at(index), 21, {0.92f, 0.88f, 0.80f, 1}, Left,
              AtTop(366, 24, 138 + down, 250 + down));
}

void BanditPanels::CloseTactics() {
    if (tacticPanel) {
        tacticPanel->GetNode()->SetActive(false);
        tacticPanel->GetNode()->Destroy();
        tacticPanel = {};
    }
}

void BanditPanels::ShowReward(const ZarnBanditResult& result) {
    EnsureUi();
    const std::string body = RewardText(result);
    rewardTitle->SetText(result.victory ? "DẸP YÊN SƠN TẶC" : "THUA TRẬN");
    rewardText->SetText(body);
    reward->GetNode()->Find("Ok")->Find<Label>("Label")->SetText(result.victory ? "NHẬN" : "ĐÓNG");
    ZARN_ResultSeal::Apply(reward->GetNode(), rewardTitle->GetRect(), result.victory,
                           {.size = 300, .alphaMul = 0.45f});
    SetReward(true);
    Log::Info("[ZARN_BANDIT] bang thuong: {}", Strings::Replace(body, "\n", " | "));
}

void BanditPanels::HideReward() const {
    SetReward(false);
}

void BanditPanels::SetReward(bool shown) const {
    if (reward) {
        reward->GetNode()->SetActive(shown);
        rewardVeil->GetNode()->SetActive(shown);
    }
}

}  // namespace Orvessa::Keepwright
