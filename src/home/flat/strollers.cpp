#include "home/flat/strollers.hpp"

#include "home/buildings/visual_tier.hpp"
#include "home/town_on_show.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;

constexpr std::string_view W1 = "TEMP_VY_NPC_WORKER_01";
constexpr std::string_view W2 = "TEMP_VY_NPC_WORKER_02";

Vec2 MiddleOf(const Footprint& building) {
    return {static_cast<float>(building.x) + 0.5f * static_cast<float>(building.columns),
            static_cast<float>(building.y) + 0.5f * static_cast<float>(building.rows)};
}

bool IsWorkplace(Handle<Building> building) {
    return building->id != BuildingID::wall && building->id != BuildingID::decoration &&
           building->id != BuildingID::obstacle;
}

bool IsRich(Handle<Building> building) {
    constexpr BuildingID kKinds[] = {BuildingID::townhall,      BuildingID::goldmine,
                                     BuildingID::goldstorage,   BuildingID::elixirmine,
                                     BuildingID::elixirstorage, BuildingID::buildershut};
    return std::ranges::count(kKinds, building->id) > 0;
}

std::vector<Footprint> PlotsWhere(Strollers::Buildings town, bool (*fits)(Handle<Building>)) {
    std::vector<Footprint> plots;
    for (const Handle<Building>& building : town) {
        if (building && fits(building)) {
            plots.push_back(building->GetFootprint());
        }
    }
    return plots;
}

}  // namespace

Handle<ZARN_DirSprite> AddFlatActor(Handle<Node> root, const FlatActor& actor) {
    const Handle<Node> host = Node::Create(actor.name, root);
    host->SetPosition(actor.place);
    const Handle<ZARN_DirSprite> driver = ZARN_DirSprite::Attach(host, actor.visual, actor.scale);
    if (!driver) {
        host->DestroyNow();
        return {};
    }
    driver->fps = actor.fps;
    driver->FaceScreen(actor.facing);
    driver->SetLoop(actor.action);
    return driver;
}

int Strollers::WorkersFor(int buildings) {
    return std::min(buildings / 5 + 1, 4);
}

int Strollers::CountInside() const {
    return static_cast<int>(std::ranges::count(walkers_, true, &Walker::inside));
}

void Strollers::SendWorkers(Buildings town) {
    const std::vector<Footprint> plots = PlotsWhere(town, IsWorkplace);
    const int wanted = ZARN_VisualTier::HomeWorkers();
    const int count = wanted >= 1 ? wanted : WorkersFor(Orvessa::Count(plots));
    for (int i = 0; i < count && !plots.empty(); ++i) {
        const Footprint& start = plots[random_.Range(0, Orvessa::Count(plots))];
        if (Walker* walker = Add(i % 3 == 2 ? W2 : W1, Around(start))) {
            walker->wait = random_.Range(0.5f, 2.5f);
        }
    }
}

void Strollers::PlaceCivilians(Buildings town) {
    constexpr float kAway = 2.4f;
    const std::vector<Footprint> plots = PlotsWhere(town, IsRich);
    const int count = plots.empty() ? 0 : std::clamp(Orvessa::Count(plots), 2, 4);
    for (int i = 0; i < count; ++i) {
        const Footprint& plot = plots[i % plots.size()];
        const Vec2 beside = Around(plot);
        const Vec2 outward = Normalized(beside - MiddleOf(plot));
        if (Walker* walker = Add(i % 2 == 0 ? W1 : W2, beside + outward * kAway)) {
            walker->wait = kUntilCalled;
        }
    }
}

void Strollers::Flee(Buildings town) {
    constexpr float kRun = 1.25f;
    constexpr float kHurriedFrames = 16;
    const std::vector<Footprint> houses = PlotsWhere(
        town, [](Handle<Building> building) { return building->id != BuildingID::wall; });
    if (houses.empty()) {
        return;
    }
    for (Walker& walker : walkers_) {
        walker.target = MiddleOf(*std::ranges::min_element(houses, {}, [&](const Footprint& house) {
            return Distance(MiddleOf(house), walker.cell);
        }));
        walker.fleeing = true;
        walker.wait = 0;
        walker.speed = kRun;
        walker.ds->fps = kHurriedFrames;
    }
}

void Strollers::Step(Buildings town, float seconds) {
    constexpr float kHidden = 0.55f;  // cells from the middle of a house
    for (Walker& walker : walkers_) {
        if (!walker.go || walker.inside) {
            continue;
        }
        if (walker.wait > 0) {
            walker.wait -= seconds;
            if (walker.wait <= 0) {
                PickNext(walker, town);
            }
            continue;
        }
        if (walker.fleeing && Distance(walker.target, walker.cell) < kHidden) {
            FadeAway(walker, seconds);
        }
        Walk(walker, seconds);
    }
}

/// Somewhere near: the nearest of a few that chance names.
void Strollers::PickNext(Walker& walker, Buildings town) {
    constexpr int kChoices = 4;
    const std::vector<Footprint> plots = PlotsWhere(town, IsWorkplace);
    if (plots.empty()) {
        return;
    }
    std::array<Footprint, kChoices> choices;
    for (Footprint& choice : choices) {
        choice = plots[random_.Range(0, Orvessa::Count(plots))];
    }
    walker.target = Around(*std::ranges::min_element(choices, {}, [&](const Footprint& choice) {
        return Distance(Vec2(choice.x, choice.y), walker.cell);
    }));
}

void Strollers::Walk(Walker& walker, float seconds) {
    const Vec2 way = walker.target - walker.cell;
    const float step = walker.speed * seconds;
    if (Length(way) > step) {
        walker.ds->SetLoop(SpriteAction::kWalk);
        walker.ds->FaceScreen(TownGrid()->PointToWorld(walker.target) -
                              TownGrid()->PointToWorld(walker.cell));
    } else if (!walker.fleeing) {
        walker.ds->SetLoop(SpriteAction::kStand);
        walker.wait = random_.Range(2.0f, 6.0f);
    }
    walker.cell = MoveTowards(walker.cell, walker.target, step);
    walker.go->SetPosition(TownGrid()->PointToWorld(walker.cell));
}

void Strollers::FadeAway(Walker& walker, float seconds) const {
    constexpr float kFade = 1.6f;  // a second
    walker.alpha = std::max(walker.alpha - kFade * seconds, 0.0f);
    walker.ds->Renderer()->color.a = walker.alpha;
    if (walker.alpha <= 0) {
        walker.inside = true;
        walker.go->SetActive(false);
    }
}

Walker* Strollers::Add(std::string_view visual, Vec2 cell) {
    constexpr float kPerson = 0.92f;
    if (ZARN_World3D::HomeOn()) {
        return nullptr;
    }
    const Handle<ZARN_DirSprite> driver =
        AddFlatActor(root_, {.name = fmt::format("~HL_{}", visual),
                             .visual = std::string(visual),
                             .place = TownGrid()->PointToWorld(cell),
                             .scale = ZARN_VisualTier::HomeActorScale() * kPerson,
                             .fps = 10,
                             .facing = {random_.Value() - 0.5f, -0.5f}});
    if (!driver) {
        return nullptr;
    }
    walkers_.push_back(
        {.go = driver->GetNode()->Parent(), .ds = driver, .cell = cell, .target = cell});
    return &walkers_.back();
}

/// A place on one of the two sides that face the viewer.
Vec2 Strollers::Around(const Footprint& building) {
    constexpr float kBefore = 0.45f;
    constexpr float kFromCorner = 0.3f;
    const bool isLeft = random_.Value() < 0.5f;
    const auto side = static_cast<float>(isLeft ? building.rows : building.columns);
    const float along = random_.Range(kFromCorner, side - kFromCorner);
    return Vec2(building.x, building.y) + (isLeft ? Vec2(-kBefore, along) : Vec2(along, -kBefore));
}

}  // namespace Orvessa::Keepwright
