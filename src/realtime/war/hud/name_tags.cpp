/*
 * Writes names over squads and over owned villages, in two layers that work alike. Each refresh
 * starts its tag pool with Begin, takes a label with Next for whatever is to be named, and ends
 * with HideRest, which puts away the labels left over from a fuller frame. HideRest also runs when
 * there is no war or the world is not ready, so old tags do not linger.
 */
#include "realtime/war/hud/name_tags.hpp"

#include "base/camera/camera_controller.hpp"
#include "core/lookup.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/screen.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/entities/entity.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "services/language/i18n.hpp"
#include "services/language/language.hpp"
#include "services/language/wording.hpp"
#include "ui/kit.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

/// How many tags there may be, and how large. Seen from high up there are more squads.
struct Crowd {
    int most = 40;
    float scale = 1.0f;
};

Crowd CrowdNow() {
    constexpr float kHighUp = 12.0f;
    // Without a camera controller the usual limits hold. A zoom of exactly 12 already counts as
    // high and gives 70 tags at 0.8 of the size.
    const bool isHigh =
        CameraController::instanse && CameraController::instanse->ZarnZoom() >= kHighUp;
    return isHigh ? Crowd{.most = 70, .scale = 0.8f} : Crowd();
}

/// Clear of the army's cards and of the rest of the HUD.
bool HasRoomAt(Vec3 screen) {
    constexpr float kCards = 0.12f;  // of the screen's height
    constexpr float kBeside = 80;    // pixels
    constexpr float kAbove = 20;
    const auto width = static_cast<float>(Screen::Width());
    const auto height = static_cast<float>(Screen::Height());
    // A negative z lies behind the camera. Heights count from the bottom: on a screen 1000 pixels
    // high, a tag needs a y above 120 and below 1020.
    return screen.z >= 0 && screen.x > -kBeside && screen.x < width + kBeside &&
           screen.y > kCards * height && screen.y < height + kAbove && !LabelOverHud(screen);
}

// Looser than HasRoomAt: it ignores the cards and the HUD, and lets a point lie up to 40 pixels
// under the lower edge.
bool IsOnScreen(Vec3 screen) {
    constexpr float kAside = 100;  // pixels
    constexpr float kAbove = 40;
    return screen.z >= 0.0f && screen.x >= -kAside &&
           screen.x <= static_cast<float>(Screen::Width()) + kAside && screen.y >= -kAbove &&
           screen.y <= static_cast<float>(Screen::Height()) + kAbove;
}

}  // namespace

void MpSquadTags::RefreshHud() {
    kvSqTags.Begin();
    if (lab.Find<MpWar>()->kv && lab.worldReady) {
        KvSquadTagsTick();
    }
    kvSqTags.HideRest();
}

void MpSquadTags::KvSquadTagsTick() {
    constexpr float kOverheadMetres = 2.6f;
    const Crowd crowd = CrowdNow();
    for (const WarOverviewTail::Squad& squad : lab.Find<MpWar>()->kvSqSmooth.kvSq) {
        const Vec3 screen = lab.scene.ScreenOf(InRoom(squad.at), kOverheadMetres);
        // Squads without room on the screen use up none of the limit. Once it is reached, the
        // squads later in the list go without a tag.
        if (kvSqTags.Used() < crowd.most && HasRoomAt(screen)) {
            ShowTag(squad, screen, crowd.scale);
        }
    }
}

int MpSquadTags::OwnerOf(const WarOverviewTail::Squad& squad) const {
    const std::map<int, int>& owners = lab.Find<MpWar>()->kvSqOwner;
    // A squad that has no entry among the owners counts as a guard.
    return ValueOr(owners, squad.sid, kGuards);
}

void MpSquadTags::ShowTag(const WarOverviewTail::Squad& squad, Vec3 screen, float scale) {
    constexpr Color kMine{1, 0.84f, 0.3f};
    constexpr Color kAlly{0.55f, 0.82f, 1};
    constexpr Color kFoe{1, 0.5f, 0.4f};
    constexpr float kSize = 20;
    constexpr float kSizeOfGuards = 16;
    const int owner = OwnerOf(squad);
    const bool isGuard = owner == kGuards;
    // Null for guards, and also for an owner whose entity is not found; both the colour and the
    // text below have to cope with that.
    const Ent* lord = lab.entities.Find(owner);
    const bool isAlly = squad.team == lab.link.myTeam;
    // The player's own squads are tested first, because they would otherwise pass for an ally's.
    // Guards take the colour of their team.
    const Color color = lord != nullptr && lord->ent == lab.link.myEnt ? kMine
                        : isAlly                                       ? kAlly
                                                                       : kFoe;
    const Handle<Label> tag = kvSqTags.Next(lab.Find<MpHud>()->safe, screen);
    // With no lord to name, a general word stands in: village troops for guards, otherwise ally or
    // enemy by team.
    tag->SetText(lord != nullptr ? BfName(*lord)
                                 : ZARN_I18N::T(isGuard  ? "Quân làng"
                                                : isAlly ? "Đồng đội"
                                                         : "Quân địch"));
    // Seen from high up, guards are written at 0.8 * 16 = 12.8 and others at 0.8 * 20 = 16.
    tag->SetFontSize(scale * (isGuard ? kSizeOfGuards : kSize));
    tag->color = color.WithAlpha(isGuard ? 0.7f : 1.0f);
}

// ---- Villages

void MpOwnerTags::RefreshHud() {
    kvOwnerTags.Begin();
    if (lab.Find<MpWar>()->kv && lab.worldReady) {
        KvOwnerTagsTick();
    }
    kvOwnerTags.HideRest();
}

void MpOwnerTags::KvOwnerTagsTick() {
    constexpr float kOver = 7.0f;  // metres
    constexpr Color kOwn{1, 0.84f, 0.3f};
    constexpr Color kAlly{0.5f, 0.78f, 1};
    constexpr Color kFoe{1, 0.45f, 0.35f};
    const WarLand& land = lab.Find<MpWar>()->land;
    for (const auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        const Vec3 screen = lab.scene.ScreenOf(InRoom(land.kvG->Plots[plot].Ground()), kOver);
        // Skipped before Next is called, so a village without an owner or off the screen takes no
        // label from the pool.
        if (village.kvOwner.empty() || !IsOnScreen(screen)) {
            continue;
        }
        const Handle<Label> tag = kvOwnerTags.Next(lab.Find<MpHud>()->safe, screen);
        const std::string name = Literal(village.kvOwner);
        tag->SetText(village.mine ? Worded("★ THÀNH CỦA TÔI · {}", name) : name);
        // Being the player's own outranks the team, so the own village is gold and not the blue of
        // allies.
        tag->color = village.mine                                  ? kOwn
                     : land.kvG->PlotTeam[plot] == lab.link.myTeam ? kAlly
                                                                   : kFoe;
    }
}

}  // namespace Orvessa::Keepwright
