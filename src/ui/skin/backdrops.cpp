// What the skin lays over the backdrops of the training, search and report screens.
#include "engine/ui/image.hpp"
#include "engine/ui/scroll_view.hpp"
#include "services/resources/res.hpp"
#include "ui/hooks.hpp"
#include "ui/kit.hpp"
#include "ui/skin/skin_effects.hpp"
#include "ui/skin/ui3.hpp"

namespace Orvessa::Keepwright::Skin {
namespace {

// Tints the backdrop images of three screens and adds decorations beside them: a silk texture, a
// seal, and a note for an empty list. Each effect may run again on the same image, since an
// addition is looked up by name first and made only when it is missing. The silk is handled before
// the seal, because the seal goes directly above the silk if there is one and above the backdrop
// otherwise. Art that fails to load adds nothing, and the tinted backdrop is what shows.
void PutJustAbove(Handle<Node> node, Handle<Node> sibling) {
    node->SetSiblingIndex(sibling->SiblingIndex() + 1);
}

void EnsureSilk(Handle<Node> backdrop, const char* name, Color color) {
    if (!ZARN_Ui3::On() || backdrop->Parent()->Find(name)) {
        return;
    }
    if (const Ref<Texture> texture = ZARN_Res::Load<Texture>("ZARN_UI3/ui3_silk_map")) {
        const auto silk = AddWidget<RawImage>(backdrop->Parent(), name, {}, texture);
        silk->color = color;
        // The silk lies over the backdrop, so it lets the pointer through to what is beneath.
        silk->catchesPointer = false;
        ZARN_NoTheme::Mark(silk);
        PutJustAbove(silk, backdrop);
    }
}

void EnsureSeal(Handle<Node> backdrop, Handle<Node> silk) {
    constexpr const char* kName = "~ZARN_SearchSeal";
    constexpr float kSide = 820;
    // An existing seal leaves the path empty, so neither the hook nor the loader is asked again.
    const std::string path = backdrop->Parent()->Find(kName) ? "" : UiHooks::sectSealPath();
    if (const Ref<Sprite> sprite = path.empty() ? nullptr : LoadWholeSprite(path, kName)) {
        const Handle<Node> seal =
            Kit::Raw(backdrop->Parent(), kName, sprite, Centered(Vec2(kSide)));
        PutJustAbove(seal, silk ? silk : backdrop);  // the silk is opaque
        UiHooks::animateSeal(seal);
    }
}

bool ListIsEmpty(Handle<Node> screen) {
    const Handle<ScrollView> list = screen->GetInTree<ScrollView>(Inactive::Include);
    // A screen without a list counts as empty, and only rows that are switched on count as rows.
    return !list || !list->content ||
           std::ranges::none_of(list->content->GetNode()->Children(),
                                [](Handle<Node> row) { return row->ActiveSelf(); });
}

}  // namespace

void TrainBackdrop(Image& image) {
    EnsureSilk(image.GetNode(), "~UI3_TrainSilk", {0.3f, 0.26f, 0.22f, 1.0f});
    image.color = {0.085f, 0.065f, 0.05f, 0.98f};
}

void SearchBackdrop(Image& image) {
    constexpr const char* kSilk = "~UI3_SilkMap";
    const Handle<Node> backdrop = image.GetNode();
    EnsureSilk(backdrop, kSilk, {0.82f, 0.8f, 0.76f, 1.0f});
    image.color = kBackdrop;
    EnsureSeal(backdrop, backdrop->Parent()->Find(kSilk));
}

void ReportsBackdrop(Image& image) {
    constexpr const char* kName = "~ZARN_ReportsEmpty";
    image.color = kBackdrop;
    const Handle<Node> screen = image.GetNode()->Parent();
    const bool empty = ListIsEmpty(screen);
    if (const Handle<Node> note = screen->Find(kName)) {
        note->SetActive(empty);
    } else if (empty) {
        Kit::Text(screen, kName,
                  "Chưa có chiến báo nào.\nKhi thành bị tấn công hoặc bạn đi đánh, kết quả sẽ hiện "
                  "ở đây.",
                  30, {0.85f, 0.78f, 0.62f, 1.0f}, TextAlign::Center,
                  Fractions({0.1f, 0.4f}, {0.9f, 0.6f}));
    }
}

}  // namespace Orvessa::Keepwright::Skin
