#include "combat/generals/home_generals.hpp"

#include "combat/generals/battle_hud.hpp"
#include "combat/generals/general_presenter.hpp"
#include "combat/generals/general_stage.hpp"
#include "engine/scene/registry.hpp"
#include "session/events.hpp"
#include "stage/canvas_order.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kEdge{0.588f, 0.431f, 0.22f};

Ref<Sprite> FaceOf(const ZARN_GeneralDef& general) {
    return ZARN_Art::S(fmt::format("zarn_face_{}", general.key));
}

}  // namespace

void ZARN_HomeGenerals::Boot() {
    if (!_i && ZARN_Generals::HISTORICAL_ENABLED) {
        _i = CreatePersistent<ZARN_HomeGenerals>("~ZARN_Generals");
    }
}

void ZARN_HomeGenerals::Start() {
    ZARN_BattleHUD::Ensure();
    BuildOpenButton();
    BuildPanel();
    Close();
    SessionEvents::ended.Connect(this, &ZARN_HomeGenerals::Close);
}

void ZARN_HomeGenerals::Update() {
    const bool isInBattle = Stage::IsShowing(Stage::View::Battle);
    openCanvas->GetNode()->SetActive(!isInBattle);
    if (isInBattle) {
        Close();
    }
}

void ZARN_HomeGenerals::BuildOpenButton() {
    openCanvas = Kit::MakeCanvas("~ZARN_GeneralsButton", CanvasOrder::kNavBar);
    openCanvas->GetNode()->SetParent(GetNode());
    const Handle<LayoutRect> anchor =
        AddRect(openCanvas, "Anchor",
                Placement::At(Anchor::kBottomLeft, {30, 518}, {112, 112}, Anchor::kBottomLeft));
    const Handle<Button> button =
        Kit::Btn(anchor, "OpenGenerals", "", 1, {}, Kit::kNormal, [this] { Open(); });
    openFace = Kit::Raw(button, "Face", FaceOf(ZARN_Generals::Selected()),
                        {.offsetMin = {8, 22}, .offsetMax = {-8, -6}});
    Kit::Text(button, "Lbl", "TƯỚNG", 17, Kit::GOLD, TextAlign::Center,
              {.anchorMax = Anchor::kBottomRight, .offsetMin = {4, 4}, .offsetMax = {-4, 22}},
              Kit::kBold);
}

void ZARN_HomeGenerals::BuildPanel() {
    panelCanvas = Kit::MakeCanvas("~ZARN_GeneralsPanel", CanvasOrder::kHeroPanels);
    panelCanvas->GetNode()->SetParent(GetNode());
    Kit::Veil(panelCanvas, "BG", {0.055f, 0.045f, 0.058f, 0.985f});
    Kit::Panel(panelCanvas, "Vignette", "zarn_vignette", {}, kWhite.WithAlpha(0.9f));
    const Handle<LayoutRect> root = Kit::Root(panelCanvas);

    Kit::Box(root, "TitleBar", "zarn_white", {0, 0, 1920, 92}, {0.086f, 0.07f, 0.086f});
    Kit::Box(root, "TitleEdge", "zarn_white", {0, 90, 1920, 93}, kEdge);
    Kit::Txt(root, "Title", "DANH TƯỚNG ĐẠI VIỆT", 40, {0.96f, 0.88f, 0.7f}, TextAlign::Center,
             {0, 22, 1920, 78}, Kit::kBold);
    Kit::Pic(root, "DivL", ZARN_Art::S("zarn_divider"), {500, 42, 700, 62});
    Kit::Pic(root, "DivR", ZARN_Art::S("zarn_divider"), {1220, 42, 1420, 62});
    Kit::Button4(root, "Close", "ĐÓNG", 22, {1740, 20, 1892, 74}, Kit::kNormal,
                 [this] { Close(); });
    Kit::Box(root, "Rail", "zarn_white", {0, 93, 250, 1080}, {0.086f, 0.072f, 0.082f});
    Kit::Box(root, "RailEdge", "zarn_white", {248, 93, 251, 1080}, {0.35f, 0.26f, 0.15f});
    for (const ZARN_GeneralDef& general : ZARN_Generals::All()) {
        AddToRail(root, general);
    }
    stage = AddRect(root, "Stage");
}

void ZARN_HomeGenerals::AddToRail(Handle<Node> root, const ZARN_GeneralDef& general) {
    constexpr Edges kFirst{28, 130, 222, 324};
    constexpr float kGap = 18;
    const Handle<Button> button =
        Kit::HitArea(root, fmt::format("Rail_{}", general.key), kFirst.Row(Count(railRect), kGap),
                     [this, key = general.key] { Pick(key); });
    railRect.push_back(button->GetRect());
    railRing.push_back(Kit::Pic(button, "Ring", ZARN_Art::S("zarn_ring_normal"), {0, 0, 194, 154}));
    Kit::Pic(button, "Face", FaceOf(general), {16, 16, 178, 138});
    Kit::Txt(button, "Nm", general.name, 19, {0.88f, 0.82f, 0.7f}, TextAlign::Center,
             {0, 156, 194, 190}, Kit::kBold);
}

void ZARN_HomeGenerals::Open() {
    panelCanvas->GetNode()->SetActive(true);
    Pick(ZARN_Generals::Selected().key);
}

void ZARN_HomeGenerals::Pick(std::string_view key) {
    viewing = key;
    Refresh();
}

void ZARN_HomeGenerals::Choose() {
    ZARN_Generals::Select(viewing);
    ZARN_GeneralPresenter::BattleReset();
    openFace->sprite = FaceOf(ZARN_Generals::Selected());
    Refresh();
}

void ZARN_HomeGenerals::Refresh() {
    constexpr float kViewed = 1.06f;
    constexpr Color kOther{0.72f, 0.68f, 0.62f};
    const ZARN_GeneralDef* general = ZARN_Generals::Get(viewing);
    if (!general) {
        return;
    }
    for (std::size_t i = 0; i < railRing.size(); ++i) {
        const bool isViewed = &ZARN_Generals::All()[i] == general;
        railRing[i]->sprite = ZARN_Art::S(isViewed ? "zarn_ring_ult" : "zarn_ring_normal");
        railRing[i]->color = isViewed ? kWhite : kOther;
        railRect[i]->GetNode()->SetLocalScale(isViewed ? kViewed : 1);
    }
    stage->GetNode()->DestroyChildren();
    FillGeneralStage(stage, *general, [this] { Choose(); });
}

}  // namespace Orvessa::Keepwright
