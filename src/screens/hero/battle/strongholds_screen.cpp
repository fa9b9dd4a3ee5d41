/*
 * Builds the "pve" panel afresh from the client's last state: the top buttons, a hint line and one
 * card for each stage. BuildPve lays out the strip, and a short-lived Card places the parts of its
 * stage there and hands back the march button, which stageButtons keeps under the stage's index.
 * Without a state the panel gets only a wait note. ToggleArmyPick opens or closes the army pick
 * and rebuilds the panel, which reads pveArmyPick to learn how much room the hint and the strip
 * have.
 */
#include "screens/hero/battle/strongholds_screen.hpp"

#include "launch/option.hpp"
#include "screens/hero/army_pick.hpp"
#include "screens/hero/hero_art.hpp"
#include "screens/hero/hero_words.hpp"
#include "screens/hero/panel_parts.hpp"
#include "screens/hero/sect/loadout_screen.hpp"
#include "services/language/i18n.hpp"
#include "session/hero_injury.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
using namespace Palette;
namespace {

/// Each stronghold has a picture.
constexpr OnUnlessZero ShowsPictures{"-zarnstageart"};

using enum TextAlign;

constexpr float kCardWidth = 560;
constexpr float kGap = 30;
// From one card's left edge to the next: 560 + 30 = 590. It is the strip's step too, so that one
// step moves by one whole card.
constexpr float kPitch = kCardWidth + kGap;
constexpr Color kLockedCard{0.09f, 0.08f, 0.08f, 0.96f};
constexpr Color kLockedArt{0.38f, 0.38f, 0.40f, 1.0f};
constexpr Color kLockedEdge{0.25f, 0.22f, 0.20f, 1.0f};
// Darkens the picture, so that the title written over it stays legible.
constexpr Color kArtVeil{0.03f, 0.025f, 0.02f, 0.42f};

// The flag is set before the rebuild, because BuildPve reads it. While the pick is open, its
// onClose is this same function, so that closing it there gives the panel its full width back. On
// the way out the handler is emptied before Show(false), so that hiding cannot toggle a second
// time.
void ToggleArmyPick() {
    const bool show = !ZARN_ArmyPick::Visible();
    ZARN_SliceUI::I->pveArmyPick = show;
    ZARN_ArmyPick::Order = show ? CanvasOrder::kArmyPickOverPanels : CanvasOrder::kArmyPick;
    ZARN_ArmyPick::onClose = show ? Action(ToggleArmyPick) : Action();
    ZARN_ArmyPick::Show(show);
    ZARN_SliceUI::I->Rebuild(StrongholdsScreen::kName);
}

/// Builds one stronghold's card.
class Card {
public:
    // Card 0 starts at 30, card 2 at 30 + 590 * 2 = 1210.
    Card(Handle<Node> strip, const ZarnStage& stage, int index)
        : strip_(strip),
          stage_(stage),
          number_(std::to_string(index)),
          left_(kGap + kPitch * static_cast<float>(index)) {}

    /// Gives its march button.
    Handle<Button> Build() const {
        // 820 is the whole height of the strip, which BuildPve lays from 170 to 990.
        AddCard(strip_, "Card" + number_, Band(0, 820), stage_.unlocked ? CARD2 : kLockedCard);
        AddPicture();
        AddTitle();
        AddDefender();
        AddRewards();
        if (!stage_.unlocked) {
            Write("Rq", stage_.requirement, Band(560, 640, 20),
                  {.size = 23, .color = NO, .align = Center});
        }
        // The callback copies the id, because the Card is gone by the time the button is pressed.
        // A locked stage keeps its button, disabled, with the requirement as the reason.
        return AddOrderButton(
            strip_, "Go" + number_, "XUẤT QUÂN", Band(690, 780, 90),
            {.size = 30, .enabled = stage_.unlocked, .whyNot = stage_.requirement},
            [id = stage_.id] { ZARN_SliceClient::OpenStage(id); });
    }

private:
    // Spans the card between two heights of the strip, drawn in by `margin` on both sides. For
    // card 1, whose left edge is 620, Band(690, 780, 90) runs from 710 to 1090.
    Edges Band(float top, float bottom, float margin = 0) const {
        return {left_ + margin, top, left_ + kCardWidth - margin, bottom};
    }

    // The number tells the same part of two cards apart, since they share one strip as parent.
    Handle<Label> Write(const char* name, std::string_view text, const Edges& edges,
                        const TextLook& look) const {
        return AddText(strip_, name + number_, text, edges, look);
    }

    void AddPicture() const {
        const Ref<Sprite> art = StrongholdsScreen::StageArt(stage_.id);
        const bool open = stage_.unlocked;
        // The veil and the edge belong to the picture. If AddIcon gives nothing, they are left out
        // and the title stands on the plain card.
        if (AddIcon(strip_, "Art" + number_, art, Band(0, 200), open ? kWhite : kLockedArt)) {
            AddBox(strip_, "ArtDim" + number_, Band(0, 200), kArtVeil);
            AddBox(strip_, "ArtEdge" + number_, Band(198, 202), open ? Kit::GOLD_D : kLockedEdge);
        }
    }

    void AddTitle() const {
        const auto overArt = [this](const char* name, std::string_view text, const Edges& edges,
                                    float size, Color color) {
            Write(name, text, edges, {.size = size, .color = color, .align = Center, .bold = true})
                ->SetOutline(0.2f);
        };
        const bool open = stage_.unlocked;
        overArt("No", fmt::format("[{}]", stage_.id), Band(20, 80), 40, open ? Kit::GOLD : DIM);
        overArt("Nm", stage_.name, Band(85, 145, 12), 40, open ? INK : DIM);
        // Cleared is asked first, so a stage that has fallen says so whatever its unlocked flag
        // holds.
        if (stage_.cleared) {
            overArt("St", "ĐÃ HẠ", Band(150, 195), 28, OK);
        } else {
            overArt("St", open ? "CÓ THỂ ĐÁNH" : "CHƯA MỞ", Band(150, 195), 28,
                    open ? Kit::GOLD : NO);
        }
    }

    void AddDefender() const {
        Write("Ds", stage_.desc, Band(205, 305, 30), {.align = TopLeft});
        std::string defender = "Thủ thành: " + stage_.defendingMasterName;
        if (!stage_.defendingElement.empty()) {
            defender += "  <color=#E8C070>[Hệ " + stage_.defendingElement + "]</color>";
        }
        Write("Dm", defender, Band(305, 360, 30), {.size = 21, .color = NO, .align = TopLeft});
    }

    void AddRewards() const {
        AddBox(strip_, "Dv" + number_, Band(370, 372, 30), Kit::GOLD_D);
        AddHeading(strip_, "RwH" + number_, "CHIẾN LỢI PHẨM", Band(385, 425, 30), 24);
        // An older server names no silver.
        const std::string silver = stage_.rewardSilver > 0
                                       ? fmt::format(", {} Bạc", WrittenNumber(stage_.rewardSilver))
                                       : "";
        Write(
            "Rw",
            fmt::format("Lần hạ đầu:  {}{}\nMỗi lần thắng:  {} Vàng, {} Lương{}", stage_.rewardName,
                        stage_.cleared ? "  (đã nhận)" : "", WrittenNumber(stage_.rewardGold),
                        WrittenNumber(stage_.rewardElixir), silver),
            Band(430, 560, 30), {.size = 23, .align = TopLeft});
        // Fits between the requirement, which ends at 640, and the march button, which starts at
        // 690.
        if (!stage_.bossDrop.empty()) {
            Write("Bd", stage_.bossDrop, Band(642, 690, 30),
                  {.size = 20, .color = Items::RarityColor("vang"), .align = TopLeft});
        }
    }

    Handle<Node> strip_;
    // Refers to the caller's stage, so a card must not outlive the list that it is made from.
    const ZarnStage& stage_;
    std::string number_;
    float left_;
};

}  // namespace

// With stages cleared, cleared, open, locked it gives 2. With five stages all unlocked and cleared
// it gives 4, and for an empty list 0, which is then no valid index.
int StrongholdsScreen::Focus(const std::vector<ZarnStage>& stages) {
    int lastOpen = 0;
    for (int i = 0; i < Count(stages); ++i) {
        if (stages[i].unlocked && !stages[i].cleared) {
            return i;
        }
        lastOpen = stages[i].unlocked ? i : lastOpen;
    }
    return lastOpen;
}

// Gives null when pictures are switched off, so callers have to cope with a stage that has none.
Ref<Sprite> StrongholdsScreen::StageArt(int stageId) {
    return ShowsPictures() ? HeroArt::Picture("ZARN_STAGE/", fmt::format("STAGE_{}", stageId))
                           : nullptr;
}

void StrongholdsScreen::BuildPve() {
    const Handle<Node> root = ZARN_SliceUI::I->NewPanel("CỨ ĐIỂM");
    // Emptied before the early return as well, because the old handles belong to an earlier build
    // of the panel.
    stageButtons.clear();
    const auto state = ZARN_SliceClient::state;
    if (!state) {
        AddWait(root);
        return;
    }
    if (state->sectChosen) {
        btnLoadout = AddButton(root, "OpenLoadout", "Ô VÕ CÔNG", {30, 18, 280, 80}, {},
                               [] { LoadoutScreen::OpenLoadout(kName); });
    }
    AddButton(root, "PveArmy", "LÍNH MANG ĐI", {295, 18, 575, 80}, {}, ToggleArmyPick);
    constexpr float kArmyPickWidth = 580;
    // An open army pick takes the left 580 units; the hint and the strip both start to the right
    // of it.
    const float left = ZARN_SliceUI::I->pveArmyPick ? kArmyPickWidth : 0;
    const Handle<Label> hint =
        AddText(root, "Hint",
                "Mang quân (đội công) và NHÂN VẬT MÔN PHÁI đi đánh. Hạ cứ điểm lần đầu để nhận "
                "trang bị. Lính thả ra trận không trở về.",
                {left, 110, 1920, 150}, {.size = 24, .color = DIM, .align = Center});
    // An injury takes the place of the usual hint. Line is handed over as a function, so that the
    // text can be worked out anew while the label stands.
    if (ZARN_HeroInjuryUI::Hurt()) {
        hint->SetText(ZARN_HeroInjuryUI::Line());
        ZARN_HeroInjuryUI::KeepCurrent(hint, ZARN_HeroInjuryUI::Line);
    }

    const std::vector<ZarnStage>& stages = state->stages;
    // For five stages the content is 30 + 590 * 5 = 2980 wide, which leaves a gap after the last
    // card. With the focus on card 2, focusX is 30 + 1180 + 280 = 1490, the middle of that card.
    // `strip_` lives in the screen and so outlasts a rebuild; OnClosing empties it.
    const Handle<Node> strip = ZARN_CardStrip::Make(
        root, "Pve", {left, 170, 1920, 990},
        {.contentW = kGap + kPitch * static_cast<float>(stages.size()),
         .step = kPitch,
         .focusX = kGap + kPitch * static_cast<float>(Focus(stages)) + kCardWidth / 2,
         .drawnBefore = &strip_});
    for (int i = 0; i < Count(stages); ++i) {
        stageButtons.push_back(Card(strip, stages[i], i).Build());
    }
}

}  // namespace Orvessa::Keepwright
