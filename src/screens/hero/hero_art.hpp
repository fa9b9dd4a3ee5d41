// The pictures of skills, sects and the hero. Ids come from the server: one that could lead out
// of its folder has no picture.
#pragma once

#include <string>
#include <string_view>

#include "data/hero_skill.hpp"
#include "data/hero_state.hpp"
#include "launch/option.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace HeroArt {

/// Not empty, and without "/", "\", ".." or NUL.
bool IsPlainName(std::string_view name);
/// Items show their old sprite sheets in place of their icons.
constexpr OnWhenOne LegacyItemIcons{"-zarnlegacyitemicons"};
/// The first frame of an icon's old sprite sheet.
Ref<Sprite> LegacyIcon(std::string_view iconId);

/// The whole picture `folder` + `name`, looked up once, misses included. Null unless the name is
/// plain.
Ref<Sprite> Picture(std::string_view folder, std::string_view name);

/// "ZARN_ICON/<id>".
Ref<Sprite> ZarnIcon(std::string_view skillId);
/// The skill's own icon, or what stands in for it.
Ref<Sprite> IconOf(const ZarnSkillDef& skill);

// `kind` is "BUST" or "FULL"; troops are the sect "TROOP".
Ref<Sprite> RosterArt(std::string_view sect, std::string_view kind);
Ref<Sprite> RosterArt3D(std::string_view sect, std::string_view kind);
/// The rendered picture of a sect, or else the painted one.
Ref<Sprite> SectPicture(std::string_view sect, std::string_view kind);

/// The texture of a sect's seal; empty for anything but a sect's id.
std::string SealPath(std::string_view sect);
Ref<Sprite> Seal(std::string_view sect);

struct SpritePose {
    std::string action = "st01";
    int direction = 0;
    float centreX = 0;
    float feetY = 0;
    float scale = 1;
    bool animate = true;
};
/// A troop's or hero's 2D visual as a portrait. Nothing is added when it has no frames.
void VyPortrait(Handle<Node> parent, std::string name, std::string_view visual,
                const SpritePose& pose);

/// The player's 3D hero. False when it has no model, and a picture has to stand in.
bool ShowOwnHero(Handle<Node> parent, const std::string& name, const ZarnState& state,
                 const Edges& edges);
/// The player's hero: live when that can be, else as a picture.
void HeroPortrait(Handle<Node> parent, const Edges& edges);
/// The dark ground of a portrait, with a glow behind the figure.
Handle<Image> AddStage(Handle<Node> parent, std::string name, const Edges& edges);

}  // namespace HeroArt
}  // namespace Orvessa::Keepwright
