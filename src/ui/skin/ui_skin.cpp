#include "ui/skin/ui_skin.hpp"

#include <unordered_map>

#include "core/log.hpp"
#include "engine/scene/registry.hpp"
#include "engine/ui/controls.hpp"
#include "ui/art.hpp"
#include "ui/skin/skin_effects.hpp"
#include "ui/skin/ui3.hpp"
#include "ui/theme/theme.hpp"

namespace Orvessa::Keepwright {
namespace {

/// After the screens, so that what they change in a frame is dressed and fitted in that frame.
constexpr int kExecutionOrder = 1000;

/// A button that now wears one of the skin's plates is pressed in that plate too.
void MatchPressedSprite(Image& image) {
    const std::string& plate = image.sprite->Name();
    const Handle<Button> button = image.GetNode()->Get<Button>();
    if (button && button->target.Get() == &image && button->transition == Transition::SpriteSwap &&
        (plate == "ui2_btn_primary" || plate == "ui2_btn")) {
        button->sprites = {.pressed = ZARN_UiSkin::S(plate + "_p", Skin::kPlateBorder),
                           .disabled = button->sprites.disabled};
    }
}

}  // namespace

void ZARN_UiSkin::Boot() {
    if (!instance_ && !Off()) {
        instance_ = CreatePersistent<ZARN_UiSkin>("~ZARN_UiSkin");
    }
}

Ref<Sprite> ZARN_UiSkin::S(const std::string& name, float border) {
    static std::unordered_map<std::string, Ref<Sprite>> sprites;
    const auto [entry, isNew] = sprites.try_emplace(name);
    if (isNew) {
        entry->second = LoadWholeSprite("ZARN_UI2/" + name, name, {border, border, border, border});
        if (!entry->second) {
            Log::Warning("[ZARN_UI2] thieu {}", name);
        }
    }
    return entry->second;
}

void ZARN_UiSkin::Set(Image& image, const Ref<Sprite>& sprite, ImageType type, Color color,
                      bool keepFill) {
    if (!sprite || (image.sprite == sprite && image.color == color)) {
        return;
    }
    image.sprite = sprite;
    image.color = color;
    if (!keepFill) {
        image.type = type;
    }
    if (type == ImageType::Sliced) {
        image.pixelsPerUnitMultiplier = 1;
    }
    MatchPressedSprite(image);
}

int ZARN_UiSkin::ExecutionOrder() const {
    return kExecutionOrder;
}

void ZARN_UiSkin::Update() {
    ZARN_SafeArea::EnsureSimOverlay();
    if (!scan_.IsDue()) {
        return;
    }
    // The rules build on the theme's work; after them it would take a medal for a button's icon.
    if (ZARN_Theme::instance) {
        ZARN_Theme::instance->StyleNewWidgets();
    }
    ZARN_HudTubes::Apply();
    for (const Handle<Image>& image : FindAll<Image>()) {
        Rule(*image);
    }
    for (const Handle<Label>& label : FindAll<Label>()) {
        TextRule(*label);
    }
}

void ZARN_UiSkin::LateUpdate() {
    safeArea_.FitAll();
}

}  // namespace Orvessa::Keepwright
