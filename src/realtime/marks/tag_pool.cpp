/*
 * Lends labels from a list that grows to the most tags a frame has needed. Next hands them out in
 * order, switched on and placed, and HideRest switches off those beyond the count, which would
 * otherwise stay from an earlier frame.
 */
#include "realtime/marks/tag_pool.hpp"

#include "services/translation/i18n_runner.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {

Handle<Label> MpTagPool::Next(Handle<LayoutRect> safe, Vec3 screen) {
    if (used_ == Count(tags_)) {
        const auto tag =
            Kit::Text(safe, style_.name + std::to_string(used_), "", style_.size, kWhite,
                      TextAlign::Center, Placement::At(Anchor::kCenter, {}, style_.box));
        tag->SetWrap(false);
        tag->SetOutline(style_.outline);
        tag->GetNode()->Add<Untranslated>();
        tag->GetNode()->SetAsFirstSibling();
        tags_.push_back(tag);
    }
    // A lent label still has the text of its last use until the caller sets another.
    const Handle<Label> tag = tags_[used_++];
    tag->GetNode()->SetActive(true);
    tag->GetRect()->SetAnchoredPosition(safe->ToLocal(Vec2(screen)));
    return tag;
}

void MpTagPool::HideRest() {
    for (int i = used_; i < Count(tags_); ++i) {
        tags_[i]->GetNode()->SetActive(false);
    }
}

}  // namespace Orvessa::Keepwright
