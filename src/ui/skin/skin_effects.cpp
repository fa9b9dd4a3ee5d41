/*
 * Supplies the effects that restyle single images: some are built from parameters, others are
 * plain functions on an `Image`. Built effects hold their parameters by value, since they run
 * after the function that made them has returned. An effect may meet an image that it has already
 * changed, so those that add nodes or shrink something check for their own earlier work first.
 * Several also reach beyond the image, to its row, its button or its siblings.
 */
#include "ui/skin/skin_effects.hpp"

#include "core/log.hpp"
#include "core/strings.hpp"
#include "engine/ui/scroll_view.hpp"
#include "services/resources/res.hpp"
#include "ui/hooks.hpp"
#include "ui/kit.hpp"
#include "ui/skin/ui3.hpp"
#include "ui/skin/ui_skin.hpp"

namespace Orvessa::Keepwright::Skin {
namespace {

void LightText(Handle<Label> label) {
    if (label) {
        ZARN_NoTheme::Mark(label);
        label->color = {0.97f, 0.91f, 0.76f, 1.0f};
    }
}

void PutJustAbove(Handle<Node> node, Handle<Node> sibling) {
    node->SetSiblingIndex(sibling->SiblingIndex() + 1);
}

void EnsureSilk(Handle<Node> backdrop, const char* name, Color color) {
    // A silk found by its name beside the backdrop is not made twice. A texture that fails to load
    // adds nothing, so the next call tries again.
    if (!ZARN_Ui3::On() || backdrop->Parent()->Find(name)) {
        return;
    }
    if (const Ref<Texture> texture = ZARN_Res::Load<Texture>("ZARN_UI3/ui3_silk_map")) {
        const auto silk = AddWidget<RawImage>(backdrop->Parent(), name, {}, texture);
        silk->color = color;
        silk->catchesPointer = false;
        ZARN_NoTheme::Mark(silk);
        PutJustAbove(silk, backdrop);
    }
}

void EnsureSeal(Handle<Node> backdrop, Handle<Node> silk) {
    constexpr const char* kName = "~ZARN_SearchSeal";
    constexpr float kSide = 820;
    const std::string path = backdrop->Parent()->Find(kName) ? "" : UiHooks::sectSealPath();
    if (const Ref<Sprite> sprite = path.empty() ? nullptr : LoadWholeSprite(path, kName)) {
        const Handle<Node> seal =
            Kit::Raw(backdrop->Parent(), kName, sprite, Centered(Vec2(kSide)));
        // A silk that is added later goes directly above the backdrop and so still ends up below
        // the seal.
        PutJustAbove(seal, silk ? silk : backdrop);  // the silk is opaque
        UiHooks::animateSeal(seal);
    }
}

/// A hidden list still awaits its rows.
bool ListIsEmpty(Handle<Node> screen) {
    // A missing list counts as empty, but a list that is switched off does not, even without rows.
    const Handle<ScrollView> list = screen->GetInTree<ScrollView>(Inactive::Include);
    return !list || !list->content ||
           (list->GetNode()->ActiveSelf() &&
            std::ranges::none_of(list->content->GetNode()->Children(),
                                 [](Handle<Node> row) { return row->ActiveSelf(); }));
}

}  // namespace

Effect Icon(std::string sprite) {
    return [stretch = Stretched(std::move(sprite), kWhite)](Image& image) {
        stretch(image);
        image.keepAspect = true;
    };
}

Effect Frame(std::string sprite, float border, Color color) {
    return [=](Image& image) {
        ZARN_UiSkin::Set(image, ZARN_UiSkin::S(sprite, border), ImageType::Sliced, color);
    };
}

Effect Stretched(std::string sprite, Color color) {
    return [=](Image& image) {
        ZARN_UiSkin::Set(image, ZARN_UiSkin::S(sprite), ImageType::Simple, color);
    };
}

Effect Tint(Color color) {
    return [=](Image& image) { image.color = color; };
}

Effect BarFill(Color color) {
    return [=](Image& image) {
        ZARN_UiSkin::Set(image, ZARN_UiSkin::S("ui2_bar_fill"), image.type, color, true);
    };
}

Effect TubeFill(Color color) {
    constexpr float kTubeAlpha = 0.92f;
    return [=](Image& image) {
        // This is asked on each run, so the choice can change while the effect stays. Without tube
        // art the plain bar fill steps in, with the colour's own alpha instead of 0.92.
        if (const Ref<Sprite> fill = ZARN_HudTubes::On() ? ZARN_HudTubes::Fill() : nullptr) {
            ZARN_UiSkin::Set(image, fill, image.type, color.WithAlpha(kTubeAlpha), true);
        } else {
            BarFill(color)(image);
        }
    };
}

void Hide(Image& image) {
    if (image.color.a > 0) {
        image.color = kWhite.WithAlpha(0);
    }
}

void Disable(Image& image) {
    image.SetEnabled(false);
}

void BambooPlate(Image& image) {
    ZARN_UiSkin::Set(image, ZARN_Ui3::Bamboo(), ImageType::Sliced, {0.92f, 0.86f, 0.78f, 1.0f});
}

void LootTable(Image& image) {
    ZARN_UiSkin::Set(image, ZARN_Ui3::Card(), ImageType::Sliced, {0.36f, 0.31f, 0.27f, 0.97f});
}

void UnitCard(Image& image) {
    constexpr Color kOpen{0.58f, 0.52f, 0.46f, 1.0f};
    constexpr Color kLocked{0.34f, 0.3f, 0.27f, 1.0f};
    const Ref<Sprite> card = ZARN_Ui3::Card();
    const Handle<Button> button = image.GetNode()->Get<Button>();
    ZARN_NoTheme::Mark(image.GetNode());
    // Only a button that cannot be pressed gives the locked shade; an image without a button is
    // shown as open.
    ZARN_UiSkin::Set(image, card, ImageType::Sliced,
                     button && !button->interactable ? kLocked : kOpen);
    // A button that swaps sprites would otherwise bring back its former art when pressed or
    // disabled.
    if (card && button && button->transition == Transition::SpriteSwap) {
        button->sprites.pressed = card;
        button->sprites.disabled = card;
    }
}

void UpgradeCostRow(Image& image) {
    const Handle<Node> row = image.GetNode()->Parent();
    const std::string& name = image.GetNode()->Name();
    // The name is copied before `Icon` below can change the image's sprite.
    const std::string sprite = image.sprite ? image.sprite->Name() : "";
    if (name == "Image" && sprite.starts_with("BTN_BLK_TYPE_STATE")) {
        LightText(row->Find<Label>("Text"));
    } else if (name == "Icon" && sprite == "Crystal") {
        Icon("ui2_ic_knb")(image);
    } else if (name == "Icon" && sprite == "Minerals") {
        Icon("ui2_ic_silver")(image);
    }
    if (row->Name() == "Dark" || row->Name() == "Gem") {
        const Handle<Label> amount = row->GetInTree<Label>(Inactive::Include);
        // Only a bare "0" hides the row, with or without spaces around it; "10" stays. Nothing
        // here shows the row again.
        if (amount && Strings::Trim(amount->Text()) == "0") {
            row->SetActive(false);
        }
    }
}

void ShopButtonIcon(Image& image) {
    // The image must have a sprite. Its name is logged before `Icon` changes the image.
    Log::Info("[UISKIN] Cua hang: thay icon template '{}' -> ui2_good_build_art",
              image.sprite->Name());
    Icon("ui2_good_build_art")(image);
}

void SettingsMedal(Image& image) {
    constexpr const char* kName = "~ZARN_SetIcon";
    Icon("ui2_medal")(image);
    // The icon is added once, with a margin of 0.21 on each side, so it takes 0.79 - 0.21 = 0.58
    // of the medal's width and height.
    if (!image.GetNode()->Find(kName)) {
        Kit::Raw(image.GetNode(), kName, ZARN_UiSkin::S("ui2_ic_settings"),
                 Fractions(Vec2(0.21f), Vec2(0.79f)));
    }
}

void MedalIcon(Image& image) {
    constexpr Color kBronze{0.88f, 0.76f, 0.54f, 0.95f};
    constexpr float kScale = 0.72f;
    // The bronze colour doubles as the sign that the scale has been set too.
    if (image.color != kBronze) {
        image.color = kBronze;
        image.GetNode()->SetLocalScale(kScale);
    }
}

void UpgradeArrow(Image& image) {
    constexpr float kShare = 0.62f;
    const Ref<Sprite> arrow = ZARN_UiSkin::S("ui2_ic_up");
    // This stops a second run, which would shrink the arrow again: 100 would become 62, then
    // 38.44.
    if (!arrow || image.sprite == arrow) {
        return;
    }
    image.sprite = arrow;
    image.color = kWhite;
    image.keepAspect = true;

    const Handle<Node> node = image.GetNode();
    // Any turn or mirroring of the node is undone, so that the arrow stands upright: a scale of -1
    // becomes 1.
    node->SetLocalRotation(Quat());
    node->SetLocalScale(Vec3(glm::abs(Vec2(node->LocalScale())), 1));
    const Handle<LayoutRect> rect = image.GetRect();
    // With the anchors apart, the size offset is only a difference from the span between them, not
    // a size to take a share of. With the anchors together, 100 by 60 becomes a square of 62.
    if (rect->AnchorMin() == rect->AnchorMax()) {
        const Vec2 size = glm::abs(rect->SizeOffset());
        rect->SetSizeOffset(Vec2(kShare * std::max(size.x, size.y)));
    }
}

void TrainBackdrop(Image& image) {
    EnsureSilk(image.GetNode(), "~UI3_TrainSilk", {0.3f, 0.26f, 0.22f, 1.0f});
    image.color = {0.085f, 0.065f, 0.05f, 0.98f};
}

void SearchBackdrop(Image& image) {
    constexpr const char* kSilk = "~UI3_SilkMap";
    const Handle<Node> backdrop = image.GetNode();
    EnsureSilk(backdrop, kSilk, {0.82f, 0.8f, 0.76f, 1.0f});
    image.color = kBackdrop;
    // The lookup has to follow `EnsureSilk`, or it would miss a silk made in this same call.
    EnsureSeal(backdrop, backdrop->Parent()->Find(kSilk));
}

void ReportsBackdrop(Image& image) {
    constexpr const char* kName = "~ZARN_ReportsEmpty";
    image.color = kBackdrop;
    const Handle<Node> screen = image.GetNode()->Parent();
    const bool empty = ListIsEmpty(screen);
    // The note is made the first time the list is found empty; from then on it is only switched on
    // and off.
    if (const Handle<Node> note = screen->Find(kName)) {
        note->SetActive(empty);
    } else if (empty) {
        Kit::Text(screen, kName,
                  "Chưa có chiến báo nào.\nKhi thành bị người chơi khác tấn công hoặc bạn đi đánh "
                  "thành họ, kết quả sẽ hiện ở đây.",
                  30, {0.85f, 0.78f, 0.62f, 1.0f}, TextAlign::Center,
                  Fractions({0.1f, 0.4f}, {0.9f, 0.6f}));
    }
}

}  // namespace Orvessa::Keepwright::Skin
