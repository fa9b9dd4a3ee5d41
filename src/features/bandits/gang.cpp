#include "features/bandits/gang.hpp"

#include "figures/troops/npc_3d.hpp"
#include "home/buildings/visual_tier.hpp"
#include "home/flat/strollers.hpp"
#include "home/town_on_show.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr const char* kVisual = "TEMP_TROOP_SANTAC_01";
constexpr const char* kFigureKind = "BANDIT";
constexpr int kEnemySide = 2;
constexpr float kSize = 0.95f;
constexpr float kWalkFps = 12;
constexpr float kStandFps = 8;
constexpr float kCellsASecond = 0.9f;

}  // namespace

void BanditGang::Spawn(const std::vector<BanditWay>& ways) {
    Clear();
    root = Node::Create("~ZARN_Bandits");
    const float scale = kSize * ZARN_VisualTier::HomeActorScale();
    for (const BanditWay& way : ways) {
        const Vec3 start = TownGrid()->PointToWorld(way.start);
        const Vec3 target = TownGrid()->PointToWorld(way.target);
        const Handle<ZARN_DirSprite> driver =
            AddFlatActor(root, {.name = fmt::format("~SonTac{}", gang.size()),
                                .visual = kVisual,
                                .place = start,
                                .scale = scale,
                                .fps = kWalkFps,
                                .facing = Vec2(target - start),
                                .action = std::string(SpriteAction::kWalk)});
        if (!driver) {
            continue;
        }
        const Handle<Node> figure = driver->GetNode()->Parent();
        if (const auto model = ZARN_Npc3D::AttachKind(figure, driver, kFigureKind, scale)) {
            model->side = kEnemySide;
        }
        gang.push_back({figure, driver, way});
    }
}

void BanditGang::Clear() {
    Destroy(root);
    root = {};
    gang.clear();
}

void BanditGang::StepGang(float seconds) const {
    for (const Bandit& bandit : gang) {
        if (bandit.figure) {
            Walk(bandit, seconds);
        }
    }
}

void BanditGang::Walk(const Bandit& bandit, float seconds) {
    const float cell = Distance(TownGrid()->CellToWorld(1, 0), TownGrid()->CellToWorld(0, 0));
    const float step = seconds * cell * kCellsASecond;
    const Vec3 way = TownGrid()->PointToWorld(bandit.way.target) - bandit.figure->Position();
    if (Length(way) > step) {
        bandit.figure->SetPosition(bandit.figure->Position() + Normalized(way) * step);
        bandit.driver->FaceScreen(way);
    } else {
        bandit.driver->fps = kStandFps;
        bandit.driver->SetLoop(SpriteAction::kStand);
    }
}

}  // namespace Orvessa::Keepwright
