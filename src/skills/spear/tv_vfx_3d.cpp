/*
 * Runs the spear sect's skill effects from clip to vertices. Begin matches a clip to a row of
 * kSkills, cuts what the new skill replaces and lets Play make the instances; OnEvent passes clip
 * events on to the held numbers and to the matching instances. Once a frame Update ages and ticks
 * instances and items and tells the effect camera where they show. PreCull then refills both quad
 * batches from the same lists, just before that camera draws. The single object is made by Ensure
 * at the first skill, so the static functions check _i first.
 */
#include "skills/spear/tv_vfx_3d.hpp"

#include <algorithm>
#include <memory>
#include <span>

#include "core/golden_angle.hpp"
#include "core/log.hpp"
#include "core/periodic.hpp"
#include "core/strings.hpp"
#include "engine/scene/registry.hpp"
#include "engine/scene/time.hpp"
#include "services/resources/res.hpp"
#include "skills/spear/dash_dragon.hpp"
#include "skills/spear/items.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/spear/target.hpp"
#include "stage/battle_on_show.hpp"
#include "stage/fight_end.hpp"
#include "world3d/city/w3d_city.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/view/cameras.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright {
using namespace SpearSect;
namespace {

/// How many times each skill of the player's plays at once, to measure what they cost; and whether
/// the copies play in full.
constexpr IntegerOption PerfN{"-zarntvvfxperf", 1};
constexpr OnWhenOne PerfFull{"-zarntvvfxperffull"};
/// "full", "medium" or "low": how much of the skill, and of its copies, is drawn.
constexpr TextOption PlayerLod{"-zarntvvfxlod", "full"};
constexpr TextOption PerfLod{"-zarntvvfxperflod", "low"};
/// Only the skills with these codes play: "hp", "dh", "bl", "cy".
constexpr TextOption Only{"-zarntvvfxonly"};

constexpr int kMostCopies = 20;

// The place in kLevels is the level, 0 being full. An unknown word falls back to the option's
// usual one: "high" for the copies gives "low", so 2.
int LodArg(const TextOption& option) {
    constexpr std::string_view kLevels[] = {"full", "medium", "low"};
    for (const std::string& wanted : {option(), std::string(option.usual)}) {
        if (const auto* level = std::ranges::find(kLevels, wanted); level != std::end(kLevels)) {
            return static_cast<int>(level - kLevels);
        }
    }
    return 0;
}

int Copies() {
    return std::clamp(PerfN(), 1, kMostCopies);
}

/// The copies stand in a spiral around the skill itself.
Vec3 PlaceOf(int copy) {
    if (copy == 0) {
        return Vec3(0);
    }
    const float angle = kGoldenAngle * static_cast<float>(copy);
    // The golden angle keeps neighbouring copies from lining up, and the root spreads them evenly:
    // copy 1 stands 3.1 m out, copy 4 stands 4 m out.
    const float radius = 2.2f + 0.9f * std::sqrt(static_cast<float>(copy));
    return Vec3(std::cos(angle), 0, std::sin(angle)) * radius;
}

constexpr NumberOption Brightness{"-zarntvvfxboost", 1.15f};
/// How many metres the effects come forward near a hero.
constexpr NumberOption DepthBias{"-zarntvvfxbias", 5};

// Both materials share the one atlas, so streaks, rings and stars fit into the same batch.
Ref<Material> MakeMaterial(std::string name, const std::string& shader) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/" + shader), std::move(name));
    material->SetMainTexture(BuildAtlas());
    return material;
}

/// A point of the 3D world, and the metres around it.
void AddRect(Vec3 point, float metres) {
    constexpr std::size_t kMost = 48;
    // The two lists grow together, so that a rectangle and its depth have the same index. Beyond
    // 48 areas, further ones are left out.
    if (EffectCamera::FxScreenRects.size() < kMost) {
        const Vec3 centre = ZARN_World3D::To2D(point);
        const float radius = metres * ZARN_World3D::WorldPerM();
        EffectCamera::FxScreenRects.push_back(Rect{centre.x, centre.y, 0, 0}.Expanded(radius));
        EffectCamera::FxDepthMax.push_back(centre.z + radius);
    }
}

/// Tells the effect camera where the effects show, so that buildings hide what is behind them.
void FxRects(std::span<const std::unique_ptr<Inst>> insts) {
    EffectCamera::FxScreenRects.clear();
    EffectCamera::FxDepthMax.clear();
    // Skills go first, so when the list is full it is the items that miss out.
    for (const std::unique_ptr<Inst>& inst : insts) {
        AddRect(inst->HeroFeet() + kUp, 2.5f);
        if (const std::optional<Vec3> end = inst->FarEnd()) {
            AddRect(*end, 1.5f);
        }
    }
    for (const Item& item : Items::All()) {
        // Covers the item at its largest and wherever it travels: a star growing from 0.9 to 1.2
        // gets 1.8 m plus its travel.
        AddRect(item.p, item.travel + std::max(item.s0, item.s1) + 0.6f);
    }
}

/// Marks before and behind the nearest building, to see what hides them.
constexpr OnWhenOne Tests{"-zarntvvfxocc"};

Vec3 MiddleOf(const Site& site) {
    return ZARN_World3D::Mapping().Logical3D(site.foot.Center(), /*height=*/1);
}

// The nearest in the 2D view, not in the 3D world. A footprint one cell wide does not count, nor
// do gates and walls.
std::optional<Site> NearestBuilding(Vec3 hero) {
    std::optional<Site> nearest;
    float reach = std::numeric_limits<float>::max();
    for (const Site& site : ZARN_W3DCity::LiveObjects()) {
        const bool isWall = site.type == "GATE" || Strings::Contains(site.type, "WALL");
        const float away = Distance(Vec2(ZARN_World3D::To2D(MiddleOf(site))), Vec2(hero));
        if (site.go->ActiveInHierarchy() && site.foot.width > 1 && !isWall && away < reach) {
            nearest = site;
            reach = away;
        }
    }
    return nearest;
}

void Mark(Vec3 at) {
    const Item lance{.k = K::LANCE,
                     .p = at - kRight,
                     .life = 0.5f,
                     .s0 = 1.8f,
                     .s1 = 1.8f,
                     .c = WGOLD,
                     .d = kRight,
                     .w = 0.2f,
                     .fin = 0.1f,
                     .noBias = true};
    // Star and ring take over what is not set anew here, such as life, fin and noBias.
    Item star = lance;
    star.k = K::BILL;
    star.p = at;
    star.s0 = 0.9f;
    star.s1 = 1.2f;
    star.reg = STAR;
    Item ring = lance;
    ring.k = K::RING;
    ring.p = at;
    ring.s0 = 0.6f;
    ring.s1 = 1.4f;
    ring.c = GOLD;
    ring.d = kUp;
    ring.w = 0.06f;
    for (const Item& item : {lance, star, ring}) {
        Items::Add(item);
    }
}

/// For developers, every few seconds: lights a mark behind the building nearest to the hero, which
/// must hide it, and one before that, which must show.
void OccTest() {
    // Static, so the interval carries over between frames. It is asked last, and so only with the
    // option on and a hero present.
    static Periodic round{.seconds = 2.5f};
    const Handle<Node> hero = Stage::HeroNode();
    if (!Tests() || !hero || !round.IsDue(Time::Now())) {
        return;
    }
    if (const std::optional<Site> site = NearestBuilding(hero->Position())) {
        const Vec3 middle = MiddleOf(*site);
        const float radius = ZARN_World3D::Mpc() * static_cast<float>(site->foot.LongSide()) / 2;
        // The radius is half the long side, so both marks are clear of the footprint. The second
        // is also moved sideways, which keeps the two apart on the screen.
        Mark(middle - ZARN_World3D::TowardCam() * (radius + 1.5f));
        Mark(middle + ZARN_World3D::TowardCam() * (radius + 3) +
             ZARN_World3D::ScreenVec(radius + 1.6f, 0));
        Log::Info("[TVVFX] OCC test {} frame={}", site->type, Time::FrameCount());
    }
}

}  // namespace

// Stricter than Flag alone, which is enough for holding numbers while the 3D world is not shown.
bool ZARN_TvVfx3D::On() {
    return Flag() && ZARN_World3D::Shown();
}

bool ZARN_TvVfx3D::Handles(std::string_view skillId) {
    return std::ranges::count(kSkills, skillId, &SkillRow::skillId) > 0;
}

bool ZARN_TvVfx3D::HandlesSlot() {
    constexpr float kRecently = 2.5f;
    // Play sets this time for the player's skills only, so other spearmen do not count.
    return Time::Now() - lastPlayerBegin < kRecently;
}

// The aura in the table does not strike, so it never makes a skill's number wait for a contact.
bool ZARN_TvVfx3D::PlaysBlow(Handle<ZARN_Char3D> hero) {
    return _i && std::ranges::any_of(_i->insts, [hero](const auto& inst) {
               return inst->IsReal() && inst->GetCast().h == hero && inst->GetCast().skill->strikes;
           });
}

ZARN_TvVfx3D& ZARN_TvVfx3D::Ensure() {
    if (!_i) {
        _i = CreatePersistent<ZARN_TvVfx3D>("~ZARN_TvVfx3D");
    }
    return *_i;
}

void ZARN_TvVfx3D::OnCreated() {
    // The signal comes with the camera as its argument; PreCull picks out the one that draws
    // effects.
    Camera::preCull.Connect(this, [this](const Camera& camera) { PreCull(camera); });
    Stage::fightEnded.Connect(this, &ZARN_TvVfx3D::Clear);
    Log::Info("[TVVFX] VFX 3D Thien Vuong BAT | perf x{}{}", Copies(),
              PerfFull() ? " (tat ca FULL)" : "");
}

// ---- What plays

void ZARN_TvVfx3D::Begin(Handle<ZARN_Char3D> hero, std::string_view clip, Vec3 target) {
    // The clip's name need only contain the row's part, and the first row that fits wins.
    const auto* skill = std::ranges::find_if(
        kSkills, [clip](const SkillRow& row) { return clip.find(row.clip) != clip.npos; });
    if (!On() || !hero || skill == std::end(kSkills) ||
        (!Only().empty() && !Strings::Contains(Only(), skill->code))) {
        return;
    }
    // Cutting comes before Play, or the new instance could be cut with the old. Ensure also
    // creates the object that the call to Play below relies on.
    Ensure().CutThose([&](const Inst& inst) {
        // A new aura takes the place of the old one.
        const bool isSameAura = !skill->strikes && inst.GetCast().skill == skill;
        // A skill that outlasts its clip goes on beside the new one, unless both are the same
        // aura.
        return inst.GetCast().h == hero && (!inst.OutlastsClip() || isSameAura);
    });
    _i->Play(*skill, hero, Tgt::FindTarget(target));
}

// The cast keeps the address of the row, so the row must outlive the instances, as those of
// kSkills do.
void ZARN_TvVfx3D::Play(const SkillRow& skill, Handle<ZARN_Char3D> hero, const Tgt& tgt) {
    const bool isPlayer = SpearNumbers::IsPlayer(hero);
    // Spearmen other than the player's get the medium level and no copies.
    const int lod = isPlayer ? LodArg(PlayerLod) : 1;
    const int copyLod = PerfFull() ? 0 : LodArg(PerfLod);
    const int count = isPlayer ? Copies() : 1;
    lastPlayerBegin = isPlayer ? Time::Now() : lastPlayerBegin;
    for (int i = 0; i < count; ++i) {
        // The first is the skill itself, at its true place and with its own level; the others use
        // the copies' level and stand around it.
        insts.push_back(skill.make({.skill = &skill,
                                    .h = hero,
                                    .tgt = tgt,
                                    .lod = i == 0 ? lod : copyLod,
                                    .off = PlaceOf(i)}));
    }
    counts.PeakInst = std::max(counts.PeakInst, Count(insts));
    const std::string copies =
        count > 1 ? fmt::format(" +{} ban sao {}", count - 1, LOD_NAME[copyLod]) : "";
    Log::Info("[TVVFX] BEGIN {} lod={}{} x{} target={} frame={}", skill.name, LOD_NAME[lod], copies,
              count, tgt.site ? tgt.type : (tgt.ok ? "cell" : "none"), Time::FrameCount());
}

void ZARN_TvVfx3D::OnEvent(Handle<ZARN_Char3D> hero, std::string_view event) {
    if (!Flag()) {
        return;
    }
    // Comes before the check of On: DeferNum holds numbers by Flag alone, so contacts must reach
    // them even while the 3D world is hidden.
    if (SpearNumbers::IsPlayer(hero)) {
        SpearNumbers::NumEvent(event);
    }
    if (!On() || !_i) {
        return;
    }
    // OnEvent of an instance must not add to or remove from this list while the loop runs.
    // "TV_HOIPHONG_HIT1" reaches the row whose event part is "HOIPHONG".
    for (const auto& inst : _i->insts) {
        if (inst->GetCast().h == hero && Strings::Contains(event, inst->GetCast().skill->event)) {
            // Refreshed first, so the event is handled with the current tip.
            inst->UpdateTip();
            inst->OnEvent(event);
        }
    }
}

void ZARN_TvVfx3D::ClipStart(Handle<ZARN_Char3D> hero) {
    constexpr float kOwnClip = 0.1f;  // that with which a skill has just begun
    if (_i) {
        // The start of a skill's own clip may be reported after Begin: an instance 0.05 s old
        // stays, one of 0.5 s is cut unless it outlasts its clip.
        _i->CutThose([hero](const Inst& inst) {
            return inst.GetCast().h == hero && !inst.OutlastsClip() && inst.t > kOwnClip;
        });
    }
}

void ZARN_TvVfx3D::CutThose(const std::function<bool(const Inst&)>& ends) {
    std::vector<Cast> cut;
    std::erase_if(insts, [&](const auto& inst) {
        const bool ended = ends(*inst);
        if (ended && inst->IsReal()) {
            // The cast is copied because the instance is destroyed on removal. Numbers are shown
            // only after the list is whole again, as showing them runs callbacks that might reach
            // back into it.
            cut.push_back(inst->GetCast());
        }
        return ended;
    });
    for (const Cast& cast : cut) {
        if (SpearNumbers::IsPlayer(cast.h)) {
            SpearNumbers::CutSkill(cast.skill->skillId);
        }
    }
}

// Leaning buildings and flashes are left to run out in Update, since dropping them midway would
// leave models shifted and tinted.
void ZARN_TvVfx3D::Clear() {
    Items::Clear();
    insts.clear();
}

void ZARN_TvVfx3D::Update() {
    const float seconds = Time::Delta();
    // These run even when the effects are off, so that buildings and colours find their way back.
    TickReacts(seconds);
    TickFlashes(seconds);
    if (!On()) {
        Clear();
        return;
    }
    OccTest();
    Items::Tick(seconds);
    std::erase_if(insts, [seconds](const auto& inst) {
        inst->t += seconds;
        const Handle<ZARN_Char3D> hero = inst->GetCast().h;
        // An instance that ends here does not release its numbers as a cut does. Once no striking
        // skill of the hero plays, the idle check of the numbers can let them go.
        return !hero || !hero->IsActive() || inst->t > inst->GetCast().skill->life;
    });
    if (seconds > 0) {  // trails that grow each frame must not, while a replay is paused
        for (const auto& inst : insts) {
            inst->Tick(seconds);
        }
    }
    // After the ticks, so the areas fit where things stand now.
    FxRects(insts);
    // A building that still leans counts as well, even with no light left.
    if (!Items::All().empty() || !insts.empty() || AnyReacts()) {
        ZARN_World3D::FxWant();
    }
}

// ---- How the light gets into the two batches, just before the effects are drawn

void ZARN_TvVfx3D::EnsureBatches() {
    // After all solid things, and light after what covers the scene.
    constexpr float kAfterSolids = -1000;
    // Both batches are made together, so one stands for the two.
    if (add) {
        return;
    }
    const Ref<Material> mAdd = MakeMaterial("TVVFX_ADD", "ZARN_W3DFxAdd");
    mAdd->SetFloat("_Boost", Brightness());
    add = Skills::QuadBatch::Make("~TVVFX_add", GetNode(), ZARN_World3D::FX_LAYER, mAdd);
    alp = Skills::QuadBatch::Make("~TVVFX_alpha", GetNode(), ZARN_World3D::FX_LAYER,
                                  MakeMaterial("TVVFX_ALPHA", "ZARN_W3DFxAlpha"));
    alp->sortingBias = kAfterSolids;
    add->sortingBias = kAfterSolids - 1;
}

Skills::QuadView ZARN_TvVfx3D::LookNow() const {
    constexpr std::size_t kMostPoints = 24;
    Skills::QuadView view = Skills::QuadView::Now();
    view.biasM = DepthBias();
    // A bias of 0 or less turns the shift off, and then no points are gathered.
    if (view.biasM <= 0) {
        return view;
    }
    for (const auto& inst : insts) {
        // Copies take up places too; beyond 24 points the later instances add none.
        if (view.biasAt.size() < kMostPoints) {
            view.biasAt.push_back(inst->HeroFeet());
        }
    }
    const Handle<Node> unit = Stage::HeroNode();
    if (const auto feet = unit ? FxGround::ToFlat(unit->Position()) : std::nullopt;
        feet && view.biasAt.empty()) {
        // With no skill playing, items that are still alive come forward near the battle's hero
        // instead.
        view.biasAt = {*feet};
    }
    return view;
}

void ZARN_TvVfx3D::PreCull(const Camera& camera) {
    if (ZARN_World3D::FxCam().Get() != &camera) {
        return;
    }
    // Must come before the batches are touched, since they do not exist until the first draw.
    EnsureBatches();
    add->vertices.clear();
    alp->vertices.clear();
    // The brush writes straight into the two vertex lists, which were emptied above, so nothing of
    // the last frame remains.
    LightBrush brush(LookNow(), add->vertices, alp->vertices);
    for (const Item& item : Items::All()) {
        item.EmitItem(brush);
    }
    // Items may have changed the brush's state, so it is set back here, and the cover and category
    // again before each instance.
    brush.curBias = true;
    DragonHeads::HeadsBegin();
    for (const auto& inst : insts) {
        brush.covers = false;
        brush.emitCat = CAT_BURST;
        inst->EmitInst(brush);
    }
    counts.PeakItems = std::max(counts.PeakItems, Count(Items::All()));
    counts.PeakVerts = std::max(counts.PeakVerts, Count(add->vertices) + Count(alp->vertices));
    // One draw for each batch that has vertices, plus what HeadsEnd returns. HeadsBegin and
    // HeadsEnd must enclose the instances' drawing.
    counts.EndFrame((add->vertices.empty() ? 0 : 1) + (alp->vertices.empty() ? 0 : 1) +
                    DragonHeads::HeadsEnd());
}

}  // namespace Orvessa::Keepwright
