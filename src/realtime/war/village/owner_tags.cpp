/*
 * Writes the owner's name over each village that has one and is on the screen or close to it, gold
 * for the player's own, blue for allies and red for foes. The tags come from a pool and are dealt
 * out anew at each refresh: Begin, then Next for each name, then HideRest.
 */
#include "realtime/war/village/owner_tags.hpp"

#include "engine/platform/screen.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/wording.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwn{1, 0.84f, 0.3f};
constexpr Color kAlly{0.5f, 0.78f, 1};
constexpr Color kFoe{1, 0.45f, 0.35f};

// The margins keep a tag whose point has just left the screen: at a width of 1920, x may run from
// -100 to 2020.
bool IsOnScreen(Vec3 screen) {
    constexpr float kAside = 100;  // pixels
    constexpr float kAbove = 40;
    return screen.z >= 0.0f && screen.x >= -kAside &&
           screen.x <= static_cast<float>(Screen::Width()) + kAside && screen.y >= -kAbove &&
           screen.y <= static_cast<float>(Screen::Height()) + kAbove;
}

}  // namespace

void MpOwnerTags::RefreshHud() {
    kvOwnerTags.Begin();
    if (lab.Find<MpWar>()->kv && lab.worldReady) {
        KvOwnerTagsTick();
    }
    // Runs even when no names were dealt out, or those of the last refresh would stay.
    kvOwnerTags.HideRest();
}

void MpOwnerTags::KvOwnerTagsTick() {
    constexpr float kOver = 7.0f;  // metres
    const WarLand& land = lab.Find<MpWar>()->land;
    for (const auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        const Vec3 screen = lab.scene.ScreenOf(InRoom(land.kvG->Plots[plot].Ground()), kOver);
        if (village.kvOwner.empty() || !IsOnScreen(screen)) {
            continue;
        }
        const Handle<Label> tag = kvOwnerTags.Next(lab.Find<MpHud>()->safe, screen);
        // A player has chosen this text, so it goes through Literal before it is set or joined
        // with other wording.
        const std::string name = Literal(village.kvOwner);
        tag->SetText(village.mine ? Worded("★ THÀNH CỦA TÔI · {}", name) : name);
        // Ownership is tested before the team, so the player's own village is gold whatever team
        // its plot has.
        tag->color = village.mine                                  ? kOwn
                     : land.kvG->PlotTeam[plot] == lab.link.myTeam ? kAlly
                                                                   : kFoe;
    }
}

}  // namespace Orvessa::Keepwright
