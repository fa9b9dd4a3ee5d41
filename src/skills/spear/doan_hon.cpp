// Đoạn Hồn: a phantom of the spear flies at the target and binds it in chains.
#include <algorithm>

#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/spear/inst.hpp"
#include "skills/spear/spear_numbers.hpp"
#include "skills/toolkit/aim.hpp"

namespace Orvessa::Keepwright::SpearSect {
namespace {

using Skills::Gd;

// Metres from tip to tail. The points of a flight are those of the tip, and the tail is worked out
// from them.
constexpr float kSpearLength = 2.3f;

/// The thrown spear's way.
struct Flight {
    Vec3 fs{0};  ///< from here
    Vec3 fTo{0};
    Vec3 fv = kForward;  ///< its direction
    // At divides by this, so it must not be zero; Between gives at least 0.1.
    float fDur = 0;      ///< seconds
    float fT = 0;
    Vec3 fp{0};                  ///< where it is
    std::vector<Vec3> fGhost{};  ///< where it was some sixtieths of a second ago, newest first

    /// `fv` is used as it is given when the two ends are too close to tell.
    static Flight Between(Vec3 from, Vec3 to, Vec3 aimed) {
        constexpr float kTooClose = 0.3f;  // metres
        constexpr float kShortest = 1.6f;
        constexpr float kSpeed = 15;  // metres a second
        // Ends this close give no reliable direction, so the target is moved 0.3 metres along the
        // aim, which should have length 1.
        if (Distance(from, to) < kTooClose) {
            to = from + aimed * kTooClose;
        }
        const Vec3 way = Normalized(to - from);
        const float length = std::max(Distance(from, to), kShortest);
        // A short throw starts further back, so that the flight can be seen. For ends 1 metre
        // apart the start lies 0.6 metres behind `from`, and the flight takes 1.6 / 15, about 0.11
        // seconds. Beyond 4.8 metres the time stays at 0.32 and the spear flies faster instead.
        const Vec3 start = to - way * length;
        return {.fs = start,
                .fTo = to,
                .fv = way,
                .fDur = std::clamp(length / kSpeed, 0.1f, 0.32f),
                .fp = start};
    }

    /// True when it arrives.
    bool Tick(float seconds) {
        constexpr int kGhosts = 4;
        constexpr float kApart = 1.0f / 60;
        fT += seconds;
        fp = At(fT);
        fGhost.clear();
        // The ghosts are worked out afresh from the time and not recorded, so their spacing
        // doesn't depend on the frame rate. None lies before the start: at 0.04 seconds there are
        // two, as the third would need 0.05.
        for (int back = 1; back <= kGhosts && fT >= kApart * back; ++back) {
            fGhost.push_back(At(fT - kApart * back));
        }
        return fT >= fDur;
    }

    Vec3 At(float time) const { return Lerp(fs, fTo, time / fDur); }
};

// One cast goes through charging, flight and contact. `fly` holds a value only during the flight,
// while `rel` stays true afterwards, so a repeated release event throws nothing more.
class DoanHon : public Inst {
public:
    using Inst::Inst;

    void OnEvent(std::string_view event) override {
        if (event == "TV_DOANHON_LOAD") {
            Charge(0.42f);
        } else if (event == "TV_DOANHON_RELEASE" && tipOk && !rel) {
            // A release that comes while tipOk is false is ignored and leaves `rel` unset, so a
            // later one can still throw.
            DhRelease();
        }
    }

    void Tick(float seconds) override {
        if (fly && fly->Tick(seconds)) {
            chargeT1 = t;
            // `fly` is emptied before the contact effects run, so the phantom is gone from the
            // next drawing on. The contact is put at the planned end and not at the last position,
            // since a tick rarely falls exactly on the arrival.
            DhContact(std::exchange(fly, std::nullopt)->fTo);
        }
    }

    void EmitInst(LightBrush& brush) override {
        brush.emitCat = CAT_PHANTOM;
        // The flight takes precedence: while the spear is in the air, no charge is drawn.
        if (fly) {
            EmitPhantom(brush);
            return;
        }
        const std::optional<float> charged = med() ? Charged() : std::nullopt;
        if (charged && UpdateTip()) {
            EmitCharge(brush, *charged, 1);
            EmitGathering(brush, *charged);
        }
    }

    bool OutlastsClip() const override { return fly.has_value(); }
    std::optional<Vec3> FarEnd() const override {
        return fly ? std::optional(fly->fTo) : std::nullopt;
    }

private:
    void DhRelease() {
        constexpr float kWithoutTarget = 4;  // metres
        rel = true;
        const Tgt& target = cast_.tgt;
        const Vec3 end =
            target.ok ? target.Surface(tip, /*height=*/1) + cast_.off : tip + dir * kWithoutTarget;
        fly = Flight::Between(tip, end, dir);
        // Kept outside the flight because DhContact needs the direction after `fly` has been
        // emptied. It can differ from `dir`, as it points to the chosen end.
        fv = fly->fv;
        StarFlash({.p = tip, .life = 0.12f, .s0 = 0.25f, .s1 = 0.5f, .cat = CAT_BURST});
        if (full()) {
            Audio("tv_phantom", 0.9f);
        }
        Log::Info("[TVVFX] DH RELEASE dist={:.2f} m bay={:.2f} s frame={}",
                  Distance(fly->fs, fly->fTo), fly->fDur, Time::FrameCount());
    }

    void DhContact(Vec3 at) {
        ContactBurst(at, fv, 1.15f, cast_.lod);
        if (med()) {
            cast_.tgt.Hit(fv, 0.08f);
            Glow(0.7f);
        }
        Bind(at);
        if (full()) {
            LightPool(at, 1.3f, 0.3f, 0.3f);
            Audio("sl_impact_wood", 0.8f);
        }
        // The event is sent on contact and not on release, so it comes when the spear arrives, and
        // only for a real cast of the player's.
        if (IsReal() && SpearNumbers::IsPlayer(cast_.h)) {
            Log::Info("[TVQEV] TV_DOANHON_CONTACT t={:.2f} clip=SK_TV_41 frame={}", t,
                      Time::FrameCount());
            SpearNumbers::NumEvent("TV_DOANHON_CONTACT");
        }
    }

    /// Chains of light that tighten, and spin against each other.
    void Bind(Vec3 at) const {
        // Also the pattern for the other two rings: `low` copies it and `ground` copies `low`. A
        // change to a field that they don't set again, such as `dashed`, reaches all three.
        const Item middle{.k = K::RING,
                          .p = at + kUp * 0.25f,
                          .life = full() ? 0.6f : 0.5f,
                          .s0 = 0.8f,
                          .s1 = 0.5f,
                          .c = GOLD,
                          .cat = CAT_CHAIN,
                          .w = 0.025f,
                          .rot = -3,
                          .fin = 0.25f,
                          .dashed = true};
        if (med()) {
            Items::Add(middle);
        }
        if (full()) {
            Item low = middle;
            low.p = at - kUp * 0.35f;
            low.s0 = 0.95f;
            low.s1 = 0.6f;
            low.c = BRONZE;
            low.w = 0.03f;
            low.rot = 2.5f;
            low.fin = 0.2f;
            Items::Add(low);

            // Keeps the bronze colour and the `fin` of the low ring, but lies just above the
            // ground and lasts longer.
            Item ground = low;
            ground.k = K::GRING;
            ground.p = Gd(at, 0.04f);
            ground.life = 0.7f;
            ground.s0 = 1;
            ground.s1 = 0.75f;
            ground.w = 0.035f;
            ground.rot = 1.5f;
            Items::Add(ground);
        }
    }

    /// A streak behind the tip, brightest there.
    void EmitGathering(LightBrush& brush, float charged) const {
        constexpr int kLast = 6;
        std::vector<Knot> knots;
        for (int i = 0; i <= kLast; ++i) {
            const float share = static_cast<float>(i) / kLast;
            // The streak starts 1.9 metres behind the tip with no light at all. At a charge of 1
            // the tip's knot has width 0.08 and alpha 0.6.
            knots.push_back({.at = tip - dir * (1.9f * (1 - share)),
                             .w = 0.03f + 0.05f * charged * share,
                             .c = {1, 0.75f, 0.3f, (0.15f + 0.45f * charged) * share}});
        }
        brush.Ribbon(knots);
    }

    void EmitPhantom(LightBrush& brush) const {
        const auto spear = [&](Vec3 point, float thickness, Color color) {
            brush.Spear(
                {.tail = point - fv * kSpearLength, .d = fv, .L = kSpearLength, .k = thickness},
                color);
        };
        // From the oldest ghost to the newer ones, fainter with age: alpha 0.16 for index 1, 0.08
        // for 2 and about 0.05 for 3. Index 0 is left out, as it almost coincides with the spear
        // itself.
        for (int i = Count(fly->fGhost) - 1; full() && i >= 1; --i) {
            spear(fly->fGhost[i], 2, {0.9f, 0.55f, 0.2f, 0.16f / static_cast<float>(i)});
        }
        if (med()) {
            // A wide, dimmer spear around the thin bright one makes its halo.
            spear(fly->fp, 2.4f, {0.92f, 0.58f, 0.22f, 0.42f});
        }
        spear(fly->fp, 1, {1, 0.95f, 0.8f, 0.95f});
        if (med()) {
            EmitTrail(brush);
        }
        brush.Bill(fly->fp, 0.22f, 0, GLOW, {1, 0.85f, 0.55f, 0.65f});
        if (full()) {
            brush.emitCat = CAT_POOL;
            brush.GQuad(Gd(fly->fp - fv * 0.6f, 0.035f), 1.1f, 0, GLOW, {1, 0.7f, 0.3f, 0.2f});
        }
    }

    void EmitTrail(LightBrush& brush) const {
        constexpr int kLast = 5;
        const Vec3 tail = fly->fp - fv * kSpearLength;
        std::vector<Knot> knots;
        for (int i = 0; i <= kLast; ++i) {
            const float share = static_cast<float>(i) / kLast;
            // The trail joins the spear at its tail, where it is brightest, and fades out 1.1
            // metres behind it.
            knots.push_back({.at = tail - fv * (1.1f * (1 - share)),
                             .w = 0.02f + 0.06f * share,
                             .c = {1, 0.7f, 0.28f, 0.45f * share}});
        }
        brush.Ribbon(knots);
    }

    bool rel = false;  ///< it has been thrown
    std::optional<Flight> fly;
    Vec3 fv = kForward;
};

}  // namespace

std::unique_ptr<Inst> MakeDoanHon(const Cast& cast) {
    return std::make_unique<DoanHon>(cast);
}

}  // namespace Orvessa::Keepwright::SpearSect
