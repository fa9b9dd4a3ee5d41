/*
 * Builds a spinner overlay and steps through its sprites while it is open. Build leaves it closed;
 * Open and Close reach it through the shared instance and do nothing when there is none. The
 * component sits on the root and only the elements are switched, so a flag tells Update when to
 * rest.
 */
#include "ui/dialogs/loading.hpp"

#include "engine/scene/time.hpp"
#include "ui/no_theme.hpp"
#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr int kSpinnerFrames = 24;
constexpr Vec2 kSpinnerSize{160, 160};
constexpr float kVeilAlpha = 0.5f;

}  // namespace

void Loading::Build(Handle<Node> canvas) {
    const Template::ScreenRoot screen = Template::AddScreen(canvas, "Loading");
    ZARN_NoTheme::Mark(screen.root);
    instance = screen.root->Add<Loading>();
    instance->elements_ = screen.elements;
    for (int frame = 0; frame < kSpinnerFrames; ++frame) {
        instance->sprites_.push_back(Template::Art(fmt::format("Start/loading_{:02}", frame)));
    }
    Template::AddDim(screen.elements, kVeilAlpha);
    instance->image_ = Template::AddIcon(screen.elements, "Spinner", Centered(kSpinnerSize),
                                         instance->sprites_[0]);
    Close();
}

void Loading::Open() {
    if (instance) {
        instance->index_ = 0;
        instance->active_ = true;
        // Moved behind its siblings in order, so that it is drawn over screens added since.
        instance->GetNode()->SetAsLastSibling();
        instance->elements_->SetActive(true);
    }
}

void Loading::Close() {
    if (instance) {
        instance->active_ = false;
        instance->elements_->SetActive(false);
    }
}

void Loading::Update() {
    if (!active_) {
        return;
    }
    // Counting and switching take separate updates. At 60 updates a second one delta already
    // exceeds 0.01, so the sprite changes on every second update, and the 24 sprites take 48
    // updates, or 0.8 s.
    if (timer_ < speed_) {
        timer_ += Time::Delta();
        return;
    }
    timer_ = 0.0f;
    index_ = (index_ + 1) % sprites_.size();
    image_->sprite = sprites_[index_];
}

}  // namespace Orvessa::Keepwright
