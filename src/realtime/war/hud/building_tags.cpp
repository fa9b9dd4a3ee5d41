/*
 * Puts floating tags over buildings near the point in view, drawing on a pool of widgets that is
 * dealt out anew in every frame. RefreshHud() resets the count of used tags, the villages in range
 * take tags from the front of the pool, and what is left over is hidden. Each building's tag
 * position is measured once from its model and kept in the building itself. TrainerUnder() later
 * searches the tags dealt out last, so its answer reflects the latest refresh.
 */
#include "realtime/war/hud/building_tags.hpp"

#include "base/camera/camera_controller.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/effects/overhead.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/language.hpp"
#include "services/language/wording.hpp"
#include "sim/war_units.hpp"
#include "ui/kit.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

// Caps the tags of one frame. Once they are used up, further buildings go without, in the order in
// which the villages are visited.
constexpr int kMostTags = 70;

constexpr Color kAlly{0.35f, 0.85f, 0.4f};
constexpr Color kFoe{0.95f, 0.3f, 0.25f};

/// Clear of the screen's edges and of the HUD.
bool IsInSight(Vec3 screen) {
    // Sideways a point may lie 60 pixels outside the screen, so a tag does not vanish while half
    // of it still shows. The lowest 13% is barred: on a screen 1080 high, a y below about 140.
    constexpr float kMargin = 60;  // pixels
    constexpr float kCards = 0.13f;
    const auto width = static_cast<float>(Screen::Width());
    const auto height = static_cast<float>(Screen::Height());
    return screen.z > 0.0f && screen.x >= -kMargin && screen.x <= width + kMargin &&
           screen.y >= kCards * height && !LabelOverHud(screen);
}

/// Around the model's solid parts, in the world.
std::optional<Bounds> SolidBounds(Handle<Node> model) {
    constexpr float kLeast = 0.001f;
    std::optional<Bounds> solid;
    for (const Handle<Renderer>& part : model->GetAllInTree<Renderer>(Inactive::Include)) {
        const bool isAid = part->GetNode()->Name().starts_with("~");
        const Bounds box = part->WorldBounds();
        if (!isAid && !part.As<ParticleSystem>() && Length(box.Size()) > kLeast) {
            // The first box starts the union. Starting from an empty box at the origin would
            // stretch the bounds to there.
            solid = solid.value_or(box);
            solid->Encapsulate(box);
        }
    }
    return solid;
}

}  // namespace

void MpBuildingTags::RefreshHud() {
    // With no war or no ready world the count stays 0, so the loop below hides the whole pool.
    used_ = 0;
    if (lab.Find<MpWar>()->kv && lab.worldReady) {
        KvBldTags();
    }
    for (int i = used_; i < Count(kvTagUi); ++i) {
        kvTagUi[i].root->GetNode()->SetActive(false);
    }
}

void MpBuildingTags::KvBldTags() {
    constexpr float kSight = 90.0f;  // metres
    constexpr float kNamesBelow = 7.2f;
    constexpr float kOwnNamesBelow = 12.0f;
    constexpr float kUsualZoom = 5.0f;
    const ZARN_KvGround* ground = lab.Find<MpWar>()->land.kvG.get();
    if (ground == nullptr) {
        return;
    }
    const Handle<CameraController> camera = CameraController::instanse;
    // Without a camera the zoom counts as 5, which is under both limits, so names are shown.
    const float zoom = camera ? camera->ZarnZoom() : kUsualZoom;
    const MpPoint view = OnFloor(lab.Find<MpBattlefield>()->ViewPoint().value_or(Vec3(0.0f)));
    for (auto& [plot, village] : lab.Find<MpWarVillages>()->villages) {
        if (village.isBuilt && Distance(ground->Plots[plot].Ground(), view) <= kSight) {
            // Own names stay on show from farther out: at a zoom of 10 only the player's villages
            // have them. The ally flag goes by team, so it can hold for villages that are not the
            // player's.
            TagVillage(village, {.withNames = zoom < (village.mine ? kOwnNamesBelow : kNamesBelow),
                                 .mine = village.mine,
                                 .ally = ground->PlotTeam[plot] == lab.link.myTeam});
        }
    }
}

void MpBuildingTags::TagVillage(WarVillage& village, const Manner& manner) {
    constexpr float kBlinks = 20.0f;
    const float now = Time::Unscaled();
    const Handle<LayoutRect> safe = lab.Find<MpHud>()->safe;
    for (ZARN_KvVillage::Bld& building : village.blds) {
        // The cap is tested here, before a tag is taken. From afar, a building with 100 health
        // gets none.
        const bool isTagged = building.t && !building.dead &&
                              (manner.withNames || building.hp < 100) && used_ < kMostTags;
        // Buildings that need no tag are not placed, which also spares measuring their models.
        const std::optional<Vec3> screen = isTagged ? PlaceOn(building) : std::nullopt;
        if (!screen || !IsInSight(*screen)) {
            continue;
        }
        // Taken only after the sight test, so buildings out of view do not use up the cap.
        KvTagUi& tag = KvTag();
        tag.root->SetAnchoredPosition(safe->ToLocal(Vec2(*screen)));
        tag.name->GetNode()->SetActive(manner.withNames);
        const bool trains = manner.withNames && manner.mine && !KvUnitsOf(building.id).empty();
        // This must be written even when it is null, since the tag may have served a trainer in
        // the last frame.
        tag.trainer = trains ? &building : nullptr;
        if (manner.withNames) {
            WriteName(tag, building, trains);
        }
        tag.fill->fillAmount = static_cast<float>(building.hp) / 100.0f;
        // The sine is shifted into the range 0 to 1, so the bar swings between its own colour and
        // white about three times a second until hitT has passed.
        const float glow = now < building.hitT ? 0.5f + 0.5f * std::sin(kBlinks * now) : 0.0f;
        tag.fill->color = Lerp(manner.ally ? kAlly : kFoe, kWhite, glow);
    }
}

const ZARN_KvVillage::Bld* MpBuildingTags::TrainerUnder(Vec2 screen) const {
    // Tags past used_ are hidden but may still hold old trainer pointers, so they are left out.
    for (const KvTagUi& tag : std::span(kvTagUi).first(used_)) {
        const LayoutRect& name = *tag.name->GetRect();
        // The label is 300 wide whatever it says, so the width of the text itself is used. A text
        // 120 wide answers from -60 to 60 around the middle, and presses beside it pass by.
        const Vec2 half = Vec2(tag.name->PreferredSize().x, name.Size().y) / 2.0f;
        if (tag.trainer != nullptr && Rect::Between(-half, half).Contains(name.ToLocal(screen))) {
            return tag.trainer;
        }
    }
    return nullptr;
}

// ---- Where a tag is

std::optional<Vec3> MpBuildingTags::PlaceOn(ZARN_KvVillage::Bld& building) const {
    // A model without solid parts leaves tagOk false. It is then measured again at the next call,
    // and the usual height serves meanwhile.
    if (!building.tagOk) {
        KvTagFit(building);
    }
    if (!lab.scene.cam) {
        return std::nullopt;
    }
    constexpr float kUsualHeight = 3.8f;  // metres
    const Vec3 top = building.tagOk ? lab.scene.root->ToWorld(building.tagTop)
                                    : building.t->Position() + kUp * kUsualHeight * lab.scene.U();
    const Vec3 screen = lab.scene.cam->WorldToScreen(ZARN_World3D::To2D(top));
    return Vec3(screen.x, screen.y, 1.0f);
}

/// Over the model, as high as that is.
void MpBuildingTags::KvTagFit(ZARN_KvVillage::Bld& building) const {
    constexpr float kOver = 0.6f;  // metres
    constexpr float kLowest = 1.6f;
    constexpr float kHighest = 9.0f;
    if (const std::optional<Bounds> box = SolidBounds(building.t)) {
        const Handle<Node> root = lab.scene.root;
        // All is measured in the scene root's space, which PlaceOn() turns back into world space,
        // so the stored point stays right if the root moves.
        const Vec3 middle = root->ToLocal(box->center);
        const float top = root->ToLocal(box->Max()).y;
        const float foot = root->ToLocal(building.t->Position()).y;
        // The height over the foot is clamped: a model 5 high gets its tag at 5.6, one of 0.5 at
        // 1.6 instead of 1.1, and one of 12 at 9.
        building.tagTop = {middle.x, foot + Clamp(top - foot + kOver, kLowest, kHighest), middle.z};
        building.tagOk = true;
    }
}

// ---- The widgets

MpBuildingTags::KvTagUi& MpBuildingTags::KvTag() {
    constexpr Color kPaper{1, 0.95f, 0.85f};
    if (used_ == Count(kvTagUi)) {
        const Handle<Node> root =
            Node::Create(fmt::format("kvBTag{}", used_), lab.Find<MpHud>()->safe);
        const Handle<LayoutRect> rect = Kit::Rect(root);
        rect->Place(Placement::At(Anchor::kCenter, {}, {200, 36}));
        root->SetAsFirstSibling();  // behind the controls
        const auto name = Kit::Text(root, "n", "", 22, kPaper, TextAlign::Center,
                                    Placement::At(Anchor::kCenter, {0, 16}, {300, 32}));
        name->SetWrap(false);
        name->SetOutline(0.25f);
        name->GetNode()->Add<Untranslated>();  // it is written in the language on show
        const auto plate = AddWidget<Image>(
            root, "bg", Placement::At(Anchor::kCenter, {0, -8}, {92, 10}), kBlack.WithAlpha(0.75f));
        plate->catchesPointer = false;
        const auto fill = AddWidget<Image>(plate, "f", Placement::Inset(1, 1), kAlly);
        fill->SetFill({});
        fill->catchesPointer = false;
        kvTagUi.push_back({.root = rect, .name = name, .fill = fill});
    }
    // The reference is good only until the next call, because growing the vector may move its
    // elements.
    KvTagUi& tag = kvTagUi[used_++];
    tag.root->GetNode()->SetActive(true);
    return tag;
}

/// What trains troops is marked, since the player can buy there.
void MpBuildingTags::WriteName(KvTagUi& tag, const ZARN_KvVillage::Bld& building, bool trains) {
    std::string name = ZARN_I18N::T(Language::GetBuildingName(building.id, building.level));
    // The label is rewritten only if its content differs. A tag that passes to another building
    // with the same name, level and mark keeps its text.
    if (tag.lastNm != name || tag.lastLv != building.level || tag.lastProd != trains) {
        tag.name->SetText(fmt::format("{}{} <size=15><color=#CFC7B5>{}</color></size>",
                                      trains ? "<color=#FFD660>[+] </color>" : "", name,
                                      Worded("c{}", building.level)));
        tag.lastNm = std::move(name);
        tag.lastLv = building.level;
        tag.lastProd = trains;
    }
}

}  // namespace Orvessa::Keepwright
