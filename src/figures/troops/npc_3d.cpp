/*
 * Runs the life of a 3D figure that stands in for a unit's sprite. Build makes its parts and
 * chooses between a model in the 3D world and a card that shows a filmed picture. Each LateUpdate
 * then steps the motion from the node's position and the sprite's driver before it places or films
 * the model, so what is seen has this frame's pose. Attached figures share one list, whose first
 * member also does the work common to all; corpses are built from the same parts but stay out of
 * it.
 */
#include "figures/troops/npc_3d.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "core/random.hpp"
#include "figures/figure_view.hpp"
#include "figures/troops/troop_parts.hpp"
#include "figures/troops/troop_reports.hpp"
#include "figures/troops/troop_room.hpp"
#include "sprites/temp_art.hpp"
#include "stage/fight_end.hpp"
#include "world3d/zoom/zoom_read.hpp"

namespace Orvessa::Keepwright {
namespace {

// Applied in Attach only; AttachKind takes its scale as given.
const OrderedMap<std::string, float> kLargerKinds{{"DAITUONG", 1.25f}, {"PHATHANH", 1.15f}};

constexpr float kFacingViewer = 180;
constexpr float kFirstYawSpread = 25;
constexpr float kCorpseSeconds = 3.2f;

std::vector<Handle<ZARN_Npc3D>> living;
LogQuota builtInWorldLines(2);
LogQuota movedToWorldLines(4);

}  // namespace

Handle<ZARN_Npc3D> ZARN_Npc3D::Attach(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                      Data::UnitID id, float scaleMul) {
    const std::string* kind = KIND.Find(id);
    // A kind outside the table counts as 1. A DAITUONG asked for at scale 2 comes out at 2.5.
    return kind ? AttachKind(host, driver, *kind, scaleMul * kLargerKinds.ValueOr(*kind, 1))
                : nullptr;
}

Handle<ZARN_Npc3D> ZARN_Npc3D::AttachKind(Handle<Node> host, Handle<ZARN_DirSprite> driver,
                                          const std::string& kind, float scaleMul) {
    // Checked before anything is added to the host, so a refusal leaves the node and its sprite as
    // they were.
    if (!On() || !Load(kind)) {
        return {};
    }
    const Handle<ZARN_Npc3D> figure = host->Add<ZARN_Npc3D>(kind, scaleMul, driver);
    // Must be set before Build, which hands it to the body. It is kept so that a corpse gets the
    // same meshes.
    figure->builtLod1_ = ForceLod1;
    figure->Build(kFacingViewer + Random::Shared().Range(-kFirstYawSpread, kFirstYawSpread), false);
    living.push_back(figure);
    ++troopStats.Count;
    troopStats.Tris += figure->parts_->body.Triangles();
    // Comes after Build, so the sprite still shows if building throws. Only the renderer is
    // switched off, as Tick goes on reading the driver.
    if (driver && driver->Renderer()) {
        driver->Renderer()->SetEnabled(false);
    }
    return figure;
}

Handle<ZARN_Npc3D> ZARN_Npc3D::SpawnCorpse(Handle<ZARN_Npc3D> from) {
    if (!from) {
        return {};
    }
    const Handle<Node> node = Stage::EndWithFight(Node::Create("~ZARN_Npc3DCorpse"));
    node->SetPosition(from->GetNode()->Position());
    node->DestroyAfter(kCorpseSeconds);

    // The scale already holds the factor for larger kinds. Sending the corpse through Attach would
    // apply it twice: 1.25 x 1.25, about 1.56.
    const Handle<ZARN_Npc3D> corpse = node->Add<ZARN_Npc3D>(from->kind, from->mul, nullptr);
    corpse->builtLod1_ = from->builtLod1_;
    // A corpse has no driver to take a layer from, so it inherits the last one that the figure
    // used.
    corpse->sortingLayer_ = from->sortingLayer_;
    corpse->Build(from->Motion().Heading().Yaw(), true);
    return corpse;
}

// This is the list itself and not a copy, so attaching or destroying figures while looping over it
// would upset the loop.
const std::vector<Handle<ZARN_Npc3D>>& ZARN_Npc3D::All() {
    return living;
}

bool ZARN_Npc3D::MovingOf(Handle<Node> node) {
    const Handle<ZARN_Npc3D> figure = node ? node->Get<ZARN_Npc3D>() : nullptr;
    return figure && figure->Moving();
}

ZARN_Npc3D::ZARN_Npc3D(std::string figureKind, float scaleMul, Handle<ZARN_DirSprite> spriteDriver)
    : kind(std::move(figureKind)), mul(scaleMul), driver(spriteDriver) {}

// Kept out of the header, where Parts is only declared: unique_ptr needs the full type to delete
// it.
ZARN_Npc3D::~ZARN_Npc3D() = default;

void ZARN_Npc3D::Hit() {
    if (!frozen_) {
        parts_->motion.Hit();
    }
}

void ZARN_Npc3D::VehicleFire() {
    parts_->motion.Fire(std::nullopt);
}

void ZARN_Npc3D::VehicleFire(Vec3 target) {
    const Vec3 toTarget = target - GetNode()->Position();
    // A target closer than 0.0001 gives no usable direction, so the vehicle fires without turning.
    if (!IsVehicle() || LengthSquared(toTarget) <= 1e-8f) {
        VehicleFire();
        return;
    }
    parts_->motion.Fire(Vec2(toTarget));
    LogFire(toTarget);
}

bool ZARN_Npc3D::Moving() const {
    return Motion().IsMoving();
}

bool ZARN_Npc3D::InWorld() const {
    return parts_->room.InWorld() && parts_->room.GetNode();
}

Vec3 ZARN_Npc3D::WorldPos() const {
    const Handle<Node> room = parts_->room.GetNode();
    return (room ? room : GetNode())->Position();
}

// The empty list is static because a reference to it is returned.
const std::vector<Handle<Renderer>>& ZARN_Npc3D::BodyRenderers() const {
    // A status on a dying figure asks after the body has gone.
    static const std::vector<Handle<Renderer>> kNone;
    return parts_ ? parts_->body.Renderers() : kNone;
}

const TroopMotion& ZARN_Npc3D::Motion() const {
    return parts_->motion;
}

void ZARN_Npc3D::PoseForSnapshot(float seconds, float yawDeg) {
    // Or-ing keeps an earlier freeze when a later call returns false.
    frozen_ |= parts_->motion.ShowIdle(seconds, yawDeg);
}

bool ZARN_Npc3D::SaveSnapshot(const std::filesystem::path& path, int res) {
    return parts_->room.GetCamera() &&
           CropToFigure(TakeSnapshot(parts_->room, parts_->body, res)).Save(path);
}

// The figure leaves the list before its parts go, since users of the list read the motion through
// them. From here on parts_ is null, which Show and BodyRenderers allow for.
void ZARN_Npc3D::OnDestroyed() {
    std::erase(living, Handle<ZARN_Npc3D>(this));
    parts_.reset();
}

void ZARN_Npc3D::LateUpdate() {
    const ScopedTiming timing(troopStats.TkAll);
    // The oldest figure acts for all, so this runs once a frame and not once per figure. When it
    // is destroyed, the next in the list takes over.
    if (!living.empty() && living.front().Get() == this) {
        RunSharedDuties();
    }
    // A failure costs this figure one tick, and it tries again in the next frame.
    try {
        Tick();
    } catch (const std::exception& failure) {
        LogFailure(failure);
    }
}

void ZARN_Npc3D::Build(float yaw, bool isCorpse) {
    // The constructor of Parts reads M(), so the scale has to be known first.
    worldPerMetre_ = FigureView::WorldPerMetre(mul);
    parts_ = std::make_unique<Parts>(*this, yaw);
    TroopRoom& room = parts_->room;
    if (isCorpse) {
        parts_->motion.Die();
    }
    if (!TroopRoom::WorldMode()) {
        room.GoBackstage(parts_->body);
        parts_->card.emplace(GetNode(), room, M(), !isCorpse);
    } else {
        GoWorld();
        if (builtInWorldLines.Take()) {
            Log::Info("[NPC3D] THE GIOI 3D: {} ti le {} | tai {}", kind,
                      Format::Number(room.GetNode()->LocalScale().x, "0.000"),
                      Format::Vector(WorldPos()));
        }
    }
    // Show does nothing while parts_ is null, so being enabled before this point had no effect.
    // This brings room and card into line with the node.
    Show(IsActive());
}

void ZARN_Npc3D::GoWorld() {
    // The card was made for the filmed room, so it goes before the room changes over. Build also
    // comes through here without a card, and then this does nothing.
    parts_->card.reset();
    parts_->room.GoWorld(parts_->body);
    parts_->room.ScaleInWorld(M());
    parts_->room.PlaceWorld(GetNode()->Position());
}

void ZARN_Npc3D::Show(bool shown) {
    if (!parts_) {
        return;
    }
    if (const Handle<Node> room = parts_->room.GetNode()) {
        room->SetActive(shown);
    }
    if (parts_->card) {
        parts_->card->Show(shown);
    }
}

void ZARN_Npc3D::Tick() {
    if (frozen_ || !parts_->body.Model()) {
        return;
    }
    TroopRoom& room = parts_->room;
    const Vec3 position = GetNode()->Position();
    parts_->motion.Step(
        {.position = position, .driver = driver, .inWorld = room.InWorld(), .timeFactor = Freeze});

    // The dead do not change over: a corpse that began on a card ends on it, even if the 3D world
    // opens meanwhile.
    const bool isAlive = !Motion().IsDead();
    if (isAlive && !room.InWorld() && TroopRoom::WorldMode()) {
        GoWorld();
        if (movedToWorldLines.Take()) {
            Log::Info("[NPC3D] CHUYEN SANG THE GIOI 3D: {} | tai {}", kind,
                      Format::Vector(WorldPos()));
        }
    }
    if (!room.InWorld()) {
        Draw();
        return;
    }
    if (isAlive) {
        room.ScaleInWorld(M() * ZARN_ZoomRead::UnitK());
    }
    room.PlaceWorld(position);
}

void ZARN_Npc3D::Draw() {
    const TroopCard& card = *parts_->card;
    parts_->room.Film(parts_->body, {.pixels = TroopLens::PixelsFor(M() * TroopLens::VIEW_M),
                                     .onScreen = card.IsOnScreen(),
                                     .mayRest = !Motion().Action().Slot(),
                                     .figures = Count(living)});
    if (parts_->room.Cell() >= 0 && IsAtlasDumpDue()) {
        LogAtlasCell();
    }

    // It sorts exactly where the hidden sprite would.
    if (const Handle<SpriteRenderer> sprite = driver ? driver->Renderer() : nullptr) {
        // Remembered for later frames without a sprite, and for the corpse.
        sortingLayer_ = sprite->sortingLayer;
        card.Place(sortingLayer_, sprite->sortingOrder);
    } else {
        // Without a sprite to copy, the order comes from the node's height in the 2D view, plus
        // the driver's bias if there is one.
        card.Place(sortingLayer_,
                   ZARN_TempArt::Order(GetNode()->Position().y, driver ? driver->orderBias : 0));
    }
}

}  // namespace Orvessa::Keepwright
