// The icons of resources, buildings, troops, spells and languages.
#pragma once

#include <vector>

#include "data/kinds.hpp"
#include "engine/render/assets/sprite.hpp"
#include "engine/scene/node.hpp"
#include "services/language/language.hpp"

namespace Orvessa::Keepwright {

/// One to a scene. Its own icons are pictures of the content; the icon
/// sources of higher modules (ui/hooks.hpp) come before them, and answer without a bank too.
/// Every lookup gives null when there is no icon.
class AssetsBank : public Component {
public:
    static inline Handle<AssetsBank> instanse;

    static Ref<Sprite> GetBuildingIcon(Data::BuildingID id, int level = 1);
    static Ref<Sprite> GetUnitIcon(Data::UnitID id);
    static Ref<Sprite> GetSpellIcon(Data::SpellID id);
    static Ref<Sprite> GetLanguageIcon(Language::LanguageID id);
    /// A troop's portrait, or else its first sprite frame. Looked for once, misses included.
    static Ref<Sprite> ZARN_TroopIcon(Data::UnitID id);

    Ref<Sprite> goldIcon;
    Ref<Sprite> elixirIcon;
    Ref<Sprite> darkIcon;
    Ref<Sprite> gemsIcon;

private:
    void OnCreated() override;
};

/// Shows a copy of each template to the main camera for a second, so that its first real use does
/// not stall, and then destroys its own node.
class AssetsPreloader : public Component {
public:
    explicit AssetsPreloader(std::vector<Handle<Node>> assets) : assets_(std::move(assets)) {}

private:
    void OnCreated() override;

    std::vector<Handle<Node>> assets_;
};

}  // namespace Orvessa::Keepwright
