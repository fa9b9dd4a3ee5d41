/*
 * When its option is given, watches for the end of a battle and records what is still there
 * outside the town. Boot creates a component that outlives scene changes; its Update compares this
 * frame's state with the last one's and starts Snap when the battle screen goes away, and again 5
 * s after home appears. Snap saves a picture and logs the active renderers it finds, grouped by
 * name, parent and shader.
 */
#include "devtools/probes/carry_diag.hpp"

#include "base/home/ui_main.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/log.hpp"
#include "core/ordered_map.hpp"
#include "engine/platform/folders.hpp"
#include "engine/render/graphics.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/skill_bench.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fire/building_burn.hpp"

namespace Orvessa::Keepwright {
namespace {

/// What a battle leaves behind at home is listed and photographed.
constexpr OnWhenOne FindsLeftovers{"-zarncarrydiag"};

std::string GroupOf(const Renderer& renderer) {
    const Handle<Node> parent = renderer.GetNode()->Parent();
    const Ref<Material> material = renderer.GetMaterial();
    return fmt::format("{} <{}> {}", renderer.GetNode()->Name(), parent ? parent->Name() : "root",
                       material ? material->GetShader()->Name() : "-");
}

struct Leftovers {
    OrderedMap<std::string, int> groups;
    std::vector<std::string> details;  ///< of the first few
};

Leftovers FindOutside(Handle<Node> town) {
    constexpr int kInterfaceLayer = 5;
    constexpr std::size_t kMostDetails = 25;
    Leftovers found;
    for (const Handle<Renderer>& renderer : FindAll<Renderer>()) {
        const Handle<Node> node = renderer->GetNode();
        // Without a town nothing counts as inside it, so whatever is active and off the interface
        // layer gets listed.
        if (!renderer->IsActive() || node->Layer() == kInterfaceLayer ||
            (town && node->IsInside(town))) {
            continue;
        }
        const std::string group = GroupOf(*renderer);
        ++found.groups[group];
        // Limits only the details; the group counts above still cover the renderers beyond the
        // 25th.
        if (found.details.size() < kMostDetails) {
            const Bounds bounds = renderer->WorldBounds();
            found.details.push_back(fmt::format(
                "{} @{} size {}{}", group, Format::Vector(bounds.center, "0.0"),
                Format::Vector(bounds.Size(), "0.0"), renderer->IsVisible() ? " VISIBLE" : ""));
        }
    }
    return found;
}

void SaveScreen(const std::string& name) {
    const std::filesystem::path folder = TestRun::OutputFolder.Or(Folders::Data().string());
    if (!Graphics::CaptureScreen().Save(folder / "carry" / name)) {
        Log::Info("[CARRY] chup loi {}", name);
    }
}

}  // namespace

void ZARN_CarryDiag::Boot() {
    if (FindsLeftovers()) {
        CreatePersistent<ZARN_CarryDiag>("~ZARN_CarryDiag");
    }
}

void ZARN_CarryDiag::Update() {
    constexpr float kSettling = 5;
    const bool isBattle = UI_Battle::instanse && UI_Battle::instanse->isActive();
    if (wasBattle && !isBattle) {
        ++n;
        Run(Snap(n, "BATTLE_END"));
        homePending = true;
        // -1 means that no time is set yet; a battle that ends before the second snap starts the
        // wait afresh.
        homeAt = -1;
    }
    wasBattle = isBattle;

    const bool isHome = UI_Main::instanse && UI_Main::instanse->isActive() && ZARN_W3DCity::Root();
    // Testing homeAt < 0 sets the time once only; otherwise it would move on with each frame at
    // home. Home reached at 100 s gives a snap at 105 s.
    if (homePending && isHome && homeAt < 0) {
        homeAt = Time::Unscaled() + kSettling;
    }
    if (homePending && homeAt > 0 && Time::Unscaled() >= homeAt) {
        homePending = false;
        Run(Snap(n, "HOME_AFTER"));
    }
}

// Takes the phase by value, because the coroutine goes on after the caller's temporary string is
// gone.
Steps ZARN_CarryDiag::Snap(int battle, std::string phase) {
    co_await EndOfFrame();
    // Comes after the wait above, so that the picture shows a finished frame.
    SaveScreen(fmt::format("CARRY_{}_{}.png", battle, phase));

    const Handle<Node> town = ZARN_W3DCity::Root();
    const Leftovers left = FindOutside(town);
    std::string groups;
    for (const auto& [group, count] : left.groups) {
        groups += fmt::format(" | {}x {}", count, group);
    }
    Log::Info("[CARRY] {} {} | city root {} | ngoai thanh: {} nhom{}", battle, phase,
              town ? town->Name() : "null", left.groups.size(), groups);
    Log::Report(fmt::format("[CARRY] {} {} chi tiet:", battle, phase), "   ", left.details);
    Log::Info("[CARRY] {} {} | {} | burn {}", battle, phase, ZARN_SkillBench::FxSummary(),
              ZARN_BuildingBurn::DebugState());
}

}  // namespace Orvessa::Keepwright
