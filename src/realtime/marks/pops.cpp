/*
 * Shows short texts that rise from a point in the room and fade. Show takes a label from PopGet
 * and adds an entry at the end of the list, so the front is the oldest. Draw ages, places and
 * fades the entries, and hands the labels of those that are over to PopFree for reuse.
 */
#include "realtime/marks/pops.hpp"

#include "realtime/hud/room_hud.hpp"
#include "realtime/mp_lab.hpp"
#include "services/quality/web_env.hpp"
#include "ui/kit.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr float kLife = 0.9f;       // seconds
constexpr float kFadesFrom = 0.5f;  // seconds
constexpr float kHeight = 2.5f;     // metres, at first
constexpr float kRise = 1.2f;       // metres a second
constexpr Vec2 kBox(180, 50);

int MostAtOnce() {
    return ZARN_WebEnv::IOS() ? 14 : 28;
}

}  // namespace

void MpPops::Pop(const Ent& entity, std::string text, Color color) {
    constexpr float kSize = 34;
    Show({.text = std::move(text), .at = entity.vis, .color = color, .size = kSize});
}

void MpPops::Show(const MpPop& pop) {
    const Handle<Label> label = PopGet();
    label->SetText(pop.text);
    label->SetFontSize(pop.size);
    label->SetOutline(pop.outline.width, pop.outline.color);
    // A reused label has been faded by Draw, so its whole color is set again, alpha included.
    label->color = pop.color;
    pops_.push_back({.tx = label, .at = pop.at, .mustBeRead = pop.mustBeRead});
}

Handle<Label> MpPops::PopGet() {
    // At the limit the oldest pop ends early: with 14 allowed, the fifteenth takes the label of
    // the first.
    if (Count(pops_) >= MostAtOnce()) {
        const Handle<Label> oldest = pops_.front().tx;
        pops_.erase(pops_.begin());
        return oldest;
    }
    if (popFree_.empty()) {
        const auto label = Kit::Text(lab.scene.hud, "pop", "", 0, kWhite, TextAlign::Center,
                                     Placement::At(Anchor::kCenter, {}, kBox), Kit::kBold);
        label->SetWrap(false);
        label->GetNode()->SetAsFirstSibling();  // behind the controls
        return label;
    }
    const Handle<Label> label = popFree_.back();
    popFree_.pop_back();
    return label;
}

void MpPops::PopFree(Handle<Label> label) {
    label->GetNode()->SetActive(false);
    popFree_.push_back(label);
}

// Places count from the center of the HUD. At 1280 by 720, x is kept within -80 to 80 and y within
// -240 to 85.
Vec2 MpPops::InView(Vec2 place) const {
    constexpr float kPlate = 275;      // from the top, with the calls below it
    constexpr Vec2 kMargin{560, 120};  // clear of a map at the left
    const Vec2 half = lab.scene.hud->Get<LayoutRect>()->Size() / 2.0f;
    return glm::clamp(place, kMargin - half, half - Vec2(kMargin.x, kPlate));
}

void MpPops::Draw(float dt) {
    for (Rising& pop : pops_) {
        pop.t += dt;
        const Vec3 screen = lab.scene.ScreenOf(pop.at, kHeight + kRise * pop.t);
        pop.tx->GetNode()->SetActive(screen.z >= 0.0f && pop.t <= kLife);
        const Vec2 place = lab.scene.OnHud(screen);
        pop.tx->GetRect()->SetAnchoredPosition(pop.mustBeRead ? InView(place) : place);
        // Opaque up to 0.5 seconds, half gone at 0.7, and invisible at 0.9.
        pop.tx->color.a = 1.0f - Clamp01((pop.t - kFadesFrom) / (kLife - kFadesFrom));
    }
    const auto isOver = [](const Rising& pop) { return pop.t > kLife; };
    // The labels go back before the entries are erased, since afterwards nothing here would hold
    // them.
    for (const Rising& pop : pops_) {
        if (isOver(pop)) {
            PopFree(pop.tx);
        }
    }
    std::erase_if(pops_, isOver);
}

}  // namespace Orvessa::Keepwright
