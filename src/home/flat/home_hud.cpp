/*
 * Recolours the two resource bars of the home screen once, and fades a row of buttons out and in.
 * Update does nothing until UI_Main exists, tries ColourBars each frame until it succeeds, and
 * searches for the buttons every half second until some are found. navHidden, set each frame from
 * the building options, tells FadeRow which way to go.
 */
#include "home/flat/home_hud.hpp"

#include "base/home/ui_main.hpp"
#include "base/ui_building_options.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/math/color.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "home/ground/home_slice.hpp"
#include "ui/skin/ui_skin.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view NAV[] = {"BtnSect", "BtnPve", "BtnGear", "BtnArmy", "BtnShop"};

constexpr Color GOLD_BAR{0.8f, 0.6f, 0.26f};
constexpr Color FOOD_BAR{0.5f, 0.62f, 0.3f};
constexpr Color NAV_TINT{0.7f, 0.58f, 0.5f};  ///< without the second art set

}  // namespace

void ZARN_HomeHud::Boot() {
    if (!_i && !ZARN_HomeSlice::Off()) {
        _i = CreatePersistent<ZARN_HomeHud>("~ZARN_HomeHud");
    }
}

void ZARN_HomeHud::Update() {
    if (!UI_Main::instanse) {
        return;
    }
    if (!barsDone) {
        ColourBars();
    }
    if (nav.empty() && scan.IsDue(Time::Unscaled())) {
        FindRow();
    }
    const Handle<UI_BuildingOptions> options = UI_BuildingOptions::instanse;
    navHidden = options && options->_elements->ActiveInHierarchy();
    FadeRow();
}

void ZARN_HomeHud::ColourBars() {
    const UI_Main& home = *UI_Main::instanse;
    // Until both bars exist nothing is changed and barsDone stays false, so the next frame tries
    // again.
    if (!home._goldBar || !home._elixirBar) {
        return;
    }
    const Ref<Sprite>& sprite = home._goldBar->sprite;
    // Logged before the colours are overwritten below.
    Log::Info("[ZARN_HH] thanh tai nguyen goc: vang {} {} | luong {}",
              Format::Rgba(home._goldBar->color), sprite ? sprite->Name() : "-",
              Format::Rgba(home._elixirBar->color));
    home._goldBar->color = GOLD_BAR;
    home._elixirBar->color = FOOD_BAR;
    if (home._battleButton && home._battleButton->target && !ZARN_UiSkin::Off()) {
        home._battleButton->target->color = kWhite;
    }
    barsDone = true;
}

void ZARN_HomeHud::FindRow() {
    const Handle<Node> canvas = Node::FindActive("~ZARN_SliceHome");
    if (!canvas) {
        return;
    }
    for (const Handle<Node>& button : canvas->Tree()) {
        if (std::ranges::count(NAV, button->Name()) == 0) {
            continue;
        }
        if (const Handle<Image> image = button->Get<Image>(); image && ZARN_UiSkin::Off()) {
            image->color = NAV_TINT;
        }
        // A CanvasGroup lets one alpha fade the button with all that is in it.
        nav.push_back(button->GetOrAdd<CanvasGroup>());
    }
    if (!nav.empty()) {
        Log::Info("[ZARN_HH] hang nut man nha: {}", nav.size());
    }
}

void ZARN_HomeHud::FadeRow() const {
    constexpr float kPace = 8;  // a second
    for (const Handle<CanvasGroup>& group : nav) {
        if (group) {
            // A full fade takes 1/8 s: at 0.025 s a frame, alpha moves by 0.2. Unscaled time keeps
            // it going while the game's clock is stopped.
            group->alpha =
                MoveTowards(group->alpha, navHidden ? 0.0f : 1.0f, kPace * Time::UnscaledDelta());
            // Taps are cut off at once, not when the fade ends.
            group->interactable = group->catchesPointer = !navHidden;
        }
    }
}

}  // namespace Orvessa::Keepwright
