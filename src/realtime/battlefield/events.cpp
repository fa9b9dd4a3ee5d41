/*
 * Turns battlefield events into calls, rising texts and effects. Start connects BfEvent to the
 * battlefield's signal, and each event then takes the same path: first CallOut, which may pass
 * news to the HUD's banner, then ShowInScene for dust, fire and smoke, and last a switch for what
 * concerns the own hero or the log. The own entity number in lab.link decides whether damage,
 * purchases and locks are shown at all.
 */
#include "realtime/battlefield/events.hpp"

#include <fmt/format.h>

#include "core/random.hpp"
#include "realtime/battlefield/battlefield.hpp"
#include "realtime/battlefield/battlefield_hud.hpp"
#include "realtime/battlefield/news.hpp"
#include "realtime/battlefield/texts.hpp"
#include "realtime/effects/blows.hpp"
#include "realtime/effects/rising_texts.hpp"
#include "realtime/mp_lab.hpp"
#include "realtime/scene/scene.hpp"
#include "services/language/i18n.hpp"
#include "stage/room.hpp"
#include "world3d/fire/w3d_fx.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr TextOutline kOutline{.width = 0.22f, .color = kBlack.WithAlpha(220.0f / 255)};
constexpr Color kHurtsSoldier{1, 0.92f, 0.55f};
constexpr Color kHurtsStructure{1, 0.8f, 0.35f};
constexpr Color kLocked{0.75f, 0.85f, 1};

// Gives the untranslated text, which ShowPurchase passes through the translation. Any item besides
// the two named ones gets the third wording, and any result besides the three named ones reads as
// a lack of means.
std::string_view PurchaseText(int item, int result) {
    switch (result) {
        case BfCodes::BOUGHT:
            return item == BfCodes::POTION ? "+1 BÌNH MÁU"
                   : item == BfCodes::MANA ? "+1 BÌNH NỘI LỰC"
                                           : "+1 THẦN HÀNH PHÙ";
        case BfCodes::NOT_AT_HOME:
            return "CHỈ MUA Ở SÂN NHÀ";
        case BfCodes::FULL:
            return "ĐÃ ĐẦY";
        default:
            return "THIẾU QUÂN LƯƠNG";
    }
}

}  // namespace

void MpBattlefieldEvents::Start() {
    lab.Find<MpBattlefield>()->bfEvent.Connect([this](const auto& event) { BfEvent(event); });
}

void MpBattlefieldEvents::BfEvent(const Keepwright::BfEvent& event) {
    // Both run for every type before the switch, so one event can have several outcomes: a BE_HITB
    // of the own hero may raise dust here and still show its number below.
    CallOut(event);
    ShowInScene(event);
    switch (event.type) {
        case BfCodes::BE_HITN:
        case BfCodes::BE_HITB:
            return ShowDamage(event);
        case BfCodes::BE_HURT:
            // Both arms must have type void for the conditional to be returned, hence the empty
            // void(). Damage below 1 gives no reaction.
            return event.b == lab.link.myEnt && event.value >= 1
                       ? lab.Find<MpReactions>()->HurtOwn(event.value)
                       : void();
        case BfCodes::BE_BUY:
            // In this event a is the buyer, b the item and value the result of the purchase.
            return event.a == lab.link.myEnt ? ShowPurchase(event.b, event.value) : void();
        case BfCodes::BE_LOCKED:
            return ShowLock(event);
        case BfCodes::BE_WIN:
            return lab.log.L(
                fmt::format("BF_WIN,{},{},{}", F(ZARN_MpLab::Now()), event.a, event.b));
        default:
            return;
    }
}

void MpBattlefieldEvents::CallOut(const Keepwright::BfEvent& event) {
    // The listener tells BfNewsOf whose eyes to see the event through: the own hero and team,
    // whether it is a war, and a way to look up other entities. No news comes back as an empty
    // optional, and then nothing is called.
    const BfListener listener{.ent = lab.link.myEnt,
                              .team = lab.link.myTeam,
                              .isWar = Stage::room.isWar,
                              .find = [this](int ent) { return lab.entities.Find(ent); }};
    if (const auto news = BfNewsOf(event, lab.Find<MpBattlefield>()->match, listener)) {
        // Counting before the call is exact, because STREAK is the highest priority and the banner
        // never turns such a call down.
        BfStreakCalls += news->prio == BfNews::STREAK ? 1 : 0;
        lab.Find<MpBattlefieldHud>()->BfCall(*news);
    }
}

// ---- Texts in the scene

void MpBattlefieldEvents::ShowDamage(const Keepwright::BfEvent& event) const {
    // Here a is the one who struck, so numbers rise only for the own hero's blows and not for
    // those of others on the field.
    if (event.a != lab.link.myEnt) {
        return;
    }
    const bool isSoldier = event.type == BfCodes::BE_HITN;
    lab.Find<MpPops>()->Show({.text = std::to_string(event.value),
                              .at = InRoom(event.Place()) + kUp * (isSoldier ? 0.0f : 1.0f),
                              .color = isSoldier ? kHurtsSoldier : kHurtsStructure,
                              .size = isSoldier ? 26.0f : 28.0f,
                              .outline = kOutline});
}

void MpBattlefieldEvents::ShowPurchase(int item, int result) const {
    // The text hangs over the own hero, so nothing is shown while he is not among the entities.
    if (const Ent* own = lab.entities.Find(lab.link.myEnt)) {
        const bool isBought = result == BfCodes::BOUGHT;
        lab.Find<MpPops>()->Show({.text = ZARN_I18N::T(PurchaseText(item, result)),
                                  .at = own->vis + kUp * 1.5f,
                                  .color = isBought ? BfNews::GOOD : BfNews::WARN,
                                  .size = isBought ? 26.0f : 24.0f,
                                  .outline = kOutline,
                                  .mustBeRead = true});
    }
}

void MpBattlefieldEvents::ShowLock(const Keepwright::BfEvent& event) const {
    const BfB* structure = lab.Find<MpBattlefield>()->match.StructureOf(event.b);
    // The structure is needed for its kind, which gives the reason for the lock; an event about an
    // unknown one is dropped. The text still stands at the event's place.
    if (event.a == lab.link.myEnt && structure != nullptr) {
        lab.Find<MpPops>()->Show(
            {.text = ZARN_I18N::T("KHOÁ — ") + ZARN_I18N::T(BfLockWhy(structure->kind)),
             .at = InRoom(event.Place()) + kUp * 1.5f,
             .color = kLocked,
             .size = 24,
             .outline = kOutline,
             .mustBeRead = true});
    }
}

// ---- Dust, fire and smoke

void MpBattlefieldEvents::ShowInScene(const Keepwright::BfEvent& event) const {
    // Effects need both the 3D world and a scene root, as the code below converts places through
    // the scene.
    if (!ZARN_MpLab::World || !lab.scene.root) {
        return;
    }
    const Vec3 at = InRoom(event.Place());
    switch (event.type) {
        case BfCodes::BE_NDIE:
            return MpFx::Dust(lab, at, 0.9f);
        case BfCodes::BE_HITB:
            // One blow in four: there are many.
            return Random::Shared().Chance(0.25f) ? MpFx::Dust(lab, at, 1.2f) : void();
        case BfCodes::BE_GSLAM:
            // The slam gets a wide ring of dust and a heavy impact. Its from and at are the same
            // point, so the blow is centred on where it lands.
            MpFx::Dust(lab, at, 8.0f);
            return MpFx::React(lab, {.sect = "TL",
                                     .from = at,
                                     .at = at,
                                     .radius = 4.0f,
                                     .force = WorldImpact::Force::HEAVY,
                                     .source = "bf_slam"});
        case BfCodes::BE_CARTDOWN:
            // In a war a fallen cart leaves only dust; elsewhere it burns and smokes.
            if (Stage::room.isWar) {
                return MpFx::Dust(lab, at, 2.4f);
            }
            MpFx::Fire(lab, at, 1.4f, 4.0f);
            return ZARN_W3DFx::Smoke(lab.scene.WP(at), 6.0f);
        case BfCodes::BE_POT:
            // WP has already turned the place into world coordinates, so the lift of 0.4 and the
            // size of 0.8 are multiplied by U() to match.
            return ZARN_W3DFx::Steam(lab.scene.WP(at) + kUp * 0.4f * lab.scene.U(),
                                     0.8f * lab.scene.U());
        default:
            return;
    }
}

}  // namespace Orvessa::Keepwright
