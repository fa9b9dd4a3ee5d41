/*
 * Gives an eating villager a stool and a bowl, repainted in plain tints and sized by the
 * villager's height. Both are created and placed in the constructor, hang below the model and the
 * left hand, and are destroyed with the object. Either may be missing without affecting the other.
 */
#include "home/villagers/meal.hpp"

#include "core/strings.hpp"
#include "home/villagers/props.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// By the name of the model's material.
Color TintOf(const Ref<Material>& material) {
    constexpr std::pair<std::string_view, Color> kTints[] = {{"RICE", {0.96f, 0.95f, 0.90f}},
                                                             {"BOWL", {0.42f, 0.26f, 0.15f}},
                                                             {"STICK", {0.70f, 0.58f, 0.36f}}};
    constexpr Color kWood{0.58f, 0.45f, 0.27f};
    // The first word found in the name wins; a slot without a material gets the wood tint.
    for (const auto& [word, tint] : kTints) {
        if (material && Strings::Contains(material->Name(), word)) {
            return tint;
        }
    }
    return kWood;
}

/// As large as that along its longest side.
Handle<Node> LifeProp(const std::string& name, Handle<Node> parent, float metres) {
    const Handle<Node> prop = LifeModel(name, parent);
    if (!prop) {
        return {};
    }
    prop->SetName("~LIFE_" + name);
    for (const Handle<Renderer>& renderer : prop->GetAllInTree<Renderer>(Inactive::Include)) {
        for (Ref<Material>& material : renderer->materials) {
            material = PropMaterial(TintOf(material));
        }
    }
    const Vec3 size = LocalBounds(prop).Size() * parent->WorldScale();
    // Size is measured with the parent's scale included, so the result is in metres whatever the
    // bone's scale.
    prop->SetLocalScale(metres / std::max({size.x, size.y, size.z, 0.0001f}));
    return prop;
}

}  // namespace

MealProps::MealProps(Handle<Node> model, const CivBones& bones, float height)
    : stool_(LifeProp("W_STOOL", model, height * 0.32f / 1.7f)),
      bowl_(LifeProp("W_RICE_BOWL", bones.handL, height * 0.14f / 1.7f)) {
    if (stool_) {
        stool_->SetPosition(model->Position() - model->Forward() * (0.06f * height));
        stool_->SetRotation(model->Rotation());
    }
    // A missing left hand also ends here, because LifeModel returns nothing without a parent. The
    // hand can therefore be used below.
    if (bowl_) {
        bowl_->SetPosition(bones.handL->Position() + kUp * (0.02f * height));
        // Takes the model's rotation, not the hand's, so the bowl starts level however the hand is
        // turned.
        bowl_->SetRotation(model->Rotation());
    }
}

MealProps::~MealProps() {
    for (const Handle<Node>& prop : {stool_, bowl_}) {
        if (prop) {
            prop->Destroy();
        }
    }
}

}  // namespace Orvessa::Keepwright
