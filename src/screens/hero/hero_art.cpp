/*
 * Turns ids into sprites and places the hero's portrait on a screen. Picture and SealPath refuse
 * ids that are not plain names before a path is built from them, and Cached then keeps what was
 * found under that path. Old sprite sheets take another way, through ZARN_TempArt. HeroPortrait
 * joins these parts: it tries the live model first, then a still picture, and last the 2D sprite,
 * which ZARN_UIPortrait places and animates frame by frame.
 */
#include "screens/hero/hero_art.hpp"

#include <unordered_map>

#include "core/numbers.hpp"
#include "core/strings.hpp"
#include "engine/scene/time.hpp"
#include "engine/ui/image.hpp"
#include "heroes/figure/hero_models.hpp"
#include "heroes/preview/char_3d_preview.hpp"
#include "screens/hero/panel_parts.hpp"
#include "session/slice_client.hpp"
#include "sprites/frame_set.hpp"
#include "sprites/temp_art.hpp"
#include "ui/edges.hpp"

namespace Orvessa::Keepwright {
using namespace HeroParts;
namespace {

/// Places the image of its node so that each frame's pivot stands on one point of the layout.
class ZARN_UIPortrait : public Component {
public:
    void Setup(Ref<FrameSet> set, int direction, float centreX, float feet, float extraScale,
               bool plays);
    /// Shows that frame of the direction.
    void Apply(int frame);

private:
    void Update() override;

    Ref<FrameSet> a;  ///< what is shown
    // Picks a block of `fpd` frames, as the set holds its directions one after another.
    int dir = 0;
    float cx = 0;
    float feetY = 0;
    float scale = 1;
    bool animate = false;
    Handle<Image> im;
    float t = 0;  ///< seconds played
};

// The node must already have its Image. Until this has run there is no frame set, and Update does
// nothing.
void ZARN_UIPortrait::Setup(Ref<FrameSet> set, int direction, float centreX, float feet,
                            float extraScale, bool plays) {
    a = std::move(set);
    dir = direction;
    cx = centreX;
    feetY = feet;
    scale = extraScale;
    animate = plays;
    im = GetNode()->Get<Image>();
    // Apply works out the exact size of each frame, so the image must not fit itself into the
    // rectangle again.
    im->keepAspect = false;
    Apply(0);
}

void ZARN_UIPortrait::Apply(int frame) {
    if (!a || a->frames.empty()) {
        return;
    }
    // With 8 frames per direction, frame 3 of direction 2 is number 19. The clamp keeps a
    // direction that the set lacks within the list, and needs the check for an empty list above.
    im->sprite = a->frames[std::clamp(frame + a->fpd * dir, 0, Count(a->frames) - 1)];
    im->SetEnabled(im->sprite != nullptr);
    if (im->sprite) {
        const float k = scale * a->pxScale;
        const Vec2 size = k * im->sprite->rect.Size();
        // The pivot is a fraction of the size, counted from the bottom, while the layout counts
        // downwards. A frame of 100 by 200 with pivot (0.5, 0.1), placed at centre 300 and feet
        // 500, gets its left edge at 250 and its top at 500 - (200 - 20) = 320.
        const Vec2 pivot = im->sprite->pivot * size;
        im->GetRect()->Place(
            Edges::Sized(cx - pivot.x, feetY - (size.y - pivot.y), size.x, size.y));
    }
}

void ZARN_UIPortrait::Update() {
    constexpr float kFramesPerSecond = 10;
    if (animate && a) {
        // Unscaled time keeps the figure moving when the game is slowed or paused.
        t += Time::UnscaledDelta();
        // With 8 frames per direction, 1.2 seconds give 12 % 8, frame 4. The lower bound of 1
        // prevents a division by zero for a set without a frame count.
        Apply(ToInt(t * kFramesPerSecond) % std::max(1, a->fpd));
    }
}

}  // namespace

namespace HeroArt {
namespace {

/// Skills have no icons of their own.
constexpr OnWhenOne HidesSkillIcons{"-zarnlegacyicons"};

/// Heroes and troops have portraits, painted or of their models.
constexpr OnUnlessZero HasPortraits{"-zarnrosterart"};
// Not enough alone: RosterArt3D also asks for HeroSwitches::SECTPROD.
constexpr OnUnlessZero HasModelPortraits{"-zarnroster3d"};

// try_emplace puts in a null entry first, so a path that fails to load stays null and is not tried
// again. Entries are never removed, and the map has no lock, so calls must not overlap between
// threads.
Ref<Sprite> Cached(const std::string& path) {
    static std::unordered_map<std::string, Ref<Sprite>> pictures;
    const auto [entry, isNew] = pictures.try_emplace(path);
    if (isNew) {
        // The sprite's name is what follows the last slash. Without a slash, rfind gives npos,
        // adding 1 wraps to 0, and the whole path is the name.
        entry->second = LoadWholeSprite(path, path.substr(path.rfind('/') + 1));
    }
    return entry->second;
}

Ref<Sprite> Roster(std::string_view folder, std::string_view sect, std::string_view kind) {
    // An empty sect would make "_FULL", which is a plain name, so it has to be stopped here.
    return sect.empty() ? nullptr : Picture(folder, fmt::format("{}_{}", sect, kind));
}

}  // namespace

bool IsPlainName(std::string_view name) {
    // The length is given because a view made from the literal alone would end at the NUL and not
    // forbid it.
    constexpr std::string_view kForbidden{"/\\\0", 3};
    return !name.empty() && name.find_first_of(kForbidden) == name.npos &&
           !Strings::Contains(name, "..");
}

Ref<Sprite> LegacyIcon(std::string_view iconId) {
    const Ref<FrameSet> set = IsPlainName(iconId) ? ZARN_TempArt::Load(iconId, "icon") : nullptr;
    if (!set || set->frames.empty()) {
        return nullptr;
    }
    // Counts successful lookups, not different icons: the same icon asked for twice adds two.
    ++ZARN_TempArt::LegacyIconHits;
    return set->frames.front();
}

// Only the name is checked. The folder must come from the code, not from an id, and bring its own
// closing slash.
Ref<Sprite> Picture(std::string_view folder, std::string_view name) {
    return IsPlainName(name) ? Cached(fmt::format("{}{}", folder, name)) : nullptr;
}

Ref<Sprite> ZarnIcon(std::string_view skillId) {
    return HidesSkillIcons() ? nullptr : Picture("ZARN_ICON/", skillId);
}

Ref<Sprite> IconOf(const ZarnSkillDef& skill) {
    if (Ref<Sprite> icon = ZarnIcon(skill.id)) {
        return icon;
    }
    // This skill's built-in art comes after its folder picture, and still shows when skill icons
    // are switched off.
    if (skill.id == "SKILL_SL_DAO_1241") {
        return ZARN_Art::U("ui2_sk_1241");
    }
    return LegacyItemIcons() ? LegacyIcon(skill.iconId) : nullptr;
}

Ref<Sprite> RosterArt(std::string_view sect, std::string_view kind) {
    return HasPortraits() ? Roster("ZARN_ROSTER/", sect, kind) : nullptr;
}

Ref<Sprite> RosterArt3D(std::string_view sect, std::string_view kind) {
    const bool on = HasModelPortraits() && HeroSwitches::SECTPROD();
    return on ? Roster("ZARN_ROSTER3D/", sect, kind) : nullptr;
}

Ref<Sprite> SectPicture(std::string_view sect, std::string_view kind) {
    const Ref<Sprite> rendered = RosterArt3D(sect, kind);
    return rendered ? rendered : RosterArt(sect, kind);
}

// Two sects have folders of their own, and the others are built from their last two characters:
// "SECT_07" gives "ZARN_EFK/S07/Texture/zarn_seal_s07".
std::string SealPath(std::string_view sect) {
    constexpr std::string_view kPrefix = "SECT_";
    if (sect == "SECT_01") {
        return "ZARN_EFK/GOLD/Texture/zarn_seal_shaolin";
    }
    if (sect == "SECT_02") {
        return "ZARN_EFK/BLUE/Texture/zarn_seal_emei";
    }
    // The length and prefix alone would let "SECT_.." through, so the plain-name test is needed as
    // well.
    if (sect.size() != kPrefix.size() + 2 || !sect.starts_with(kPrefix) || !IsPlainName(sect)) {
        return "";
    }
    return fmt::format("ZARN_EFK/S{0}/Texture/zarn_seal_s{0}", sect.substr(kPrefix.size()));
}

Ref<Sprite> Seal(std::string_view sect) {
    const std::string path = SealPath(sect);
    return path.empty() ? nullptr : Cached(path);
}

void VyPortrait(Handle<Node> parent, std::string name, std::string_view visual,
                const SpritePose& pose) {
    const Ref<FrameSet> set = ZARN_TempArt::Load(visual, pose.action);
    // Tested before the node is made, so that a visual without frames leaves no empty node behind.
    if (!set || set->frames.empty()) {
        return;
    }
    // Starts without a sprite and with a token rectangle. Setup shows frame 0 at once, which sets
    // both.
    const Handle<Node> picture = Kit::Pic(parent, std::move(name), nullptr, {0, 0, 1, 1});
    ZARN_NoTheme::Mark(picture);
    picture->Add<ZARN_UIPortrait>()->Setup(set, pose.direction, pose.centreX, pose.feetY,
                                           pose.scale, pose.animate);
}

Handle<Image> AddStage(Handle<Node> parent, std::string name, const Edges& edges) {
    constexpr Color kGround{0.05f, 0.045f, 0.045f, 1.0f};
    const Handle<Image> stage = AddRow(parent, std::move(name), edges, kGround);
    Kit::Panel(stage, "Glow", "zarn_fx_glow", {}, Kit::GOLD.WithAlpha(0.22f));
    return stage;
}

bool ShowOwnHero(Handle<Node> parent, const std::string& name, const ZarnState& state,
                 const Edges& edges) {
    // SECT_01 counts as having a model even when SectCode() is empty.
    const bool hasModel = state.sectId == "SECT_01" || !HeroModels::SectCode().empty();
    return hasModel && ZARN_Char3DPreview::Enabled() &&
           ZARN_Char3DPreview::ShowIn(parent, name, state.heroVisual, edges);
}

void HeroPortrait(Handle<Node> parent, const Edges& edges) {
    // Cleared before the state is tested, so the override goes even when no portrait can be drawn.
    HeroModels::PreviewSectOverride.reset();
    const auto state = ZARN_SliceClient::state;
    if (!state) {
        return;
    }
    AddStage(parent, "PortraitStage", edges);
    if (ShowOwnHero(parent, "Portrait3D", *state, edges)) {
        return;
    }
    // The sprite is made for the battlefield, and is blurred at this size: it comes last.
    if (AddIcon(parent, "Portrait", SectPicture(state->sectId, "FULL"), edges.Inset(10, 10))) {
        return;
    }
    // The feet stand midway between the sides and 30 above the lower edge: edges from 100 to 500
    // put the centre at 300.
    VyPortrait(parent, "Portrait", state->heroVisual,
               {.centreX = (edges.l + edges.r) / 2, .feetY = edges.b - 30, .scale = 2.6f});
}

}  // namespace HeroArt
}  // namespace Orvessa::Keepwright
