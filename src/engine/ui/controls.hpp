// Buttons and sliders, and what they share with scroll bars and input fields.
#pragma once

#include "engine/render/assets/sprite.hpp"
#include "engine/ui/graphic.hpp"
#include "engine/ui/pointer_handlers.hpp"

namespace Orvessa {

enum class ControlState { Normal, Highlighted, Pressed, Selected, Disabled };

/// How a control shows its state on its target.
enum class Transition { None, Tint, SpriteSwap };

struct StateTints {
    Color normal = kWhite;
    Color highlighted{0.96f, 0.96f, 0.96f, 1.0f};
    Color pressed{0.78f, 0.78f, 0.78f, 1.0f};
    Color selected{0.96f, 0.96f, 0.96f, 1.0f};
    Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
};

/// A state without a sprite shows the image's own.
struct StateSprites {
    Ref<Sprite> highlighted{};
    Ref<Sprite> pressed{};
    Ref<Sprite> selected{};
    Ref<Sprite> disabled{};
};

/// The base of every control. It follows hovering and pressing, becomes the selected node when
/// pressed, and shows all that.
class Selectable : public Widget, public HoverHandler, public PressHandler, public SelectHandler {
public:
    /// Active, `interactable`, and under no canvas group that forbids it.
    bool IsInteractable() const;
    bool IsSelected() const;
    void Select();
    ControlState State() const;

    /// Brings the target up to date with the state. The frame does it before drawing.
    void ShowState();

    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

    bool interactable = true;
    Handle<Graphic> target;  ///< at first, the graphic on its own node
    Transition transition = Transition::Tint;
    StateTints tints;
    StateSprites sprites;

protected:
    void OnCreated() override;
    void OnDisabled() override;
    void Relink(const CopyMap& copies) override;

private:
    void ShowOnTarget(Color tint, const Ref<Sprite>& sprite);
    void ForgetState();

    int hoveringPointers_ = 0;
    bool pressed_ = false;
    std::optional<Color> shownTint_;
};

/// Is clicked, and hit through any graphic on or below its node that catches pointers.
class Button : public Selectable, public ClickHandler {
public:
    void OnClick(const PointerEvent& /*event*/) override {
        if (IsInteractable()) {
            clicked.Raise();
        } else if (!interactable) {
            refused.Raise();
        }
    }

    bool Repeats() const override { return repeats; }
    bool HeedsTapping() const override { return heedsTapping && IsInteractable(); }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Button>(*this); }

    bool repeats = false;       ///< each click counts, however fast they come
    bool heedsTapping = false;  ///< whoever goes on tapping is heard after about a second
    Signal<> clicked;
    Signal<> refused;  ///< clicked while it is not `interactable`
};

/// Picks a number by dragging from left to right. It sets the anchors of `fill` and `handle`; the
/// parent of each is the track that it moves in.
class Slider : public Selectable, public DragHandler {
public:
    float Value() const { return value_; }
    /// Held to the range. Raises `changed` if the value is new.
    void SetValue(float value);

    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    bool DragsAtOnce() const override { return true; }

    std::unique_ptr<Component> Copy() const override { return std::make_unique<Slider>(*this); }

    Handle<LayoutRect> fill;
    Handle<LayoutRect> handle;
    float minValue = 0.0f;
    float maxValue = 1.0f;
    Signal<float> changed;

private:
    void LateUpdate() override { PlaceParts(); }
    void Relink(const CopyMap& copies) override;

    void PlaceParts();
    Handle<LayoutRect> Track() const;

    float value_ = 0.0f;
    float grabOffset_ = 0.0f;  ///< from the handle's pivot to where it was taken
};

}  // namespace Orvessa
