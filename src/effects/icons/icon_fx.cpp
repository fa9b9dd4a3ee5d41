/*
 * Decorates item icons in two independent ways: by rarity, with a coloured frame, glow and running
 * comets, and by upgrade level, with a halo for lower levels and a burning cell for higher ones.
 * The Attach functions check the switches, add a component and call its Build, which creates the
 * images and ends with a first Update, so that they are coloured from the start. After that,
 * Update recomputes colours and places from the clock and the node's present size, so the images
 * carry no animation state. Sprites are painted on first use and shared by all icons.
 */
#include "effects/icons/icon_fx.hpp"

#include "core/random.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/ui/widget_effects.hpp"
#include "services/resources/res.hpp"
#include "sprites/frame_set.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The rarity that every icon shows.
constexpr TextOption ForcedRarity{"-zarniconfxforce"};

// The defaults are those of a plain look, and the entries of kLooks name only what differs. An
// entry's index is its level, so a new one in the middle shifts the levels after it.
struct RarityLook {
    std::string_view word{};
    Color color = kWhite;
    float thickness = 2;
    float edgeAlpha = 0.75f;
    float pulse = 2.4f;   ///< radians a second
    float glowReach = 0;  ///< beyond the cell
    float glowAlpha = 0;
    int comets = 0;
    float cometSize = 0.42f;  ///< of the cell's shorter side
    float lapsPerSecond = 0;
};

/// By level.
constexpr RarityLook kLooks[] = {
    {},
    {.word = "xanh", .color = {0.4f, 0.7f, 1}, .edgeAlpha = 0.45f},
    {.word = "vang",
     .color = {1, 0.8f, 0.22f},
     .comets = 1,
     .cometSize = 0.34f,
     .lapsPerSecond = 0.45f},
    {.word = "tim",
     .color = {0.78f, 0.42f, 1},
     .thickness = 3,
     .glowReach = 10,
     .glowAlpha = 0.38f,
     .comets = 2,
     .lapsPerSecond = 0.6f},
    {.word = "cam",
     .color = {1, 0.52f, 0.12f},
     .thickness = 3,
     .pulse = 4.2f,
     .glowReach = 14,
     .glowAlpha = 0.55f,
     .comets = 2,
     .lapsPerSecond = 0.85f},
};

float FrameGlow(Vec2 point) {
    return Bell(CellParts::SquareDistance(point) - 0.86f, 0.1f);
}

/// The halo of an item that is upgraded to +7 to +11.
class ZARN_IconPlusGlow : public Component {
public:
    /// Tier 1 is a halo, 2 adds a frame, and 3 running specks.
    void Build(int tier, Color color);

private:
    void Update() override;

    int tier_ = 1;
    Color color_;
    CellParts::Phase phase_;
    Handle<Image> halo_;
    CellParts::Images edges_;
    CellParts::Images comets_;
};

constexpr int kTopTier = 3;
// Indexed by tier - 1; at() throws for a tier outside 1 to 3.
constexpr std::array kHaloAlpha{0.35f, 0.55f, 0.7f};

float Halo(Vec2 point) {
    return Bell(CellParts::SquareDistance(point) - 0.8f, 0.13f);
}

void ZARN_IconPlusGlow::Build(int tier, Color color) {
    static const Ref<Sprite> ring = AlphaSprite(96, Halo);
    tier_ = tier;
    color_ = color;
    const float reach = 5.0f * tier + 8;
    halo_ = CellParts::Img(GetNode(), "Halo", ring, Placement::Inset(-reach, -reach));
    if (tier > 1) {
        edges_ = CellParts::AddEdges(GetNode(), 2.5f);
    }
    comets_ = CellParts::AddSpecks(GetNode(), "Comet", tier == kTopTier ? 2 : 0);
    Update();
}

void ZARN_IconPlusGlow::Update() {
    const float time = phase_.Now();
    // Stays between 0.1 and 1, so the halo never goes out completely.
    const float beat = 0.55f + 0.45f * std::sin(time * (tier_ == kTopTier ? 4 : 2.4f));
    halo_->color = color_.WithAlpha(beat * kHaloAlpha.at(tier_ - 1));
    CellParts::Tint(edges_, Lerp(color_, kWhite, 0.25f * beat).WithAlpha(0.8f));
    const Vec2 frame = GetNode()->Get<LayoutRect>()->Size();
    CellParts::RunComets(comets_, frame,
                         {.laps = time * 0.7f,
                          .size = Clamp(std::min(frame.x, frame.y) * 0.45f, 12, 56),
                          .color = Lerp(color_, kWhite, 0.55f)});
}

using CellParts::Img;
using CellParts::SquareDistance;

constexpr int kLeastGlowing = 7;
constexpr Vec2 kFlamePivot{0.5f, 0.06f};
constexpr int kEmbers = 6;

/// The icons of improved gear glow and burn.
constexpr OnUnlessZero PlusOn{"-zarnplusfire"};

/// All of them burn.
constexpr OnWhenOne AllBurn{"-zarnplusfireforce"};

float InnerGlow(Vec2 point) {
    return 1.1f * std::pow(SquareDistance(point), 3.2f) + 0.12f;
}

float Rim(Vec2 point) {
    return std::pow(InverseLerp(0.8f, 1, SquareDistance(point)), 1.8f);
}

float Heat(Vec2 point) {
    // The picture has 32 rows, and the centres of the outermost lie at 1 - 1/32 = 31/32 from the
    // middle. With these as ends, the row at -31/32 gets exactly 1 and the one at 31/32 exactly 0.
    constexpr float kOuterRow = 31.0f / 32;
    return std::pow(InverseLerp(kOuterRow, -kOuterRow, point.y), 1.6f);
}

std::vector<Ref<Sprite>> CutFrames() {
    const Ref<Texture> sheet = ZARN_Res::Load<Texture>("ZARN_VFX/fb_flame_16x4");
    // Frames keeps this result for the whole run, an empty one too; Attach then adds no fire.
    return sheet ? SheetFrames(sheet, {16, 4}, kFlamePivot) : std::vector<Ref<Sprite>>();
}

void AttachGlow(Handle<Node> cell, int plus, std::string_view rarity) {
    constexpr Color kWarm{1, 0.9f, 0.6f};
    // 7 and 8 give tier 1, 9 and 10 tier 2, 11 and 12 tier 3. A plus of 13 would give 4, for which
    // kHaloAlpha has no entry, so MIN_PLUS must not exceed 13.
    const int tier = 1 + (plus - kLeastGlowing) / 2;
    const bool isCommon = rarity.empty() || rarity == "trang";
    // Common items have no colour of their own in kLooks and would come out white, so they borrow
    // that of "vang".
    const Color color = tier == 1 ? kWarm : ZARN_IconRarityFx::ColorOf(isCommon ? "vang" : rarity);
    CellParts::AddTwin(cell, "PlusGlow")->GetNode()->Add<ZARN_IconPlusGlow>()->Build(tier, color);
}

}  // namespace

int ZARN_IconRarityFx::Level(std::string_view rarity) {
    // An unknown word ends up at level 0, which Attach takes as no decoration.
    const auto look = std::ranges::find(kLooks, rarity, &RarityLook::word);
    return look == std::end(kLooks) ? 0 : static_cast<int>(look - kLooks);
}

Color ZARN_IconRarityFx::ColorOf(std::string_view rarity) {
    return kLooks[Level(rarity)].color;
}

Handle<ZARN_IconRarityFx> ZARN_IconRarityFx::Attach(Handle<Node> cell, std::string_view rarity) {
    const std::string forced = ForcedRarity();
    const int level = Level(forced.empty() ? rarity : forced);
    if (!Enabled() || !cell || level == 0) {
        return {};
    }
    const auto frame = AddWidget<ZARN_IconRarityFx>(cell, "RarityFx");
    frame->Build(level);
    return frame;
}

void ZARN_IconRarityFx::Build(int level) {
    static const Ref<Sprite> ring = AlphaSprite(96, FrameGlow);
    const RarityLook& look = kLooks[level];
    level_ = level;
    // Levels 1 and 2 have a reach of 0 and leave glow_ empty, which is why Update tests it.
    if (look.glowReach > 0) {
        glow_ = CellParts::Img(GetNode(), "Glow", ring,
                               Placement::Inset(-look.glowReach, -look.glowReach));
    }
    edges_ = CellParts::AddEdges(GetNode(), look.thickness);
    comets_ = CellParts::AddSpecks(GetNode(), "Comet", look.comets);
    Update();
}

void ZARN_IconRarityFx::Update() {
    const RarityLook& look = kLooks[level_];
    const float time = phase_.Now();
    const float beat = 0.65f + 0.35f * std::sin(time * look.pulse);
    // The beat runs from 0.3 to 1, so an edge alpha of 0.75 moves between 0.825 and 1; a higher
    // one would pass 1.
    CellParts::Tint(edges_, look.color.WithAlpha(look.edgeAlpha + 0.25f * beat));
    if (glow_) {
        glow_->color = look.color.WithAlpha(beat * look.glowAlpha);
    }
    const Vec2 frame = GetNode()->Get<LayoutRect>()->Size();
    CellParts::RunComets(comets_, frame,
                         {.laps = time * look.lapsPerSecond,
                          .size = Clamp(std::min(frame.x, frame.y) * look.cometSize, 10, 48),
                          .color = Lerp(look.color, kWhite, 0.45f).WithAlpha(0.95f)});
}

const std::vector<Ref<Sprite>>& ZARN_IconPlusFire::Frames() {
    static const std::vector<Ref<Sprite>> frames = CutFrames();
    return frames;
}

void ZARN_IconPlusFire::Attach(Handle<Node> cell, int plus, std::string_view rarity) {
    if (!cell || !cell->Parent() || !PlusOn()) {
        return;
    }
    plus = ForcedPlus.Or(plus);
    if (plus >= MIN_PLUS) {
        Attach(cell, plus);
    } else if (plus >= kLeastGlowing) {
        AttachGlow(cell, plus, rarity);
    }
}

Handle<ZARN_IconPlusFire> ZARN_IconPlusFire::Attach(Handle<Node> cell, int plus) {
    const bool burns = plus >= MIN_PLUS || AllBurn();
    if (!cell || !cell->Parent() || !PlusOn() || !burns || Frames().empty()) {
        return {};
    }
    static const Ref<Sprite> edgeOnly = AlphaSprite(64, Rim);
    const Handle<LayoutRect> rect = CellParts::AddTwin(cell, "PlusFire");
    // AddTwin puts the fire last among its siblings. Moved to just after the cell, it lies under
    // those that follow, while the edge image added next stays last and glows over them.
    rect->GetNode()->SetSiblingIndex(cell->SiblingIndex() + 1);
    const auto fire = rect->GetNode()->Add<ZARN_IconPlusFire>();
    fire->edgeTop_ = Img(cell->Parent(), "PlusFireEdge", edgeOnly, rect->GetPlacement());
    fire->Build();
    return fire;
}

void ZARN_IconPlusFire::Build() {
    static const Ref<Sprite> inner = AlphaSprite(64, InnerGlow);
    static const Ref<Sprite> grad = std::make_shared<Sprite>(PaintAlpha({4, 32}, Heat));
    const Handle<Node> node = GetNode();
    // The flames start below the bottom edge and reach past the sides, so they are cut off at the
    // cell. The images below are made from back to front, since later children cover earlier ones.
    node->Add<RectClip>();
    bg_ = Img(node, "Bg", nullptr);
    glow_ = Img(node, "InnerGlow", inner);
    heat_ = Img(node, "Heat", grad, {.anchorMax = {1, 0.7f}});
    // The list gives the relative heights, tallest in the middle. Count(flames_) is read before
    // each push, which puts the flames at 0.1, 0.3, 0.5, 0.7 and 0.9 of the width.
    for (const float height : {0.55f, 0.75f, 0.9f, 0.75f, 0.55f}) {
        flames_.push_back({.image = Img(node, "Flame", Frames().front()),
                           .x = 0.1f + 0.2f * Count(flames_),
                           .hMul = height,
                           .off = Random::Shared().Value() * Count(Frames()),
                           .spd = Random::Shared().Range(18.0f, 24.0f)});
    }
    embers_ = CellParts::AddSpecks(node, "Ember", kEmbers);
    edges_ = CellParts::AddEdges(node, 2);
    Update();
}

void ZARN_IconPlusFire::Update() {
    const Vec2 cell = GetNode()->Get<LayoutRect>()->Size();
    const float time = phase_.Now();
    Smoulder(time);
    if (cell.x >= 2) {
        MoveFlames(time, std::min(cell.x, cell.y));
        MoveEmbers(time, cell);
    }
}

void ZARN_IconPlusFire::Smoulder(float time) const {
    const float beat = 0.5f + 0.5f * std::sin(2.6f * time);
    // Two sines of unrelated speeds multiply into an uneven flicker between 0.7 and 1.
    const float flicker = 0.85f + 0.15f * std::sin(9 * time) * std::sin(6.1f * time);
    bg_->color = Lerp(Color{0.42f, 0.09f, 0.02f}, Color{0.55f, 0.15f, 0.03f}, beat);
    glow_->color = {1, 0.5f + 0.12f * beat, 0.12f, 0.55f * flicker};
    heat_->color = {1, 0.62f, 0.18f, 0.4f * flicker};
    CellParts::Tint(edges_, Lerp(Color{0.95f, 0.42f, 0.08f}, Color{1, 0.78f, 0.3f}, beat));
    if (edgeTop_) {
        edgeTop_->color = {1, 0.48f + 0.15f * beat, 0.1f, 0.5f * flicker};
    }
}

void ZARN_IconPlusFire::MoveFlames(float time, float side) const {
    for (const Flame& flame : flames_) {
        const float height = side * flame.hMul * (0.9f + 0.1f * std::sin(5 * time + flame.off));
        // Of 64 frames, an offset of 10 at 20 a second shows frame 70 % 64 = 6 after 3 seconds.
        flame.image->sprite = Frames()[FloorToInt(flame.off + time * flame.spd) % Count(Frames())];
        flame.image->color = {1, 0.85f, 0.65f, 0.7f};
        flame.image->GetRect()->Place(
            Placement::At({flame.x, 0}, {0, -0.04f * side}, {0.7f * height, height}, kFlamePivot));
    }
}

void ZARN_IconPlusFire::MoveEmbers(float time, Vec2 cell) const {
    const float fullSize = std::max(0.05f * std::min(cell.x, cell.y), 3.0f);
    for (int i = 0; i < kEmbers; ++i) {
        const float period = 1.4f + 0.3f * (i % 3);
        // The whole part counts finished climbs and the fraction is the age in the present one.
        // Each new climb starts elsewhere across the cell: ember 1 at 1.7 seconds has 1.17, so an
        // age of 0.17 and a place about 0.86 across. The jump is not seen, because the colour is
        // fully clear at age 1.
        const float rises = static_cast<float>(i) / kEmbers + time / period;
        const float age = Repeat(rises, 1);
        const float across = 0.12f + 0.76f * Repeat(0.37f * i + 0.61f * std::floor(rises), 1);
        const Vec2 at =
            cell * Vec2(across, 0.08f + 0.85f * age) + Vec2(3 * std::sin(3 * time + i), 0);
        embers_[i]->GetRect()->Place(
            Placement::At(Anchor::kBottomLeft, at, Vec2((1 - age / 2) * fullSize)));
        embers_[i]->color = Lerp(Color{1, 0.9f, 0.5f, 0.9f}, Color{1, 0.4f, 0.08f, 0}, age);
    }
}

}  // namespace Orvessa::Keepwright
