/*
 * Shows the field as a small map in the corner and as a big one that can be opened. Both use a
 * single picture, taken when the maps are built, and lay bases, squads and the camera's view over
 * it. A place on the field becomes a share of the land in ShareOf and a point on a map in PointOn;
 * clicks go the opposite way. MiniUpdate follows the camera, while DotsTick redraws the squads on
 * a timer.
 */
#include "devtools/war_prototype/kharu_maps.hpp"

#include <algorithm>

#include "engine/input/input.hpp"
#include "engine/platform/screen.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa::Keepwright {
namespace {

struct SideColors {
    Color own;
    Color allies;
    Color enemies;

    // Being the player's own goes before the team, so the player's things are not shown as allies.
    Color Of(int team, bool isOwn) const { return isOwn ? own : team == 0 ? allies : enemies; }
};
constexpr SideColors kBaseColors{{1, 0.82f, 0.2f}, {0.3f, 0.55f, 1}, {0.95f, 0.25f, 0.2f}};
constexpr SideColors kSquadColors{{1, 0.85f, 0.2f}, {0.35f, 0.6f, 1}, {1, 0.2f, 0.15f}};

/// Seen from straight above, without haze.
Ref<RenderTexture> Photograph(const KharuScene& scene) {
    constexpr float kHeight = 300;
    const ZARN_KvTerrain& land = scene.field.terrain;
    const auto picture = std::make_shared<RenderTexture>(480, 320);
    picture->SetName("KvMini");
    const Handle<Node> node = Node::Create("KV_MINICAM");
    const auto camera = node->Add<Camera>();
    // Disabled, so that it takes no part in the normal drawing and renders just when told to
    // below.
    camera->SetEnabled(false);
    camera->background = KharuScene::FOG;
    camera->orthographic = true;
    camera->orthographicSize = land.SizeZ / 2;
    // Height and aspect follow the land, so the picture covers it exactly, edge to edge. The sums
    // in ShareOf and PointOn rely on that.
    camera->fixedAspect = land.SizeX / land.SizeZ;
    camera->nearPlane = 1;
    camera->farPlane = 2 * kHeight;
    camera->target = picture;
    node->SetPosition(KharuScene::ORIGIN + Vec3(land.SizeX / 2, kHeight, land.SizeZ / 2));
    node->SetRotation(Euler(90, 0, 0));
    // Pushes the haze far beyond the camera's 300, and has to come before Render. The value is
    // global and holds until something else sets it.
    ShaderGlobals().SetVector("_KvFog", {5000, 6000, 0, 0});
    camera->Render();
    node->DestroyNow();
    return picture;
}

/// Whether the player's side has somebody or a village near a place.
bool Seen(Vec3 place, const std::deque<Squad>& squads, std::span<const KharuBase> bases) {
    constexpr float kSightOfVillage = 80;
    const auto near = [place](Vec3 eye, float sight) { return glm::distance(eye, place) <= sight; };
    return std::ranges::any_of(squads,
                               [&](const Squad& squad) {
                                   // The dead see nothing; squads of allies see as well as the
                                   // player's own.
                                   return squad.team == 0 && !squad.dead &&
                                          near(squad.at, KharuMaps::SIGHT);
                               }) ||
           std::ranges::any_of(bases, [&](const KharuBase& base) {
               return base.team == 0 && near(base.c, kSightOfVillage);
           });
}

}  // namespace

KharuMaps::KharuMaps(const KharuScene& scene, std::span<const KharuBase> bases)
    : scene_(scene), miniRT_(Photograph(scene)) {
    // The small map comes first, because BuildBig puts the player's dot on its image.
    BuildMini();
    BuildBig(bases);
}

void KharuMaps::BuildMini() {
    constexpr Color kFrame{0.12f, 0.09f, 0.05f, 0.9f};
    constexpr Color kEdge{1, 0.95f, 0.7f, 0.95f};
    const auto frame =
        Img(scene_.ui, "MINI_FRAME", kFrame,
            Placement::At(Anchor::kTopRight, {-14, -14}, {312, 212}, Anchor::kTopRight));
    // The inset leaves 300 by 200 of the frame, the same shape as the picture of 480 by 320.
    mini_.image = AddWidget<RawImage>(frame, "MINI", Placement::Inset(6, 6), miniRT_);
    mini_.image->catchesPointer = false;
    // Clear and without size until MiniUpdate gives it one; what is seen of it are the edges
    // below.
    mini_.view =
        Img(mini_.image, "VIEW", kClear, Placement::At(Anchor::kBottomLeft, Vec2(0), Vec2(0)));
    // Left, right, bottom and top, each 2 wide and centred on the border. They are anchored to the
    // corners, so they stretch with the view by themselves.
    const Placement edges[] = {
        {.anchorMax = Anchor::kTopLeft, .offsetMin = {-1, 0}, .offsetMax = {1, 0}},
        {.anchorMin = Anchor::kBottomRight, .offsetMin = {-1, 0}, .offsetMax = {1, 0}},
        {.anchorMax = Anchor::kBottomRight, .offsetMin = {0, -1}, .offsetMax = {0, 1}},
        {.anchorMin = Anchor::kTopLeft, .offsetMin = {0, -1}, .offsetMax = {0, 1}},
    };
    for (const Placement& edge : edges) {
        Img(mini_.view, "E", kEdge, edge);
    }
}

void KharuMaps::BuildBig(std::span<const KharuBase> bases) {
    constexpr Vec2 kSize{1140, 760};
    bigMap_ = Img(scene_.ui, "BIGMAP", {0.05f, 0.04f, 0.03f, 0.92f}, {});
    // Keeps clicks beside the picture from reaching what lies under the map.
    bigMap_->catchesPointer = true;
    big_.image = AddWidget<RawImage>(bigMap_, "IMG",
                                     Placement::At(Anchor::kCenter, {0, -10}, kSize), miniRT_);
    const auto button = big_.image->GetNode()->Add<Button>();
    // The handler keeps `this`, so the maps must stay at the same address for as long as the
    // button can be clicked.
    button->clicked.Connect([this] {
        const Handle<LayoutRect> rect = big_.image->GetRect();
        const Vec2 local = rect->ToLocal(Input::MousePosition());
        // Measured from the middle of the image, hence the half: a click 285 to the right of it,
        // on a width of 1140, gives 0.75.
        const Vec2 share = glm::clamp(local / rect->Size() + 0.5f, 0.0f, 1.0f);
        const ZARN_KvTerrain& land = scene_.field.terrain;
        // Closed before the event, so that listeners find the map already gone.
        bigMap_->GetNode()->SetActive(false);
        picked.Raise({share.x * land.SizeX, 0, share.y * land.SizeZ});
    });
    for (const KharuBase& base : bases) {
        const bool isOwn = &base == &bases.front();
        const Color color = kBaseColors.Of(base.team, isOwn);
        Img(big_.image, "B", color,
            Placement::At(Anchor::kBottomLeft, PointOn(big_, ShareOf(base.c)),
                          Vec2(isOwn ? 26 : 16)));
        if (isOwn) {
            Img(mini_.image, "MY_DOT", color,
                Placement::At(Anchor::kBottomLeft, PointOn(mini_, ShareOf(base.c)), Vec2(12)));
        }
    }
    const auto title = Txt(bigMap_, "TRẬN ĐỊA — chạm vào nơi muốn xem", 30);
    title->SetAlign(TextAlign::Top);
    title->GetRect()->SetOffsetMax({0, -14});
    Btn(bigMap_, "ĐÓNG", {-24, -20}, Anchor::kTopRight, {0.5f, 0.12f, 0.1f},
        [this] { bigMap_->GetNode()->SetActive(false); });
    big_.view = Img(big_.image, "VIEW", {1, 0.95f, 0.7f, 0.25f},
                    Placement::At(Anchor::kBottomLeft, Vec2(0), Vec2(0)));
    bigMap_->GetNode()->SetActive(false);
}

// Expects the field's own coordinates, without ORIGIN: x 60 on a land 240 wide is 0.25. Places
// outside the land give shares below 0 or above 1.
Vec2 KharuMaps::ShareOf(Vec3 place) const {
    return {place.x / scene_.field.terrain.SizeX, place.z / scene_.field.terrain.SizeZ};
}

Vec2 KharuMaps::PointOn(const Map& map, Vec2 share) {
    return share * map.image->GetRect()->Size();
}

void KharuMaps::MiniUpdate(const KharuCamera& camera) {
    constexpr float kWiderThanDeep = 1.5f;
    for (const Map* map : {&mini_, &big_}) {
        const Handle<LayoutRect> view = map->view->GetRect();
        view->SetAnchoredPosition(PointOn(*map, ShareOf(camera.focus)));
        // ShareOf only divides, so it serves for lengths too. At a camera height of 40, over a
        // land of 240 by 160, the view is 60 by 40, which is 75 by 50 on the small map.
        view->SetSize(PointOn(*map, ShareOf({kWiderThanDeep * camera.height, 0, camera.height})));
    }
    // The big map's view is not turned.
    mini_.view->GetNode()->SetLocalRotation(Euler(0, 0, -camera.yaw));
}

std::optional<Vec3> KharuMaps::MiniHit(Vec2 screenPoint) const {
    const Handle<LayoutRect> rect = mini_.image->GetRect();
    if (!rect->ContainsScreenPoint(screenPoint)) {
        return std::nullopt;
    }
    // Subtracting the corner makes this work wherever the pivot is. No clamping is needed, as the
    // point is known to lie inside.
    const Vec2 share = (rect->ToLocal(screenPoint) - rect->LocalRect().Min()) / rect->Size();
    return Vec3(share.x * scene_.field.terrain.SizeX, 0, share.y * scene_.field.terrain.SizeZ);
}

void KharuMaps::ShowBigMap(bool on, const KharuCamera& camera) {
    bigMap_->GetNode()->SetActive(on);
    // Last among its siblings, so that it covers the other widgets.
    bigMap_->GetNode()->SetAsLastSibling();
    // Brings the view up to date at once, without waiting for the next move of the camera.
    MiniUpdate(camera);
}

void KharuMaps::DotsTick(const std::deque<Squad>& squads, std::span<const KharuBase> bases) {
    if (!dotT_.IsDue(Time::Now())) {
        return;
    }
    const bool bigIsOpen = bigMap_->GetNode()->ActiveSelf();
    int shown = 0;
    for (const Squad& squad : squads) {
        // Enemies out of sight are left out of the maps. Seen goes through the squads again for
        // each living enemy, work that the timer above keeps from being done at every call.
        if (squad.dead || (squad.team == 1 && !Seen(squad.at, squads, bases))) {
            continue;
        }
        Dot(mini_, shown, squad, squad.mine ? 7 : 5);
        if (bigIsOpen) {
            Dot(big_, shown, squad, squad.mine ? 14 : 10);
        }
        // Counts just the squads that are shown, so the dots in use have no gaps, as Dot needs.
        ++shown;
    }
    for (const Map* map : {&mini_, &big_}) {
        // Dots are hidden and kept for later ticks instead of being destroyed.
        for (int i = shown; i < Count(map->dots); ++i) {
            map->dots[i]->GetNode()->SetActive(false);
        }
    }
}

void KharuMaps::Dot(Map& map, int index, const Squad& squad, float size) const {
    // The index is at most one past the end, because DotsTick counts up from 0 and the big map is
    // either open or closed for a whole tick. So one new dot is enough.
    if (index == Count(map.dots)) {
        map.dots.push_back(
            Img(map.image, "DOT", kWhite, Placement::At(Anchor::kBottomLeft, Vec2(0), Vec2(size))));
    }
    const Handle<Image> dot = map.dots[index];
    // The dot may have been hidden by an earlier tick and may have belonged to another squad, so
    // its colour, size and place are all set anew.
    dot->GetNode()->SetActive(true);
    dot->color = kSquadColors.Of(squad.team, squad.mine);
    dot->GetRect()->SetSize(Vec2(size));
    dot->GetRect()->SetAnchoredPosition(PointOn(map, ShareOf(squad.at)));
}

}  // namespace Orvessa::Keepwright
