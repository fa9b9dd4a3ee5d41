#include "realtime/war/village/owner_tags.hpp"

#include "engine/platform/screen.hpp"
#include "engine/text/rich_text.hpp"
#include "realtime/battlefield/wording.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/floor.hpp"
#include "realtime/war/village/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "services/translation/i18n_runner.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwn{1, 0.84f, 0.3f};
constexpr Color kAlly{0.5f, 0.78f, 1};
constexpr Color kFoe{1, 0.45f, 0.35f};

bool IsOnScreen(Vec3 screen) {
    constexpr float kAside = 100;  // pixels
    constexpr float kAbove = 40;
    return screen.z >= 0.0f && screen.x >= -kAside &&
           screen.x <= static_cast<float>(Screen::Width()) + kAside && screen.y >= -kAbove &&
           screen.y <= static_cast<float>(Screen::Height()) + kAbove;
}

}  // namespace

void MpOwnerTags::RefreshHud() {
    used_ = 0;
    if (lab.Find<MpWar>()->kv && lab.worldReady) {
        KvOwnerTagsTick();
    }
    for (int i = used_; i < Count(kvOwnerTags); ++i) {
        kvOwnerTags[i]->GetNode()->SetActive(false);
    }
}

void MpOwnerTags::KvOwnerTagsTick() {
    constexpr float kOver = 7.0f;  // metres
    const WarLand& land = lab.Find<MpWar>()->land;
    const Handle<LayoutRect> safe = lab.Find<MpHud>()->safe;
    for (const auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        const Vec3 screen = lab.scene.ScreenOf(InRoom(land.kvG->Plots[plot].Ground()), kOver);
        if (village.kvOwner.empty() || !IsOnScreen(screen)) {
            continue;
        }
        const Handle<Label> tag = NextTag();
        const std::string name = Literal(village.kvOwner);
        tag->GetRect()->SetAnchoredPosition(safe->ToLocal(Vec2(screen)));
        tag->SetText(village.mine ? Worded("★ THÀNH CỦA TÔI · {}", name) : name);
        tag->color = village.mine                                  ? kOwn
                     : land.kvG->PlotTeam[plot] == lab.link.myTeam ? kAlly
                                                                   : kFoe;
    }
}

Handle<Label> MpOwnerTags::NextTag() {
    if (used_ == Count(kvOwnerTags)) {
        const auto tag =
            Kit::Text(lab.Find<MpHud>()->safe, fmt::format("kvOwn{}", used_), "", 26, kWhite,
                      TextAlign::Center, Placement::At(Anchor::kCenter, {}, {440, 40}));
        tag->SetWrap(false);
        tag->SetOutline(0.28f);
        tag->GetNode()->Add<Untranslated>();  // it holds what a player has written
        tag->GetNode()->SetAsFirstSibling();  // behind the controls
        kvOwnerTags.push_back(tag);
    }
    const Handle<Label> tag = kvOwnerTags[used_++];
    tag->GetNode()->SetActive(true);
    return tag;
}

}  // namespace Orvessa::Keepwright
