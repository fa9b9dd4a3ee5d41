/*
 * Turns events of the server into short calls for one listener, and decides which call the banner
 * shows. `BfNewsOf` hands the event to a `Reporter`, which picks text, colour and priority by the
 * listener's side, or gives nothing if the event does not concern them. `BfCallBanner` then weighs
 * a call against the one still on show. `BfSiegeCall` stands apart, as it is made from a hall's
 * health and not from an event.
 */
#include "realtime/battlefield/news.hpp"

#include <algorithm>

#include "realtime/battlefield/texts.hpp"
#include "services/language/i18n.hpp"
#include "services/language/wording.hpp"

namespace Orvessa::Keepwright {
namespace {

// ---- What happens to one of the two sides

struct SideNews {
    std::string_view own;
    std::string_view foe;
    const Color& ownColor;
    const Color& foeColor;
    // Without a wording of its own, a war uses the common one, as the generals' news below do.
    std::string_view ownInWar = own;
    std::string_view foeInWar = foe;
};

constexpr SideNews kCartLeaves{"XE LƯƠNG NHÀ XUẤT PHÁT — HỘ TỐNG!",
                               "XE LƯƠNG ĐỊCH XUẤT PHÁT — PHỤC KÍCH ĐƯỜNG TRÊN!",
                               BfNews::GOOD,
                               BfNews::WARN,
                               "XE LƯƠNG PHE TA XUẤT PHÁT — ĐI HỘ TỐNG!",
                               "XE LƯƠNG ĐỊCH XUẤT PHÁT — ĐI CƯỚP!"};
constexpr SideNews kCartArrives{"XE LƯƠNG ĐÃ TỚI TRẠM  +50 · +LƯƠNG · LÍNH TINH",
                                "XE LƯƠNG ĐỊCH ĐÃ TỚI TRẠM",
                                BfNews::GOOD,
                                BfNews::BAD,
                                "XE LƯƠNG ĐÃ VỀ — CẢ PHE +{} VÀNG MUA LÍNH",
                                "XE LƯƠNG ĐỊCH ĐÃ VỀ TỚI NƠI"};
constexpr SideNews kCartFalls{"XE LƯƠNG NHÀ BỊ PHÁ — GIÀNH LẠI BAO LƯƠNG!",
                              "ĐÃ PHÁ XE LƯƠNG ĐỊCH  +30 — CƯỚP BAO LƯƠNG!",
                              BfNews::BAD,
                              BfNews::GOOD,
                              "XE LƯƠNG PHE TA BỊ CƯỚP!",
                              "CƯỚP ĐƯỢC XE LƯƠNG ĐỊCH — CẢ PHE +{} VÀNG"};
constexpr SideNews kGeneralFalls{"ĐẠI TƯỚNG NHÀ ĐÃ NGÃ — NHÀ CHÍNH MỞ 3 PHÚT!",
                                 "ĐẠI TƯỚNG ĐỊCH ĐÃ NGÃ — PHÁ NHÀ CHÍNH NGAY!", BfNews::BAD,
                                 BfNews::GOOD};
constexpr SideNews kGeneralReturns{"ĐẠI TƯỚNG XUẤT TRẬN — NHÀ CHÍNH ĐÃ ĐÓNG",
                                   "ĐẠI TƯỚNG ĐỊCH XUẤT TRẬN", BfNews::GOOD, BfNews::WARN};

// Holds only references and changes nothing, so it must not outlive the event, the match and the
// listener.
class Reporter {
public:
    Reporter(const BfEvent& event, BfMatch& match, const BfListener& listener)
        : event_(event), match_(match), listener_(listener) {}

    std::optional<BfNews> Report() const {
        // The meaning of `a` changes with the type: a team for carts and generals, a hero's number
        // for sacks, kills and streaks. Mixing them up would compare a hero with a team.
        switch (event_.type) {
            case BfCodes::BE_BDOWN:
                return StructureFalls();
            case BfCodes::BE_CART:
                return OfSide(kCartLeaves);
            case BfCodes::BE_CARTHIT:
                return OnlyIf(event_.a == listener_.team, "XE LƯƠNG ĐANG BỊ TẤN CÔNG", BfNews::BAD);
            case BfCodes::BE_CARTOK:
                return OfSide(kCartArrives);
            case BfCodes::BE_CARTDOWN:
                return OfSide(kCartFalls);
            case BfCodes::BE_SACKPICK:
                return OnlyIf(event_.a == listener_.ent, "MANG BAO LƯƠNG VỀ TRẠM / KHO NHÀ",
                              BfNews::GOOD);
            case BfCodes::BE_SACKOK:
                return IsMate(event_.a)
                           ? Call(Worded("GIAO BAO LƯƠNG  +{}", event_.value), BfNews::GOOD)
                           : Call(Worded("ĐỊCH GIAO BAO LƯƠNG  +{}", event_.value), BfNews::BAD);
            case BfCodes::BE_GDOWN:
                return OfSide(kGeneralFalls);
            case BfCodes::BE_GBACK:
                return OfSide(kGeneralReturns);
            case BfCodes::BE_KILL:
                return HeroFalls();
            case BfCodes::BE_STREAK:
                return BfStreakCall(event_.a, event_.value);
            case BfCodes::BE_STREAKEND:
                return BfStreakEndCall();
            case BfCodes::BE_FIRSTBLOOD:
                return BfFirstBloodCall();
            default:
                return std::nullopt;
        }
    }

private:
    using Priority = BfNews::Priority;

    static BfNews Call(std::string text, Color color, Priority prio = BfNews::PERSONAL) {
        return {.text = std::move(text), .color = color, .prio = prio};
    }

    static std::optional<BfNews> OnlyIf(bool concerns, std::string_view text, Color color) {
        // Null keeps news that concern others off the banner.
        return concerns ? std::optional(Call(Worded(text), color)) : std::nullopt;
    }

    BfNews OfSide(const SideNews& news) const {
        // `a` is the team to which the thing belongs, so the fall of a foe's cart counts as good
        // news.
        const bool isOwn = event_.a == listener_.team;
        const std::string_view text = listener_.isWar ? (isOwn ? news.ownInWar : news.foeInWar)
                                                      : (isOwn ? news.own : news.foe);
        // The event's value fills the `{}` of those texts that have one.
        return Call(Worded(text, event_.value), isOwn ? news.ownColor : news.foeColor,
                    BfNews::OBJECTIVE);
    }

    std::optional<BfNews> StructureFalls() const {
        // Works before and after `BfMatch::TakeLoss`, which marks a structure as dead but leaves
        // it in the match. An unknown code gives no news.
        const BfB* structure = match_.StructureOf(event_.b);
        if (structure == nullptr) {
            return std::nullopt;
        }
        const bool isOwn = structure->team == listener_.team;
        // A value of 0 leaves the reward out; 50 adds "  +50".
        const std::string reward = event_.value >= 1 ? fmt::format("  +{}", event_.value) : "";
        return Call(
            Worded(isOwn ? "TA MẤT {}" : "ĐÃ PHÁ {}", ZARN_I18N::T(BfBldName(*structure))) + reward,
            isOwn ? BfNews::BAD : BfNews::GOOD, BfNews::OBJECTIVE);
    }

    // Tells only of the listener's own kills and own death. Either hero may be unknown here, and a
    // general word for the enemy then stands in for the name.
    std::optional<BfNews> HeroFalls() const {
        const Ent* killer = listener_.find(event_.a);
        const Ent* victim = listener_.find(event_.b);
        if (event_.a == listener_.ent) {
            return Call(Worded("HẠ {}", victim != nullptr ? BfName(*victim) : Worded("ĐỊCH")),
                        BfNews::GOOD);
        }
        if (event_.b == listener_.ent) {
            return Call(
                Worded("BỊ {} HẠ", killer != nullptr ? BfName(*killer) : Worded("QUÂN ĐỊCH")),
                BfNews::BAD);
        }
        return std::nullopt;
    }

    // Two lines: who has felled how many, and below it, smaller, the word for a streak of that
    // length.
    BfNews BfStreakCall(int hero, int streak) const {
        return OfHero(hero, Worded("{} ĐÃ LIÊN TRẢM {} NGƯỜI!", Name(hero), streak) +
                                "\n<size=70%>" + Worded(BfStreakWord(streak)) + "</size>");
    }

    // `a` has stopped `b`, and the value is the length of the streak that ended. The colour
    // follows `a`.
    BfNews BfStreakEndCall() const {
        return OfHero(event_.a, Worded("{} CHẶN ĐỨNG {}", Name(event_.a), Name(event_.b)) +
                                    "\n<size=70%>" +
                                    Worded("đang liên trảm {} người", event_.value) + "</size>");
    }

    BfNews BfFirstBloodCall() const {
        return OfHero(event_.a,
                      Worded("GIỌT MÁU ĐẦU TIÊN: {} HẠ {}", Name(event_.a), Name(event_.b)));
    }

    BfNews OfHero(int hero, std::string text) const {
        // A hero who cannot be found is no mate, so the call takes the colour of bad news.
        return Call(std::move(text), IsMate(hero) ? BfNews::GOOD : BfNews::BAD, BfNews::STREAK);
    }

    std::string Name(int hero) const { return BfGloryName(listener_.find(hero)); }

    bool IsMate(int hero) const {
        const Ent* entity = listener_.find(hero);
        return entity != nullptr && entity->team == listener_.team;
    }

    const BfEvent& event_;
    BfMatch& match_;
    const BfListener& listener_;
};

}  // namespace

bool BfCallBanner::BfCall(BfNews call, float now) {
    constexpr float kSeconds = 2.8f;
    // While a call is on show, only one of equal or higher priority replaces it. Shown at 10 s, it
    // holds until 12.8 s; a lesser call at 11 s is refused and not queued, and at 12.8 s any call
    // passes.
    if (now < bfCallUntil && call.prio < call_.prio) {
        return false;
    }
    call_ = std::move(call);
    // A replacing call gets the full time again.
    bfCallUntil = now + kSeconds;
    return true;
}

std::optional<BfNews> BfNewsOf(const BfEvent& event, BfMatch& match, const BfListener& listener) {
    return Reporter(event, match, listener).Report();
}

// Whole numbers round down: 999 of 1000 gives 99, and 5 of 1000 would give 0 but is raised to 1.
// Multiplying by 100 first matters, as the plain quotient would be 0 for any damaged hall.
BfNews BfSiegeCall(const BfB& hall) {
    // Less than the whole from the first blow on, and never 0 while the hall stands.
    const int percent = std::max(100 * hall.hp / std::max<int>(hall.maxHp, 1), 1);
    return {.text = Worded("NHÀ CHÍNH BỊ ĐÁNH, CÒN {}% — VỀ GIỮ!", percent),
            .color = BfNews::BAD,
            .prio = BfNews::OBJECTIVE};
}

}  // namespace Orvessa::Keepwright
