/*
 * Puts a coloured frame on an item's cell, chosen by a rarity word from a table of looks. Attach
 * turns the word into a level and creates nothing for level 0. Build makes the images that the
 * level's row asks for, and Update pulses and moves them from the component's own clock. Update
 * finds its row through the stored level, so Build must store it before its closing call to
 * Update.
 */
#include "effects/icons/icon_rarity_fx.hpp"

#include "engine/render/painting.hpp"
#include "launch/option.hpp"

namespace Orvessa::Keepwright {
namespace {

/// The rarity that every icon shows.
constexpr TextOption ForcedRarity{"-zarniconfxforce"};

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

}  // namespace

int ZARN_IconRarityFx::Level(std::string_view rarity) {
    // The level is the row's index, so "tim" gives 3 and the order of the rows matters. A word
    // that no row holds gives 0, and ColorOf then returns the white of the first row.
    const auto look = std::ranges::find(kLooks, rarity, &RarityLook::word);
    return look == std::end(kLooks) ? 0 : static_cast<int>(look - kLooks);
}

Color ZARN_IconRarityFx::ColorOf(std::string_view rarity) {
    return kLooks[Level(rarity)].color;
}

Handle<ZARN_IconRarityFx> ZARN_IconRarityFx::Attach(Handle<Node> cell, std::string_view rarity) {
    // Held in a local because the view passed to Level points into this string. A forced word
    // replaces the item's own before the level is tested, so it can give even a common item a
    // frame.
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
    // Levels 1 and 2 have no reach. Their `glow_` stays empty, which is why Update tests it.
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
    // Runs from 0.3 to 1. At level 3 the edges therefore swing between an alpha of 0.825 and 1.
    const float beat = 0.65f + 0.35f * std::sin(time * look.pulse);
    CellParts::Tint(edges_, look.color.WithAlpha(look.edgeAlpha + 0.25f * beat));
    if (glow_) {
        glow_->color = look.color.WithAlpha(beat * look.glowAlpha);
    }
    // Read on each update, so the comets follow a cell that changes size. At level 3 a cell 100
    // wide and high gives comets of 42, and one of 120 stops at the limit of 48.
    const Vec2 frame = GetNode()->Get<LayoutRect>()->Size();
    CellParts::RunComets(comets_, frame,
                         {.laps = time * look.lapsPerSecond,
                          .size = Clamp(std::min(frame.x, frame.y) * look.cometSize, 10, 48),
                          .color = Lerp(look.color, kWhite, 0.45f).WithAlpha(0.95f)});
}

}  // namespace Orvessa::Keepwright
