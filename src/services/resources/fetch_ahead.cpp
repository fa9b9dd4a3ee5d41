/*
 * Downloads battle bundles in a browser while the player is at home, since a load in battle cannot
 * wait for them. `Boot` reads the names learned in earlier sessions into
 * `ZARN_Res::LearnedBattle`; `Update` writes them back when `LearnedDirty` is set, and starts
 * `PreloadAll` on arrival at home. That run adds dependencies, leaves out what is open, and has
 * `ForEach` run `One` for the rest, two at a time. Without learned names, `Seeds` supplies the
 * list.
 */
#include "services/resources/fetch_ahead.hpp"

#include "core/format.hpp"
#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "core/unicode.hpp"
#include "engine/platform/platform_facts.hpp"
#include "engine/platform/preferences.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/hooks.hpp"
#include "services/quality/web_env.hpp"
#include "services/resources/res.hpp"
#include "stage/stage.hpp"

namespace Orvessa::Keepwright {

namespace FetchAhead {

namespace {

// Goes depth first, so a name is added after what it needs: if A and B both need C, the result is
// C, A, B. Marking `seen` before the descent drops duplicates and ends circles. A name without a
// URL is skipped, and its dependencies are not followed from there.
void Collect(const std::vector<std::string>& names, std::set<std::string>& seen,
             std::vector<std::string>& want) {
    for (const std::string& name : names) {
        if (seen.insert(name).second && ZARN_Res::UrlOf(name)) {
            Collect(ZARN_Res::DepsOf(name), seen, want);
            want.push_back(name);
        }
    }
}

}  // namespace

std::vector<std::string> WithDependencies(const std::vector<std::string>& names) {
    std::set<std::string> seen;
    std::vector<std::string> want;
    Collect(names, seen, want);
    return want;
}

// The arguments come by value because this is a coroutine: references could dangle after its first
// wait. `atOnce` must be at least 1, or that wait would not end.
Steps ForEach(Handle<Component> owner, std::vector<std::string> names, int atOnce,
              std::function<Steps(std::string name)> fetch) {
    std::vector<RunningSteps> live;
    const auto countLive = [&] {
        // Finished sequences are removed while counting, so `live` holds no more than `atOnce`.
        std::erase_if(live, [](const RunningSteps& steps) { return !steps.IsRunning(); });
        return Count(live);
    };
    for (const std::string& name : names) {
        co_await Until([&] { return countLive() < atOnce; });
        live.push_back(owner->Run(fetch(name)));
    }
    // Waits for the last fetches, so that the caller's totals are complete.
    co_await Until([&] { return countLive() == 0; });
}

}  // namespace FetchAhead

namespace {

constexpr float kSettleSeconds = 3;
constexpr int kFetchesAtOnce = 2;
constexpr std::string_view kTroopPrefixes[] = {
    "zarn_3d__npc__npc_bandit", "zarn_3d__npc__npc_archer", "zarn_3d__npc__npc_daituong"};

/// What a first battle will need: the common enemies, and the player's own sect.
std::vector<std::string> Seeds() {
    const std::string sect = Unicode::ToLower(ServicesHooks::heroSectCode());
    std::vector<std::string> names = ZARN_Res::BundleNames();
    std::erase_if(names, [&](const std::string& name) {
        const bool troop = Strings::StartsWithAny(name, kTroopPrefixes);
        // For a sect "abc" the names that begin with "zarn_3d__sect__sect_abc_" stay, except those
        // ending in "_csidle". The last underscore keeps out a sect "abcd". With no sect, the
        // troops alone remain.
        const bool ownSect = !sect.empty() && !name.ends_with("_csidle") &&
                             name.starts_with("zarn_3d__sect__sect_" + sect + "_");
        return !troop && !ownSect;
    });
    Log::Info("[WEBPRE] trinh duyet moi: gieo {} goi tran (linh thu + phai {})", names.size(),
              sect);
    return names;
}

}  // namespace

void ZARN_WebBattlePreload::Boot() {
    if (!Platform().IsWeb() || I) {
        return;
    }
    // Leaving here creates no component, so `Update` neither preloads nor saves learned names.
    if (ZARN_WebEnv::Flags() != 0) {
        Log::Info("[WEBPRE] iPhone / tu cuu: khong tai truoc goi tran (giu RAM cho Safari)");
        return;
    }
    I = CreatePersistent<ZARN_WebBattlePreload>("~ZARN_WebBattlePreload");
    ZARN_Res::LearnedBattle = Saved();
}

std::vector<std::string> ZARN_WebBattlePreload::Saved() {
    return Strings::Words(Preferences::GetString(ZARN_Res::LEARNED_KEY), ",");
}

void ZARN_WebBattlePreload::Update() {
    if (ZARN_Res::LearnedDirty && saveT.IsDue(Time::Unscaled())) {
        Save();
    }
    const bool home = Stage::IsShowing(Stage::View::Home) && !Stage::IsShowing(Stage::View::Battle);
    // Starts on the change to home, not on every frame there. If an earlier run is still going,
    // this arrival is passed over and a later one may start the next.
    if (home && !wasHome && !running.IsRunning()) {
        running = Run(PreloadAll());
    }
    wasHome = home;
}

void ZARN_WebBattlePreload::Save() {
    ZARN_Res::LearnedDirty = false;
    // Takes the end of the list: of 320 names the first 20 are not stored, though they stay in
    // memory.
    const auto newest =
        std::span(ZARN_Res::LearnedBattle).last(std::min(Count(ZARN_Res::LearnedBattle), CAP));
    Preferences::SetString(ZARN_Res::LEARNED_KEY, Strings::Join(newest, ","));
    Preferences::Save();
    Log::Info("[WEBPRE] luu {} goi tran (tai dong bo trong tran)", newest.size());
}

Steps ZARN_WebBattlePreload::PreloadAll() {
    co_await RealSeconds(kSettleSeconds);
    std::vector<std::string> want = FetchAhead::WithDependencies(
        ZARN_Res::LearnedBattle.empty() ? Seeds() : ZARN_Res::LearnedBattle);
    // Checked after the wait, so bundles opened during those three seconds drop out.
    std::erase_if(want, ZARN_Res::IsOpen);
    if (want.empty()) {
        co_return;
    }
    const float began = Time::Real();
    // `Fetched` counts across runs, so the log subtracts its earlier value, while `bytes` restarts
    // at zero.
    const int fetchedBefore = Fetched;
    bytes = 0;
    co_await FetchAhead::ForEach(this, want, kFetchesAtOnce,
                                 std::bind_front(&ZARN_WebBattlePreload::One, this));
    Log::Info("[WEBPRE] tai nen goi tran: {}/{} ({} MB) trong {} s", Fetched - fetchedBefore,
              want.size(), Format::Number(static_cast<double>(bytes) / (1 << 20), "F1"),
              Format::Number(Time::Real() - began, "F1"));
}

Steps ZARN_WebBattlePreload::One(std::string name) {
    // Holding `name` by reference works because it lives in this coroutine's frame, which lasts
    // while the download is awaited.
    const auto arrived = [&](const std::shared_ptr<Bundle>& bundle, std::int64_t length) {
        // The game may have asked for it meanwhile.
        if (!ZARN_Res::IsOpen(name)) {
            // A null bundle is registered too; it counts in `Failed` and adds no bytes.
            ZARN_Res::RegisterOpen(name, bundle);
            ++(bundle ? Fetched : Failed);
            bytes += bundle ? length : 0;
        }
    };
    // Asked again here, as the bundle may have been opened while this name waited its turn.
    if (const auto url = ZARN_Res::UrlOf(name); url && !ZARN_Res::IsOpen(name)) {
        co_await ZARN_Res::FetchAsync(*url, arrived, name);
    }
}

}  // namespace Orvessa::Keepwright
