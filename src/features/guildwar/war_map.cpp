#include "core/lookup.hpp"
#include "core/numbers.hpp"
#include "engine/text/rich_text.hpp"
#include "features/guildwar/guild_war.hpp"
#include "features/guildwar/hall_icon.hpp"
#include "features/guildwar/map_slots.hpp"
#include "features/guildwar/views.hpp"
#include "features/parts/quote.hpp"
#include "features/parts/tinted.hpp"
#include "services/audio/sfx.hpp"

namespace Orvessa::Keepwright {
namespace {

using namespace HeroParts;
using namespace GuildWarColors;
using enum TextAlign;

constexpr Edges kMapArea{190, 206, 1390, 1006};
constexpr Color kMapGround{0.13f, 0.15f, 0.10f, 1};
constexpr Color kOurBoard{0.10f, 0.20f, 0.32f, 0.85f};
constexpr Color kTheirBoard{0.32f, 0.10f, 0.08f, 0.85f};
constexpr Color kTaken{0.62f, 0.58f, 0.55f, 1};
constexpr Color kPlate{0.50f, 0.42f, 0.30f, 1};
constexpr Color kHitPlate{0.40f, 0.30f, 0.10f, 0.95f};
constexpr Color kTakenPlate{0.25f, 0.45f, 0.18f, 0.95f};
constexpr int kFullMerit = 100;

// ---- The score

void ZarnGwarHeader(Handle<Node> root, const ZarnGwarState& state) {
    constexpr Edges kBar{200, 194, 1720, 200};
    const auto T = ZARN_I18N::T;
    AddLine(root, "Head", fmt::format("TRẬN {0} vs {0}  ·  {1}", state.size, state.stage),
            {200, 146, 1000, 192}, {.size = 28, .color = INK, .bold = true});
    AddLine(root, "Score",
            fmt::format("{}  {}  —  {}", T("Chiến Công"),
                        Tinted(fmt::format("{} {}", T("ta"), state.meritUs), US),
                        Tinted(fmt::format("{} {}", T("địch"), state.meritThem), THEM)),
            {1000, 146, 1720, 192}, {.size = 28, .color = INK, .align = Right, .bold = true});
    const int both = state.meritUs + state.meritThem;
    const float ours = both < 1 ? 0.5f : Share(state.meritUs, both);
    AddBox(root, "SBarT", kBar, THEM * 0.8f);
    AddBox(root, "SBarU", Edges::Sized(kBar.l, kBar.t, ours * kBar.Width(), kBar.Height()), US);
}

// ---- One base

/// Lays out the parts of a base round the point on which it stands.
struct BaseNode {
    Handle<Node> map;
    const ZarnGwarMember& base;
    Vec2 at;
    bool enemySide;
    float width = 64 + 9 * static_cast<float>(std::clamp(base.th, 1, 10));  ///< of the hall
    float height = 0.78f * width;

    std::string Named(const char* part) const { return fmt::format("{}{}", part, base.id); }
    Color SideColor() const { return enemySide ? THEM : US; }
    bool IsSelected() const { return ZARN_GuildWarUI::war.desk.selected == base.id; }
    Edges Around(float left, float top, float right, float bottom) const {
        return {at.x + left, at.y + top, at.x + right, at.y + bottom};
    }

    void AddHall() const;
    void AddTouch() const;
    void AddNumber() const;
    void AddName() const;
    void AddMerit() const;
};

void BaseNode::AddHall() const {
    if (IsSelected()) {
        if (const Handle<Image> glow = AddIcon(map, Named("Sel"), ZARN_Art::S("zarn_fx_glow"),
                                               Around(-width, -0.9f * height, width, 0.6f * height),
                                               SideColor().WithAlpha(0.75f))) {
            glow->keepAspect = false;
        }
    }
    if (const Ref<Sprite> hall = HallIcon(base.th)) {
        AddIcon(map, Named("I"), hall, Around(-width / 2, 14 - height, width / 2, 14),
                base.best >= kFullMerit ? kTaken : kWhite);
    } else {
        Kit::Box(map, Named("I"), "zarn_plate_dark",
                 Around(-0.35f * width, 20 - height, 0.35f * width, 10), kPlate);
    }
}

void BaseNode::AddTouch() const {
    Kit::HitArea(map, Named("N"), Around(-70, -height, 70, 30), [id = base.id, on = IsSelected()] {
        ZARN_Sfx::Ui("ui_click", 0.5f, 0.1f);
        ZARN_GuildWarUI::Select(on ? 0 : id);
    });
}

void BaseNode::AddNumber() const {
    const float left = enemySide ? width / 2 - 6 : -width / 2 - 22;
    const Edges place = Around(left, 10 - height, left + 30, 40 - height);
    AddBox(map, Named("NB"), place, SideColor() * 0.9f);
    AddLine(map, Named("NN"), std::to_string(base.num), place,
            {.size = 20, .color = kWhite, .align = Center, .bold = true});
}

void BaseNode::AddName() const {
    AddQuote(
        map, Named("NM"), Literal(base.name), Around(-90, 14, 90, 34),
        {.size = 16, .color = IsSelected() ? kWhite : INK, .align = Center, .bold = IsSelected()})
        ->SetWrap(false);
}

void BaseNode::AddMerit() const {
    if (base.best < 1) {
        return;
    }
    const bool taken = base.best >= kFullMerit;
    const float left = enemySide ? -width / 2 - 44 : width / 2 - 4;
    const Edges place = Around(left, -24, left + 48, 2);
    AddBox(map, Named("BP"), place, taken ? kTakenPlate : kHitPlate);
    AddLine(map, Named("BS"), std::to_string(base.best), place,
            {.size = 18, .color = taken ? OK : Kit::GOLD, .align = Center, .bold = true});
}

std::vector<BaseNode> Nodes(Handle<Node> map, const std::vector<ZarnGwarMember>& side,
                            bool enemySide) {
    std::vector<BaseNode> nodes;
    for (int i = 0; i < Count(side); ++i) {
        nodes.push_back({map, side[i], SlotPos(i, enemySide), enemySide});
    }
    return nodes;
}

/// The writing comes last, since high halls reach over the bases above them.
void AddBases(const std::vector<BaseNode>& nodes) {
    for (const BaseNode& node : nodes) {
        node.AddHall();
    }
    for (const BaseNode& node : nodes) {
        node.AddTouch();
        node.AddNumber();
        node.AddName();
        node.AddMerit();
    }
}

// ---- The map

void AddBoard(Handle<Node> map, const std::string& name, const char* text, float left, Color color,
              Color ground) {
    const Edges place = Edges::Sized(left, 18, 300, 40);
    AddBox(map, name, place, ground);
    AddLine(map, name + "T", text, place,
            {.size = 26, .color = color, .align = Center, .bold = true});
}

void AddMap(Handle<Node> root, const ZarnGwarState& state) {
    AddBox(root, "MapBg", kMapArea, kMapGround);
    const float height = MapHeight(Count(state.allies), Count(state.enemies));
    const Handle<Node> map = ZARN_GuildWarUI::I->mapScroll.Scroll(root, "Map", kMapArea, height);
    if (const Handle<Image> art = AddIcon(map, "MapArt", ZARN_Art::S("zarn_gwar_map"),
                                          {0, 0, MAP_W, std::max(MAP_ART_H, height)})) {
        art->keepAspect = false;
    }
    AddBoard(map, "LblU", "PHE TA", 150, US, kOurBoard);
    AddBoard(map, "LblE", "PHE ĐỊCH", 750, THEM, kTheirBoard);
    AddBases(Nodes(map, state.allies, /*enemySide=*/false));
    AddBases(Nodes(map, state.enemies, /*enemySide=*/true));
}

const ZarnGwarMember* Find(const std::vector<ZarnGwarMember>& side, std::int64_t id) {
    return FindById(side, id);
}

}  // namespace

void GuildWarViews::RenderMap(Handle<Node> root) {
    const ZarnGwarState& state = *ZARN_GuildWarUI::war.state;
    const std::int64_t selected = ZARN_GuildWarUI::war.desk.selected;
    ZarnGwarHeader(root, state);
    AddMap(root, state);
    const ZarnGwarMember* enemy = Find(state.enemies, selected);
    RenderDetail(root, enemy ? enemy : Find(state.allies, selected), enemy != nullptr);
}

}  // namespace Orvessa::Keepwright
