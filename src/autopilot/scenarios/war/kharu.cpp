/*
 * Flies the camera over an offline battlefield prototype and logs what it costs to draw, then
 * plays a short campaign on it. The phase opens the prototype once; the helpers then reach it
 * through ZARN_KharuProto::I, so the opening has to come before them. Views are measured first,
 * then one view is weighed with groups of things hidden in turn. The campaign comes last, because
 * its purchase, march and fight change the field that the earlier figures describe.
 */
#include "autopilot/scenarios/war/phases.hpp"
#include "autopilot/steps/hud.hpp"
#include "devtools/war_prototype/kharu_proto.hpp"
#include "devtools/war_prototype/kharu_scene.hpp"
#include "engine/render/camera.hpp"
#include "engine/render/graphics.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/quality/quality_settings.hpp"
#include "session/player.hpp"
#include "sim/war_map/kv_terrain.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Counts frames for three seconds.
Steps Measure(Autopilot& run, KharuView view) {
    constexpr float kSeconds = 3;
    const Handle<ZARN_KharuProto> proto = ZARN_KharuProto::I;
    proto->View(view.focus, view.height, view.yaw);
    // The camera has just jumped, so the frames of the first 1.5 seconds stay out of the count.
    co_await RealSeconds(1.5f);
    int frames = 0;
    float total = 0;
    float worst = 0;
    while (total < kSeconds) {
        co_await NextFrame();
        ++frames;
        // Real time is summed, so a game clock that is slowed or stopped does not bend the rate.
        total += Time::UnscaledDelta();
        worst = std::max(worst, Time::UnscaledDelta());
    }
    const ZARN_KharuProto::Visible visible = proto->VisibleStats();
    const FrameCounters& drawn = GetRenderCounters().lastFrame;
    // The divisor is the time really summed, since the last frame runs past the three seconds: 150
    // frames in 3.02 s give 49.7 fps. A worst frame of 0.05 s is logged as 50 ms.
    run.L(
        "KVVIEW {} fps={:.1f} worstMs={:.0f} visTris={} visRend={} batches={} setpass={} "
        "gpuTris={}",
        view.name, static_cast<float>(frames) / total, worst * 1000, visible.tris, visible.rends,
        drawn.draws, drawn.materialChanges, drawn.triangles);

    std::string cameras;
    for (const Handle<Camera>& camera : FindAll<Camera>()) {
        cameras += fmt::format("{}({}) ", camera->GetNode()->Name(), camera->target ? "RT" : "scr");
    }
    run.L("KVCAMS {}", cameras);
    co_await run.Shot(fmt::format("KV_{}", view.name));
}

void LogDrawn(Autopilot& run, std::string_view what, std::string_view note = "") {
    const FrameCounters& drawn = GetRenderCounters().lastFrame;
    run.L("KVDIAG {} gpuTris={} batches={}{}", what, drawn.triangles, drawn.draws, note);
}

/// What each kind of thing on the field costs.
Steps Weigh(Autopilot& run, KharuView whole) {
    const Handle<ZARN_KharuProto> proto = ZARN_KharuProto::I;
    proto->View(whole.focus, whole.height, whole.yaw);
    co_await RealSeconds(1);
    LogDrawn(run, "all");
    for (const std::string_view group : {"trees", "rocks", "bases", "squads", "terrain"}) {
        // One group is hidden at a time and shown again before the next, so each line compares
        // with "all" alone: 900 batches there and 600 at "-trees" would make the trees cost 300.
        proto->SetGroup(group, false);
        co_await RealSeconds(0.6f);
        LogDrawn(run, fmt::format("-{}", group));
        proto->SetGroup(group, true);
    }

    // The old size is kept while shadows are off and put back below; otherwise the campaign would
    // be played and photographed without them.
    const int shadowMapSide = std::exchange(Graphics::Settings().shadowMapSide, 0);
    co_await RealSeconds(0.6f);
    LogDrawn(
        run, "-shadows",
        fmt::format(" (shadowDistance was {})", Format::Number(Quality::Get().shadowDistance)));
    Graphics::Settings().shadowMapSide = shadowMapSide;
}

Steps Campaign(Autopilot& run) {
    const Handle<ZARN_KharuProto> proto = ZARN_KharuProto::I;
    proto->GoHome();
    co_await RealSeconds(1.2f);
    co_await run.Shot("KV_09_NHA_TOI");
    proto->ShowBigMap(true);
    co_await RealSeconds(0.8f);
    co_await run.Shot("KV_09B_BAN_DO_LON");
    proto->ShowBigMap(false);

    // One more of a kind joins its squad, so places are counted; at once, before a squad falls.
    const int owned = proto->Used();
    proto->Buy();
    run.L("KV mua: {} -> {} cho, {} doi", owned, proto->Used(), proto->MineCount());
    co_await RealSeconds(4);
    co_await run.Shot("KV_10_MUA_LINH");

    const Vec3 ford = KharuView::FordOf(proto->T());
    const Vec3 from = proto->SelPos();
    proto->OrderSelected({ford.x - 14, 0, ford.z});
    co_await RealSeconds(8);
    // This is the straight line between start and end, so a squad that walked around something
    // logs fewer metres than it went.
    run.L("KV dieu quan: di {} m", Format::Number(Length(proto->SelPos() - from), "0"));
    proto->View(proto->SelPos(), 45, 0);
    co_await RealSeconds(1);
    co_await run.Shot("KV_11_DIEU_QUAN");

    proto->View(proto->StageFight(), 30, 0);
    co_await RealSeconds(7);
    co_await run.Shot("KV_12_GIAO_CHIEN");
    co_await RealSeconds(6);
    // The enemy walks in game time, which a busy machine slows.
    co_await UntilOrAfter(20, [proto] { return proto->HasStagedFight(); });
    // The wait above ends either way, so the state is asked again to tell a fight from a timeout.
    run.L("KV giao chien: {}", Format::Bool(proto->HasStagedFight()));
    co_await run.Shot("KV_13_GIAO_CHIEN_2");
}

}  // namespace

Steps KharuV0(Autopilot& run) {
    co_await run.Require(Autopilot::Home, 40, "ve thanh");
    co_await Autopilot::Settle(2);

    const Handle<ZARN_KharuProto> proto = ZARN_KharuProto::Open();
    proto->Manual = false;
    const Player& player = *Player::instanse;
    run.L("KV {} | vang={} luong={} bac={}", proto->ArmyLog(), player.gold, player.elixir,
          player.darkElixir);
    const ZARN_KharuProto::Built& built = proto->Counts();
    run.L(
        "KV built {:.1f}s objs={} trisTotal={} walls={} gates={} rocks={} men={} trees={} plots={}",
        built.buildSec, built.objCount, built.totalTris, built.wallPieces, built.gateCount,
        built.rockCount, built.menCount, built.treeCount, proto->T().Plots.size());

    const std::vector<KharuView> views = KharuView::Of(proto->T());
    for (const KharuView& view : views) {
        co_await Measure(run, view);
    }
    // front() needs at least one view in the list.
    co_await Weigh(run, views.front());
    co_await Campaign(run);
}

}  // namespace Orvessa::Keepwright
