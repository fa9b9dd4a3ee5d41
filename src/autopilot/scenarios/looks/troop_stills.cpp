/*
 * Takes one still picture of each troop kind named in a launch option, or of a built-in list. Each
 * kind gets its own node, which is destroyed before the next is made, so one figure at a time is
 * handled. A kind that fails is logged and counted while the others go on, and the run fails if
 * fewer pictures were saved than kinds asked for.
 */
#include "autopilot/scenarios/looks/phases.hpp"
#include "core/strings.hpp"
#include "figures/troops/npc_3d.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOption SnappedKinds{"-zarnsnapkinds",
                                  "SOLDIER,BANDIT,THICHKHACH,KHIENBINH,DAITUONG,PHATHANH"};

void Pose(ZARN_Npc3D& figure) {
    figure.PoseForSnapshot(/*seconds=*/0.4f, /*yawDeg=*/200);
}

StepsOf<bool> ShootFigure(Autopilot& run, Handle<Node> place, std::string kind) {
    constexpr int kSide = 512;
    const Handle<ZARN_Npc3D> figure = ZARN_Npc3D::AttachKind(place, nullptr, kind);
    if (!figure) {
        run.L("SNAP {}: khong dung duoc model", kind);
        co_return false;
    }
    co_await Seconds(0.6f);
    Pose(*figure);
    co_await NextFrame();
    // Posed again because a frame has passed since the first pose; the picture follows with no
    // wait in between.
    Pose(*figure);
    const std::filesystem::path file = run.PathFor(fmt::format("TROOP_{}_FULL.png", kind));
    const bool saved = figure->SaveSnapshot(file, kSide);
    run.L("SNAP {} -> {}", kind, saved ? file.string() : "THAT BAI");
    co_return saved;
}

}  // namespace

Steps RunTroopSnap(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 60, "ve thanh");
    co_await Seconds(1.5f);
    const std::vector<std::string> kinds = Strings::Split(SnappedKinds(), ',');
    std::size_t saved = 0;
    for (const std::string& kind : kinds) {
        const Handle<Node> place = Node::Create("~SNAP_" + kind);
        place->SetPosition({-5000, -5000, 0});
        const bool isSaved = co_await ShootFigure(run, place, kind);
        saved += isSaved ? 1 : 0;
        place->Destroy();
        co_await NextFrame();
    }
    run.L("TROOP_SNAP {}/{}", saved, kinds.size());
    // Only ever turns failure on, so an earlier failure stays. Five pictures out of six are enough
    // to fail.
    run.failed = run.failed || saved < kinds.size();
}

}  // namespace Orvessa::Keepwright
