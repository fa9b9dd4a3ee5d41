/*
 * Shows a card at the top of the home screen whose button sends the player into a tower room.
 * Update asks Wanted() each frame, has Build make the canvas the first time the answer is yes, and
 * from then on just switches that canvas on or off. Go, the button's action, asks Wanted() again
 * before it enters the room, so card and button obey one condition.
 */
#include "screens/hero/home/newbie_quest.hpp"

#include <cmath>

#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "screens/hero/hooks.hpp"
#include "screens/hero/host/slice_ui.hpp"
#include "screens/hero/parts/panel_parts.hpp"
#include "session/events.hpp"
#include "session/player.hpp"
#include "session/telemetry/funnel.hpp"
#include "stage/canvas_order.hpp"
#include "stage/room.hpp"
#include "ui/palette.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Offers new players their first quest.
constexpr OnUnlessZero OffersQuest{"-zarnnewbie"};

using namespace HeroParts;

constexpr Color kCard{0.08f, 0.05f, 0.04f, 0.88f};

bool Wanted() {
    // The test of `state` must stay ahead of the reads through it, since no state may have arrived
    // yet. Update and Go dereference `state` on the strength of a true answer here.
    const auto& state = ZARN_SliceClient::state;
    return ZARN_SliceUI::AtHome() && !Stage::room.isOpen && !Kit::TemplatePopupOpen() && state &&
           state->sectChosen && !state->newbieTttDone && OffersQuest();
}

void Go() {
    if (!Wanted()) {
        return;
    }
    const int kills = ZARN_SliceClient::state->newbieTttKills;
    HeroHooks::enterWorldRoom(fmt::format("ttt1_{}@ttt", Player::instanse->data.id));
    Toast(fmt::format(
        "THỬ VÕ CÔNG: kéo cần di chuyển, bấm ĐÁNH và CHIÊU — hoặc bật TỰ ĐÁNH. Hạ {} quái!",
        kills));
    ZARN_Funnel::Ev("newbie_go");
}

}  // namespace

void ZARN_NewbieQuest::Boot() {
    CreatePersistent<ZARN_NewbieQuest>("~ZARN_NewbieQuest");
}

void ZARN_NewbieQuest::OnCreated() {
    // The canvas is a child of this node, so it goes too. Update relies on `cv` testing empty
    // afterwards to build a card with the new account's kill count.
    SessionEvents::accountChanged.Connect(this, [this] { GetNode()->DestroyChildren(); });
}

void ZARN_NewbieQuest::Update() {
    const bool shows = Wanted();
    if (shows && !cv) {
        Build(ZARN_SliceClient::state->newbieTttKills);
    }
    if (cv) {
        cv->SetActive(shows);
    }
    if (shows) {
        pulse += Time::UnscaledDelta();
        // The scale swings between 0.96 and 1.04 about every 1.26 seconds (2π / 5). The path must
        // match the names "R" and "Go" given in Build.
        cv->Find("R/Go")->SetLocalScale(1 + 0.04f * std::sin(5 * pulse));
    }
}

void ZARN_NewbieQuest::Build(int kills) {
    cv = Kit::MakeCanvas("~ZARN_NewbieQuestUI", CanvasOrder::kNewbieQuest);
    cv->SetParent(GetNode());
    const Handle<Node> root =
        AddRect(cv, "R", Placement::At(Anchor::kTop, {}, kReferenceSize, Anchor::kTop));
    AddRow(root, "Q", {600, 205, 1320, 300}, kCard);
    AddBox(root, "QE", {600, 205, 606, 300}, Kit::GOLD);
    AddHeading(root, "T", "THỬ VÕ CÔNG", {622, 209, 1100, 243}, 28);
    AddText(root, "D",
            fmt::format("Hạ {} quái trong một lượt ở Thông Thiên Tháp tầng 1 → nhận BINH KHÍ XANH "
                        "của môn phái",
                        kills),
            {622, 246, 1140, 298}, {.size = 19, .color = kPageInk, .align = TextAlign::TopLeft});
    AddButton(root, "Go", "ĐI NGAY", {1150, 218, 1310, 288}, {.size = 22}, Go);
}

}  // namespace Orvessa::Keepwright
