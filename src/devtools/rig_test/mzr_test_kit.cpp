/*
 * Reads the stage's templates from a JSON text asset and turns a template into a node with one
 * child for each picture. Prop builds on Instantiate and then switches off the pictures that
 * OneFacing rejects, so they remain in the tree but are not drawn.
 */
#include "devtools/rig_test/mzr_test_kit.hpp"

#include <algorithm>
#include <utility>

#include "base/scene/town_sprites.hpp"
#include "core/unicode.hpp"
#include "data/json.hpp"
#include "engine/assets/text_asset.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

// Prefixes of lower-case names, so "base_2" is hidden as well as "base".
constexpr std::string_view HIDE[] = {"base", "grass", "grass_tile", "center", "muzzle", "shadow"};

/// Asked for each picture in turn.
class OneFacing {
public:
    // The answer depends on what was asked before, so each prop needs a fresh object and one pass
    // over its pictures.
    bool Keeps(std::string_view name) {
        const auto begins = [name](std::string_view prefix) { return name.starts_with(prefix); };
        if (std::ranges::any_of(HIDE, begins)) {
            return false;
        }
        if (name == "front") {
            return !std::exchange(hasFront_, true);
        }
        if (name == "back" || name == "left" || name == "right") {
            return false;
        }
        // One or two characters that begin with a digit, such as "0" or "12"; only the first such
        // name is kept.
        const bool isNumber = !name.empty() && name.size() <= 2 && name[0] >= '0' && name[0] <= '9';
        return !isNumber || !std::exchange(hasNumber_, true);
    }

private:
    bool hasFront_ = false;
    bool hasNumber_ = false;
};

}  // namespace

std::optional<ZARN_MzrTestKit> ZARN_MzrTestKit::Load() {
    const auto file = ZARN_Res::Load<TextAsset>("ZARN/MZR_TestKit");
    return file ? std::optional(Data::FromJson<ZARN_MzrTestKit>(file->text)) : std::nullopt;
}

Handle<Node> Instantiate(const KitTemplate& pattern, Vec3 at) {
    const Handle<Node> node = Node::Create("Template");
    node->SetPosition(at);
    for (const KitPicture& picture : pattern) {
        const auto shown = AddPicture(node, picture.name, {.path = picture.path});
        shown->GetNode()->SetLocalPosition(kUp * picture.height);
        // A width of 2 for a sprite 4 units wide gives a scale of 0.5.
        if (shown->sprite && picture.width > 0) {
            shown->GetNode()->SetLocalScale(picture.width / shown->sprite->Size().x);
        }
    }
    return node;
}

Handle<Node> Prop(const KitTemplate& pattern, Vec3 at, int order) {
    if (pattern.empty()) {
        // An empty template gives an empty handle, which callers must expect.
        return {};
    }
    const Handle<Node> prop = Instantiate(pattern, at);
    OneFacing facing;
    for (const auto& picture : prop->GetAllInTree<SpriteRenderer>(Inactive::Include)) {
        const bool isKept = facing.Keeps(Unicode::ToLower(picture->GetNode()->Name()));
        picture->SetEnabled(isKept && picture->sprite != nullptr);
        picture->sortingOrder = order;
    }
    return prop;
}

}  // namespace Orvessa::Keepwright
