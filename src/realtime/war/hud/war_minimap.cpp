/*
 * Draws a war's marks on the battlefield's minimap and frames the ground that the screen shows.
 * MpWarMinimap hooks into the map's modeMarks signal and redraws from the current match, squads
 * and carts when it fires. The land's picture is taken once and lies under the marks; dots go
 * through BfPlaceDot, while labels and swords come from pools that grow when needed and have their
 * surplus hidden. MpViewFrame works apart from this, on its own HUD refresh, and puts its four
 * edges on top.
 */
#include "realtime/war/hud/war_minimap.hpp"

#include "combat/view/widgets.hpp"
#include "engine/platform/screen.hpp"
#include "engine/render/camera.hpp"
#include "engine/scene/time.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/war/land/war_villages.hpp"
#include "realtime/war/war.hpp"
#include "realtime/war/war_camera.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "services/language/wording.hpp"
#include "services/resources/res.hpp"
#include "ui/kit.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kOwnHall{0.05f, 0.62f, 0.94f};
constexpr Color kFoeHall{0.75f, 0.27f, 0.22f};
constexpr Color kFallenHall{0.45f, 0.45f, 0.45f, 0.9f};

constexpr Color kOwnSquad{1, 0.85f, 0.2f};
constexpr Color kAllySquad{0.45f, 0.75f, 1};
constexpr Color kFoeSquad{1, 0.22f, 0.18f};

constexpr Color kNumber{1, 0.95f, 0.6f};
constexpr Color kSelected{1, 0.7f, 0.1f};

constexpr Color kGold{1, 0.82f, 0.25f};
constexpr Color kOwnCart{0.35f, 0.75f, 1};
constexpr Color kFoeCart{1, 0.3f, 0.25f};

// Switches off what earlier redraws needed and this one does not: with five widgets and three
// used, numbers 3 and 4 are hidden.
template <class Widget>
void HideFrom(const std::vector<Handle<Widget>>& pool, int used) {
    for (int i = used; i < Count(pool); ++i) {
        pool[i]->GetNode()->SetActive(false);
    }
}

/// A size that swells and shrinks.
float Breathe(float share, float pace, float offset = 0.0f) {
    // With a share of 0.15 the result runs from 0.85 to 1.15. The offset is in radians and shifts
    // one mark against another.
    return 1.0f + share * std::sin(pace * Time::Unscaled() + offset);
}

/// What the player's side has, and what it sees of the enemy.
struct WarForces {
    struct Side {
        int soldiers = 0;
        int villages = 0;
    };
    Side own;
    Side enemy;

    static WarForces Of(const BfMatch& match, const WarSquads& squads, int team);
    /// A rich text.
    std::string KvMiniInfo() const;
};

WarForces WarForces::Of(const BfMatch& match, const WarSquads& squads, int team) {
    WarForces forces;
    const auto sideOf = [&](int who) -> Side& { return who == team ? forces.own : forces.enemy; };
    for (const auto& [id, structure] : match.bfB) {
        if (structure.kind == BfCodes::BB_HALL && !structure.dead) {
            ++sideOf(structure.team).villages;
        }
    }
    for (const WarOverviewTail::Squad& squad : squads.kvSq) {
        sideOf(squad.team).soldiers += squad.men;
    }
    return forces;
}

std::string WarForces::KvMiniInfo() const {
    return "<color=#7CC4FF>" + Worded("Ta {} lính · {} làng", own.soldiers, own.villages) +
           "</color>   <color=#FF7A6A>" +
           Worded("Địch thấy {} · {} làng", enemy.soldiers, enemy.villages) + "</color>";
}

}  // namespace

bool WarHallAlarm::Tick(int hp, float now) {
    constexpr float kFlashes = 3.0f;
    // The first call has nothing to compare with, so a hall that is first seen damaged does not
    // flash. A loss at 10 seconds flashes until 13, and another at 12 extends that to 15; healing
    // starts nothing.
    if (kvHallLastHp && hp < *kvHallLastHp) {
        kvHallHitT = now + kFlashes;
    }
    kvHallLastHp = hp;
    return now < kvHallHitT;
}

void MpWarMinimap::Start() {
    map_ = lab.Find<MpMinimap>();
    map_->modeMarks.Connect([this] {
        if (lab.Find<MpWar>()->kv) {
            KvMiniDots();
        }
    });
}

void MpWarMinimap::KvMiniDots() {
    // The order of the calls settles what covers what: cart labels are raised after the army
    // numbers, and the swords after both.
    KvMiniTexture();
    for (const auto& [id, structure] : lab.Find<MpBattlefield>()->match.bfB) {
        if (structure.kind == BfCodes::BB_HALL) {
            MarkHall(structure);
        }
    }
    MarkSquads();
    NumberArmies();
    TellForces();
    MarkCarts();
    MarkFights();
}

// ---- The land

/// A photograph from straight above, with the villages that stand at the beginning.
void MpWarMinimap::KvMiniTexture() {
    constexpr float kHeight = 120;  // metres
    constexpr float kFarthest = 300;
    const WarLand& land = lab.Find<MpWar>()->land;
    // Called at each redraw, it does nothing once the picture exists, and tries again later while
    // the land or its villages are not ready.
    if (kvMiniRT || !land.kvG || !lab.Find<MpWarVillages>()->AreBuilt()) {
        return;
    }
    kvMiniRT = std::make_shared<RenderTexture>(480, 320);
    kvMiniRT->SetName("KvMini");
    const float unit = lab.scene.U();
    const Handle<Node> node = Node::Create("~kv_minicam");
    const auto camera = node->Add<Camera>();
    camera->SetEnabled(false);
    camera->background = {0.2f, 0.3f, 0.35f};
    camera->layers = LayerBit(ZARN_World3D::LAYER);
    camera->orthographic = true;
    // Half the depth, as an orthographic size measures from the centre to the edge; with the
    // land's own aspect below, the view covers the whole land.
    camera->orthographicSize = unit * land.kvG->SizeZ / 2;
    camera->fixedAspect = land.kvG->SizeX / land.kvG->SizeZ;
    camera->nearPlane = unit;
    camera->farPlane = kFarthest * unit;
    camera->target = kvMiniRT;
    // Above the middle of the land, 120 metres up and within the far plane of 300; the turn below
    // points it straight down.
    node->SetPosition(lab.scene.root->ToWorld({land.kvG->SizeX / 2, kHeight, land.kvG->SizeZ / 2}));
    node->SetRotation(Euler(90, 0, 0));
    lab.Find<MpWarVillages>()->Photograph(camera);
    node->DestroyNow();

    const auto image = AddWidget<RawImage>(map_->bfMini, "kvMini", Placement{}, kvMiniRT);
    image->catchesPointer = false;
    image->GetNode()->SetAsFirstSibling();
}

// ---- Villages and troops

void MpWarMinimap::MarkHall(const BfB& hall) {
    constexpr float kBlinks = 12.0f;
    constexpr Color kWarmth{0.25f, 0.08f, 0.06f, 0};
    const float now = Time::Unscaled();
    // Ticked before the test for a dead hall, so the last health stays current whatever is drawn.
    const bool isHit = alarms_[hall.id].Tick(hall.hp, now);
    if (hall.dead) {
        map_->BfPlaceDot({hall.place, 9, kFallenHall});
        return;
    }
    const float health = Clamp01(hall.Health());
    const Color own = hall.team == lab.link.myTeam ? kOwnHall : kFoeHall;
    // A damaged hall darkens towards a quarter of its colour, plus a little red. At half health
    // the factor is 0.625, so the blue of an own hall goes from 1.0 at full health to about 0.65.
    Color color = (own * (0.75f * health + 0.25f) + kWarmth).WithAlpha(1);
    if (isHit) {
        color = Lerp(color, kWhite, 0.5f + 0.5f * std::sin(kBlinks * now));
    }
    // The dark backing goes down first and keeps its size, while the dot over it shrinks from 14
    // to 8 with the health.
    map_->BfPlaceDot({hall.place, 18, kBlack.WithAlpha(0.75f)});
    map_->BfPlaceDot({hall.place, 8 + 6 * health, color});
}

void MpWarMinimap::MarkSquads() {
    const WarSquads& squads = lab.Find<MpWar>()->kvSqSmooth;
    for (const WarOverviewTail::Squad& squad : squads.kvSq) {
        // Mine is asked first, as the team test alone would give the player's own squads the
        // allies' colour.
        const Color color = squads.Mine(squad.sid) != nullptr ? kOwnSquad
                            : squad.team == lab.link.myTeam   ? kAllySquad
                                                              : kFoeSquad;
        // One man gives 4.8, raised to 5; five give 8; ten or more stay at 12.
        const float size = Clamp(4.0f + 0.8f * static_cast<float>(squad.men), 5.0f, 12.0f);
        map_->BfPlaceDot({squad.at, size, color});
    }
}

Handle<Label> MpWarMinimap::LabelAt(std::vector<Handle<Label>>& pool, int number, MpPoint at,
                                    float above) {
    // The pool grows by one at a time, so callers must count up from 0 without gaps; a number
    // beyond the size would index past the end.
    if (number == Count(pool)) {
        const auto label = Kit::Text(map_->bfMini, fmt::format("an{}", number), "", 15, kNumber,
                                     TextAlign::Center, {}, Kit::kBold);
        label->SetWrap(false);
        label->SetOutline(0.3f);
        label->GetNode()->Add<Untranslated>();
        pool.push_back(label);
    }
    const Handle<Label> label = pool[number];
    label->GetNode()->SetActive(true);
    label->GetNode()->SetAsLastSibling();
    label->GetRect()->Place(Placement::At(map_->ShareOf(at), {0, above}, {40, 20}));
    return label;
}

void MpWarMinimap::NumberArmies() {
    constexpr float kAbove = 12;
    const MpWar& war = *lab.Find<MpWar>();
    int used = 0;
    for (const KvArmy& army : war.armies.kvArmies) {
        // An army without a centre takes no label, so the place in the pool is not the army's
        // number.
        if (const std::optional<MpPoint> centre = KvArmyCenter(army, war.kvSqSmooth)) {
            const Handle<Label> label = LabelAt(kvMiniNums, used++, *centre, kAbove);
            label->SetText(std::to_string(army.no));
            label->color = army.sel ? kSelected : kNumber;
        }
    }
    HideFrom(kvMiniNums, used);
}

void MpWarMinimap::TellForces() {
    constexpr float kHeight = 20;
    if (!kvMiniInfo) {
        const auto strip = AddWidget<Image>(
            map_->bfMini, "kvInfoBg",
            Placement{.anchorMax = Anchor::kBottomRight, .offsetMax = {0, kHeight}},
            kBlack.WithAlpha(0.55f));
        strip->catchesPointer = false;
        kvMiniInfo =
            Kit::Text(strip, "kvInfo", "", 14, kWhite, TextAlign::Center, Placement::Inset(2, 0));
        kvMiniInfo->SetWrap(false);
        kvMiniInfo->SetAutoSize(8, 14);
        kvMiniInfo->SetOutline(0.25f);
        kvMiniInfo->GetNode()->Add<Untranslated>();  // it is worded in the language on show
    }
    kvMiniInfo->SetText(
        WarForces::Of(lab.Find<MpBattlefield>()->match, lab.Find<MpWar>()->squads, lab.link.myTeam)
            .KvMiniInfo());
}

// ---- Carts and fights

void MpWarMinimap::MarkCarts() {
    constexpr float kAbove = 15;
    const std::vector<WarCartsTail::Cart>& carts = lab.Find<MpWar>()->kvCarts;
    for (int i = 0; i < Count(carts); ++i) {
        const float swell = Breathe(0.15f, 5);
        const bool isOwn = carts[i].team == lab.link.myTeam;
        const Handle<Label> label = LabelAt(kvMiniCartT, i, carts[i].at, kAbove);
        label->SetOutline(0.25f);
        label->SetText(ZARN_I18N::T("XE"));
        label->color = kWhite;
        // Backing, rim and centre, largest first. The outer two swell together, the rim between
        // 18.7 and 25.3, and the centre of 14 stays inside.
        map_->BfPlaceDot({carts[i].at, 27 * swell, kBlack.WithAlpha(0.8f)});
        map_->BfPlaceDot({carts[i].at, 22 * swell, kGold});
        map_->BfPlaceDot({carts[i].at, 14, isOwn ? kOwnCart : kFoeCart});
    }
    HideFrom(kvMiniCartT, Count(carts));
}

void MpWarMinimap::MarkFights() {
    constexpr float kSize = 24;
    const auto swords = ZARN_Res::Load<Sprite>("ZARN_UI2/ui2_attack_swords");
    const std::vector<MpPoint>& spots = lab.Find<MpWar>()->squads.kvSpots;
    // Without the sprite the count is 0, and HideFrom then puts away any swords left in the pool.
    const int used = swords ? Count(spots) : 0;
    for (int i = 0; i < used; ++i) {
        if (i == Count(kvSwords)) {
            kvSwords.push_back(
                Combat::Img(map_->bfMini, fmt::format("sw{}", i), {.sprite = swords}));
        }
        // An offset of one radian per spot keeps neighbouring fights out of step.
        const float size = kSize * Breathe(0.18f, 6, static_cast<float>(i + 1));
        kvSwords[i]->GetNode()->SetActive(true);
        kvSwords[i]->GetNode()->SetAsLastSibling();
        kvSwords[i]->GetRect()->Place(Placement::At(map_->ShareOf(spots[i]), {}, Vec2(size)));
    }
    HideFrom(kvSwords, used);
}

// ---- What the player sees

void MpViewFrame::RefreshHud() {
    const Handle<LayoutRect> map = lab.Find<MpMinimap>()->bfMini;
    if (!lab.Find<MpWar>()->kv || !lab.worldReady || !map) {
        return;
    }
    for (int i = 0; i < Count(kvViewEdge); ++i) {
        if (!kvViewEdge[i]) {
            kvViewEdge[i] =
                AddWidget<Image>(map, fmt::format("ve{}", i), {}, kWhite.WithAlpha(0.85f));
            kvViewEdge[i]->catchesPointer = false;
        }
    }
    const std::optional<Rect> seen = Seen();
    const Rect frame = seen.value_or(Rect());
    const Vec2 corners[] = {
        frame.Min(), {frame.Right(), frame.y}, frame.Max(), {frame.x, frame.Top()}};
    for (int i = 0; i < Count(kvViewEdge); ++i) {
        const Vec2 from = corners[i];
        // The remainder closes the frame: edge 3 runs from corner 3 back to corner 0. Edges 2 and
        // 3 run backwards, hence the min and max for the anchors.
        const Vec2 to = corners[(i + 1) % 4];
        const Vec2 half = i % 2 == 0 ? Vec2(0, 1) : Vec2(1, 0);  // two pixels thick
        kvViewEdge[i]->GetNode()->SetActive(seen.has_value());
        kvViewEdge[i]->GetRect()->Place({.anchorMin = glm::min(from, to),
                                         .anchorMax = glm::max(from, to),
                                         .offsetMin = -half,
                                         .offsetMax = half});
        kvViewEdge[i]->GetNode()->SetAsLastSibling();  // over all marks
    }
}

std::optional<Rect> MpViewFrame::Seen() const {
    constexpr float kAboveCards = 0.12f;  // of the screen's height
    constexpr Vec2 kCorners[] = {{0, kAboveCards}, {1, kAboveCards}, {0, 1}, {1, 1}};
    // Started at the opposite ends of the range, so the first corner replaces both.
    Vec2 least(1.0f);
    Vec2 most(0.0f);
    for (const Vec2 corner : kCorners) {
        const auto ground = lab.Find<MpWarCamera>()->GroundOf(corner * Screen::Size());
        if (!ground) {
            return std::nullopt;
        }
        const Vec2 share =
            glm::clamp(lab.Find<MpMinimap>()->ShareOf(*ground), Vec2(0.0f), Vec2(1.0f));
        // Growing a box around all four corners gives an upright rectangle even where a tilted
        // view covers a trapezoid; corners off the map were clamped to its rim.
        least = glm::min(least, share);
        most = glm::max(most, share);
    }
    return Rect::Between(least, most);
}

}  // namespace Orvessa::Keepwright
