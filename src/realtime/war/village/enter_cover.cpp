/*
 * Covers the screen and holds a BlindCameras from the first tick until the villages have all stood
 * for a second, or 25 seconds have gone by. Each tick asks IsWanted; at its first no, both are
 * given up and kvEnterDone turns later ticks into nothing.
 */
#include "realtime/war/village/enter_cover.hpp"

#include "core/log.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLongest = 25.0f;  // seconds
constexpr float kSettling = 1.0f;

Handle<Node> Show(Handle<Node> hud) {
    constexpr int kOverAll = 30000;
    constexpr Color kDark{0.04f, 0.03f, 0.03f};
    constexpr Color kPale{1, 0.92f, 0.75f};
    const Handle<Image> cover = Kit::Veil(hud, "kvEnter", kDark);
    cover->GetNode()->Add<Canvas>(kOverAll)->overrideSorting = true;
    Kit::Text(cover, "t", "ĐANG VÀO TRẬN…", 54, kPale, TextAlign::Center, {});
    return cover->GetNode();
}

}  // namespace

void KvEnterCover::Tick(const Now& now, Handle<Node> hud) {
    if (kvEnterDone) {
        return;
    }
    // Set by the first tick only: one at 10 s gives 35 s for good.
    kvEnterUntil = kvEnterUntil.value_or(now.time + kLongest);
    if (IsWanted(now)) {
        if (!cover_) {
            cover_ = Show(hud);
            blind_.emplace();
        }
        return;
    }
    kvEnterDone = true;
    blind_.reset();
    // The limit less kLongest is the time of the first tick, so this is the time since then.
    Log::Info("[KV] go man vao tran sau {:.1f} s, lang da dung {}",
              now.time - *kvEnterUntil + kLongest, now.built);
    Destroy(cover_);
}

bool KvEnterCover::IsWanted(const Now& now) {
    if (!now.areAllBuilt) {
        // If the villages no longer all stand, the second of waiting begins anew.
        kvEnterStable.reset();
    } else {
        kvEnterStable = kvEnterStable.value_or(now.time + kSettling);
    }
    return now.time <= *kvEnterUntil && !(kvEnterStable && now.time >= *kvEnterStable);
}

}  // namespace Orvessa::Keepwright
