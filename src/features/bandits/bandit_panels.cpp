/*
 * Builds the raid's banner, tactic choice and reward box, and words a fight's result for the
 * player. The banner and the reward box are made once, start hidden, and are then only refilled
 * and switched on or off; the tactic box is built anew at each opening. Presses go out through the
 * actions given at construction, so the owner decides what they do and when panels show.
 */
#include "features/bandits/bandit_panels.hpp"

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
constexpr std::array TACTIC_NAME = {"ĐÓN ĐẦU BÌA RỪNG", "THỦ QUANH SẢNH CHÍNH"};
// In the same order as the names, since `AddTactic` takes both by one index.
constexpr std::array TACTIC_DESC = {
    "Nhân vật và quân ra chặn ngay từ xa. Nhân vật lập công nhiều hơn, nhưng làng nhỏ dễ để lọt "
    "địch.",
    "Giữ quân gần nhà, đợi địch tiến vào. Làng nhỏ thủ chắc hơn; làng rộng dễ bị phá ở rìa."};

// The result is read from a packet and `at` throws outside the array, so the number is held to the
// known tactics: -1 reads as 0, and 5 as 1.
std::size_t TacticOf(const ZarnBanditResult& result) {
    return Clamp(result.tactic, 0, Count(TACTIC_NAME) - 1);
}

std::string TacticLine(const ZarnBanditResult& result) {
    std::string line = fmt::format("Thế trận: <b>{}</b>", TACTIC_NAME.at(TacticOf(result)));
    // A percentage of 150 is shown as a factor of 1.5; at 100 or below the line names the tactic
    // alone.
    if (result.powerPct > 100) {
        line +=
            "  ·  Sơn Tặc mạnh ×" + WrittenNumber(Format::Number(result.powerPct / 100.0, "0.0"));
    }
    return line + "\n";
}

std::string FightLines(const ZarnBanditResult& result) {
    const std::string troops = result.troopsOut < 1
                                   ? "Không có quân sẵn sàng để ra nghênh chiến"
                                   : fmt::format("{} quân ra nghênh chiến, quân gây {}% sát thương",
                                                 result.troopsOut, result.troopDamagePct);
    return fmt::format(
        "Hạ {}/{} Sơn Tặc  ·  {} giây  ·  làng hư hại {}% (chỉ trong trận)\n"
        "Nhân vật môn phái gây {}% sát thương\n{}\n\n",
        result.killed, result.total, result.seconds, result.destructionPct, result.heroDamagePct,
        troops);
}

// The first shortcoming found wins: no troops, then a hero below 25% of the damage, and only then
// the tactic. With troops out, 24% advises a stronger hero, while 25% suggests the tactic that was
// not used.
const char* AdviceFor(const ZarnBanditResult& result) {
    constexpr int kGoodHeroPct = 25;
    if (result.troopsOut < 1) {
        return "Chưa có quân ra trận: huấn luyện quân trước đợt sau.";
    }
    if (result.heroDamagePct < kGoodHeroPct) {
        return "Tướng gây ít sát thương: nâng võ công, trang bị cho tướng.";
    }
    return TacticOf(result) == static_cast<std::size_t>(BanditTactic::Intercept)
               ? "Thử THỦ QUANH SẢNH CHÍNH: đứng gần trụ phòng thủ."
               : "Thử ĐÓN ĐẦU BÌA RỪNG: chặn địch trước khi vào làng.";
}

// Both the reward lines and the label of the closing button ask this, so they agree on whether
// there is something to take.
bool BringsReward(const ZarnBanditResult& result) {
    return result.silver > 0 || result.stoneTier > 0 || result.item;
}

/// Empty when there is no reward.
std::string GainsLines(const ZarnBanditResult& result) {
    if (!BringsReward(result)) {
        return "";
    }
    const std::string stone =
        result.stoneTier > 0 ? fmt::format("  ·  +1 Đá Tẩy Luyện bậc {}", result.stoneTier) : "";
    return fmt::format("<b>Phần thưởng</b>\n+{} Bạc{}\n", WrittenNumber(result.silver), stone);
}

// The item is looked at before the outcome, so a defeat that still brought one shows the item and
// not the advice.
std::string ItemLines(const ZarnBanditResult& result) {
    const char* note = result.itemPending ? "\n<color=#E0A060>Túi đầy — phần thưởng đang được "
                                            "giữ, sẽ vào túi khi có chỗ.</color>"
                                          : "";
    if (result.item) {
        return fmt::format("Trang bị: <b>{}</b> ({}){}", result.item->name, result.item->rarityName,
                           note);
    }
    if (result.victory) {
        return fmt::format("<color=#B8B0A0>Không rơi trang bị.</color>{}", note);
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
    // Offsets grow upwards, so distances below the edge are negated. `AtTop(20, 20, 20, 86)` gives
    // a strip 66 high that begins 20 below the top, 20 in from either side.
    return {
        .anchorMin = Anchor::kTopLeft, .offsetMin = {left, -bottom}, .offsetMax = {-right, -top}};
}

/// In the middle of a panel's foot.
Placement AtFoot(float halfWidth, float low, float high) {
    // `AtFoot(120, 24, 88)` gives a place 240 wide and 64 high, 24 above the panel's lower edge.
    return {.anchorMin = Anchor::kBottom,
            .anchorMax = Anchor::kBottom,
            .offsetMin = {-halfWidth, low},
            .offsetMax = {halfWidth, high}};
}

}  // namespace

// The first three parts bring their own line ends, so an empty gains part leaves no gap before the
// item lines.
std::string RewardText(const ZarnBanditResult& result) {
    return TacticLine(result) + FightLines(result) + GainsLines(result) + ItemLines(result);
}

// The canvas handle tells whether the panels exist, so repeated calls cost nothing. `Announce` and
// `ShowReward` call this themselves; `OpenTactics` does not, and needs `root` to be there.
void BanditPanels::EnsureUi() {
    if (canvas) {
        return;
    }
    canvas = Kit::MakeCanvas("~ZARN_BanditCanvas", CanvasOrder::kBandits);
    canvas->GetNode()->KeepAcrossScenes();
    rewardVeil = Kit::Veil(canvas->GetNode(), "RewardVeil", kBlack.WithAlpha(0.6f));
    root = MiddlePage::AddRoot(canvas->GetNode())->GetNode();

    // Above the goals of the home screen, which stand at its top.
    const Handle<Node> top = AddRect(canvas->GetNode(), "Top",
                                     Placement::At(Anchor::kTop, {}, kReferenceSize, Anchor::kTop))
                                 ->GetNode();
    banner = Kit::Box(top, "Banner", kPlate, {560, 118, 1360, 196}, kWhite.WithAlpha(kSolid));
    // The text ends 250 short of the right edge and the button begins 236 from it, which leaves 14
    // between them.
    bannerText = Kit::Text(banner, "Text", "", 25, {0.98f, 0.80f, 0.62f, 1}, Left,
                           {.offsetMin = {24, 6}, .offsetMax = {-250, -6}});
    // A long announcement stays on one line and shrinks from 25 to no less than 18.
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
    // The button and the page below share one action, so either way of closing tells the owner.
    rewardOk = Kit::Btn(reward, "Ok", "NHẬN", 26, AtFoot(120, 24, 88), Kit::kPrimary,
                        actions_.closeReward);
    HideReward();
    reward->GetNode()->Add<Stage::Page>(actions_.closeReward, Stage::Panel::Notice);
}

// Sets only the words. A newly made banner stays hidden until `SetBanner(true)`.
void BanditPanels::Announce(const ZarnBanditStatus& raid) {
    EnsureUi();
    bannerText->SetText(fmt::format("<b>SƠN TẶC KÉO ĐẾN!</b>  {} tên từ bìa rừng {}.", raid.bandits,
                                    NameOfSide(raid)));
}

void BanditPanels::TellNews(const ZarnBanditStatus& raid) {
    constexpr Color kAlarm{0.95f, 0.66f, 0.46f, 1};
    // The qualified name reaches the free function; a plain `Announce` would find the member,
    // which takes a raid.
    Keepwright::Announce(fmt::format("Sơn Tặc đang kéo đến {}!", NameOfSide(raid)), kAlarm);
}

// Does nothing before the panels are made, so the owner can call it on each update from the start.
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

// Any earlier box is closed first, so there is never more than one, and its text fits the raid
// passed in.
void BanditPanels::OpenTactics(const ZarnBanditStatus& raid) {
    CloseTactics();
    tacticPanel = Kit::Box(root, "Tactic", kPlate, {510, 290, 1410, 790}, kWhite.WithAlpha(kSolid));
    tacticPanel->catchesPointer = true;
    Kit::Text(tacticPanel, "T", "BÀY TRẬN", 38, kTitleInk, Center, AtTop(20, 20, 16, 74),
              Kit::kBold);
    Kit::Text(tacticPanel, "S",
              fmt::format("{} Sơn Tặc từ bìa rừng {}. Đánh theo thế nào?", raid.bandits,
                          NameOfSide(raid)),
              23, kPageInk, Center, AtTop(20, 20, 76, 116));
    AddTactic(BanditTactic::Intercept);
    AddTactic(BanditTactic::HoldHall);
    const auto close = [this] { CloseTactics(); };
    Kit::Btn(tacticPanel, "Back", "ĐỂ SAU", 21, AtFoot(90, 14, 62), Kit::kNormal, close);
    tacticPanel->GetNode()->Add<Stage::Page>(close, Stage::Panel::Aside);
}

void BanditPanels::AddTactic(BanditTactic tactic) {
    constexpr float kStep = 134;
    const auto index = static_cast<std::size_t>(tactic);
    // The step moves the button and its text together: index 0 has its text from 138 to 250 below
    // the top, index 1 from 272 to 384.
    const float down = kStep * static_cast<float>(index);
    Kit::Button4(tacticPanel, fmt::format("Pick{}", index), TACTIC_NAME.at(index), 23,
                 Edges{26, 144, 350, 244}.Moved(0, down), tactic == BanditTactic::Intercept,
                 [this, tactic] { actions_.fightWith(tactic); });
    // The text begins at 366, clear of the button, which ends at 350.
    Kit::Text(tacticPanel, fmt::format("Desc{}", index), TACTIC_DESC.at(index), 21,
              {0.92f, 0.88f, 0.80f, 1}, Left, AtTop(366, 24, 138 + down, 250 + down));
}

void BanditPanels::CloseTactics() {
    if (tacticPanel) {
        // Hidden before it is destroyed, so it is out of sight whenever the destruction takes
        // effect. The emptied handle makes further calls harmless, and they do come on each update
        // while the home screen is covered.
        tacticPanel->GetNode()->SetActive(false);
        tacticPanel->GetNode()->Destroy();
        tacticPanel = {};
    }
}

void BanditPanels::ShowReward(const ZarnBanditResult& result) {
    // A reward can arrive in a session that never announced a raid, so the panels may not exist
    // yet.
    EnsureUi();
    const std::string body = RewardText(result);
    rewardTitle->SetText(result.victory ? "DẸP YÊN SƠN TẶC" : "THUA TRẬN");
    rewardText->SetText(body);
    rewardOk->GetNode()->GetInTree<Label>()->SetText(BringsReward(result) ? "NHẬN" : "ĐÓNG");
    ZARN_ResultSeal::Apply(reward->GetNode(), rewardTitle->GetRect(), result.victory,
                           {.size = 300, .alphaMul = 0.45f});
    SetReward(true);
    // The line breaks are replaced so that the whole text stays one log entry.
    Log::Info("[ZARN_BANDIT] bang thuong: {}", Strings::Replace(body, "\n", " | "));
}

void BanditPanels::HideReward() const {
    SetReward(false);
}

// The veil goes with the box, or it would go on catching presses with nothing to close. `EnsureUi`
// makes the veil before the box, so testing the box covers both.
void BanditPanels::SetReward(bool shown) const {
    if (reward) {
        reward->GetNode()->SetActive(shown);
        rewardVeil->GetNode()->SetActive(shown);
    }
}

}  // namespace Orvessa::Keepwright
