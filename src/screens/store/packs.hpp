// The three kinds of goods in the store.
#pragma once

#include "data/kinds.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

/// A card with a caption, a picture and a button that shows the price.
class StorePack : public Component {
public:
    void SetStatus(bool enabled) { _button->interactable = enabled; }
    virtual void Clicked() = 0;

    Handle<Button> _button;
    Handle<Label> _priceText;

protected:
    /// Gives the label between the picture and the button.
    Handle<Label> AddFace(std::string_view caption, std::string_view picture);
};

/// Sold by an outside purchase service; without one, its button stays disabled.
class UI_GemPack : public StorePack {
public:
    explicit UI_GemPack(int number) : pack(number), id("gem_pack_" + std::to_string(number)) {}

    void Clicked() override;

    const int pack;
    const std::string id;  ///< the product at the purchase service

private:
    void OnCreated() override;
};

class UI_ShieldPack : public StorePack {
public:
    explicit UI_ShieldPack(int number) : pack(number) {}

    /// Asks before buying.
    void Clicked() override;
    void MessageResponded(int layoutIndex, int buttonIndex);

    const int pack;
    Handle<Label> _cooldownText;

private:
    void OnCreated() override;
    void Update() override;
};

/// Fills a share of the room that is left in one resource's storage.
class UI_ResourcePack : public StorePack {
public:
    explicit UI_ResourcePack(Data::BuyResourcePack which) : pack(which) {}

    /// Prices it by the room that is left now.
    void Initialize();
    void Clicked() override;

    const Data::BuyResourcePack pack;

private:
    void OnCreated() override;

    Handle<Label> amountText_;
};

}  // namespace Orvessa::Keepwright
