/*
 * Connects the sprites to the rest of the program by declaring their hooks, filling the
 * interface's picture hook and tying raw capture to the application's start.
 */
#include "sprites/install.hpp"

#include "engine/platform/application.hpp"
#include "sprites/beauty_raw.hpp"
#include "sprites/hooks.hpp"
#include "sprites/temp_art.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

// Gives null when the set is missing or has no frames.
Ref<Sprite> TroopStandingFrame(Data::UnitID id) {
    const Ref<FrameSet> standing =
        ZARN_TempArt::Load(ZARN_TempArt::TROOP_VISUAL.ValueOr(id), SpriteAction::kStand);
    return standing && !standing->frames.empty() ? standing->frames.front() : nullptr;
}

}  // namespace

void InstallSprites() {
    Hooks::Declare({&SpriteHooks::gridStepX, &SpriteHooks::sheetLoaded});
    UiHooks::troopStandingFrame.Fill(TroopStandingFrame);
    Application::started.Connect(ZARN_BeautyRaw::Init);
}

}  // namespace Orvessa::Keepwright
