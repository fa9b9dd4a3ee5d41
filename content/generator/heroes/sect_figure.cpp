// A sect's row turned into a figure: gear by tier, and clips timed as the game expects them.

#include <fmt/format.h>

#include "content/generator/heroes/sects.hpp"
#include "content/generator/kit/rig/gear.hpp"
#include "content/generator/kit/rig/head.hpp"
#include "content/generator/kit/rig/moves.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// The game takes an attack to land at 0.42 of its length, and a skill to release at 0.38.
constexpr Timing kAttack{.length = 1, .strike = 10 / kFrameRate};
// Both times are counted in frames, so their ratio holds at any frame rate: 11 / 29 is 0.379 here,
// and 16 / 38 for the hurried attack is 0.421.
constexpr Timing kSkill{.length = 29 / kFrameRate, .strike = 11 / kFrameRate};
/// "DT" is played 2.2 times as fast.
constexpr Timing kHurriedAttack{.length = 38 / kFrameRate, .strike = 16 / kFrameRate};

/// Only armour tells the tier: the sect keeps its own cloth.
Outfit AtTier(Outfit outfit, const Tier& tier) {
    const Finish& metal = tier.metal;
    bool hasCuirass = false;
    // New pieces are appended after this loop, not inside it, because push_back may move the
    // vector's storage while it is being walked.
    for (Piece& piece : outfit.pieces) {
        const bool isArmour = piece.draw == Cuirass || piece.draw == Helmet;
        piece.main = isArmour && tier.plating > Plating::None ? metal : piece.main;
        hasCuirass = hasCuirass || piece.draw == Cuirass;
    }
    // Thresholds, not a switch, make the plating add up: Breast counts as 3 and passes the tests
    // for Shoulders, Skirt and Breast, so it brings pauldrons, tassets and a breastplate. The
    // order of the Plating values therefore matters.
    if (tier.plating >= Plating::Shoulders) {
        outfit.pieces.push_back({Pauldrons, metal, outfit.trim});
    }
    if (tier.plating >= Plating::Skirt) {
        outfit.pieces.push_back({Tassets, metal, outfit.trim});
    }
    // A cuirass from the sect's own row, as TV has, was recoloured in the loop and takes the place
    // of this plate.
    if (tier.plating >= Plating::Breast && !hasCuirass) {
        outfit.pieces.push_back({BreastPlate, metal, outfit.sash});
    }
    if (tier.plating >= Plating::Cape) {
        outfit.pieces.push_back(
            {outfit.look == Look::Woman ? Streamer : Cape, outfit.sash, outfit.trim});
    }
    if (tier.plating >= Plating::Crown) {
        outfit.pieces.push_back({Crown, metal, outfit.sash});
    }
    return outfit;
}

// A tier without a weapon level gives the weapon back as it came. Otherwise it grows by 3% for
// each plating step, on top of the row's own scale: TYD's 0.85 at TOP, where Crown counts as 5,
// becomes 0.85 * 1.15 = 0.9775.
Weapon AtTier(Weapon weapon, const Tier& tier) {
    constexpr float kGrowth = 0.03f;
    if (tier.weapon > 0) {
        weapon.scale *= 1 + kGrowth * static_cast<float>(tier.plating);
        (tier.plating >= Plating::Crown ? weapon.main : weapon.accent) = tier.metal;
    }
    return weapon;
}

/// The clips for which the game holds times of their own.
std::vector<Clip> TimedClips(const Sect& sect) {
    using namespace Moves;
    const auto blow = [&](const Move& move, float length, float strike) {
        return Blow(sect.school.stance, move, {.length = length, .strike = strike});
    };
    std::vector<Clip> clips;
    // Testing the prefix gives these skills to both TV and TVC, while the test on the code below
    // gives the timed attacks to TV alone.
    if (sect.lineage.skillPrefix == "TV") {
        clips = {Perform("SK_TV_38",
                         Then(blow(kPoleSweep, 1, 0.467f), blow(kPoleWhirl, 1.125f, 0.513f))),
                 Perform("SK_TV_41", blow(kPoleThrust, 1.25f, 0.433f)),
                 Perform("SK_TV_46", blow(kInvoke, 1.75f, 1)),
                 Perform("SK_TV_823", blow(kPoleThrust, 1, 0.5f))};
    }
    if (sect.code == "TV") {
        clips.push_back(Perform("ATTACK", blow(kPoleThrust, 1.125f, 0.5f)));
        clips.push_back(Perform("ATTACK2", blow(kPoleSweep, 0.875f, 0.267f)));
        clips.push_back(Perform("ATTACK3", blow(kPoleLift, 0.875f, 0.29f)));
    } else if (sect.code == "NM") {
        // The "NMH" names differ from those AddUsualClips builds, so these clips stand beside
        // IDLE, ATTACK and SK_NM_96 and do not replace them.
        clips = {Perform("NMH_IDLE", Idle(sect.school.stance)),
                 Perform("NMH_ATTACK", blow(kCrane, 1.25f, 0.7f)),
                 Perform("NMH_ATTACK2", blow(kBash, 0.875f, 0.367f)),
                 Perform("SK_NMH_96", blow(kPush, 1.375f, 0.667f))};
    }
    return clips;
}

/// The game aims a blade from where the sect's own walk holds it, and keeps its roll.
const Stance& WalkingStance(const Sect& sect) {
    // The result may refer into the sect, so it must not outlive it.
    if (sect.school.stance.pose.bothHands > 0 || sect.weapon.draw == Gauntlet) {
        return sect.school.stance;
    }
    return sect.paired ? Stances::kCharge : Stances::kMarch;
}

// Fills in what TimedClips left out. A name already in the figure keeps its clip, so the timed
// clips have to be there first.
void AddUsualClips(Figure& figure, const Sect& sect) {
    const auto& [stance, attacks, skills] = sect.school;
    const auto add = [&](const std::string& name, const Motion& motion) {
        if (!figure.FindClip(name)) {
            figure.clips.push_back(Perform(name, motion));
        }
    };
    const Timing attack = sect.code == "DT" ? kHurriedAttack : kAttack;
    add("IDLE", Idle(stance, 4));
    add("WALK", Walk(WalkingStance(sect), sect.walkStride));
    add("ATTACK", Blow(stance, attacks[0], attack));
    add("ATTACK2", Blow(stance, attacks[1], attack));
    const auto addSkill = [&](int id, const Move& move) {
        add(fmt::format("SK_{}_{}", sect.lineage.skillPrefix, id), Blow(stance, move, kSkill));
    };
    // Moves go by position and start over when they run out, so a school needs at least one. TLC
    // has six skills and four moves: 821, the fifth, gets kPoleLeap again, as 29 did. Skills that
    // already have a timed clip still use up their turn.
    for (std::size_t i = 0; i < sect.lineage.skills.size(); ++i) {
        addSkill(sect.lineage.skills[i], skills[i % skills.size()]);
    }
    for (const int id : sect.lineage.blessings) {
        addSkill(id, Moves::kInvoke);
    }
}

}  // namespace

// The vector is static, so the span stays valid after the return and repeated calls give the same
// range.
std::span<const Tier> Tiers() {
    static const std::vector<Tier> kTiers = {
        {},
        {.name = "BRONZE",
         .armour = 11,
         .weapon = 8,
         .metal = kBrass,
         .plating = Plating::Shoulders},
        {.name = "MID", .armour = 12, .weapon = 9, .metal = kPlainSteel, .plating = Plating::Skirt},
        {.name = "HIGH",
         .armour = 13,
         .weapon = 10,
         .metal = kBluedSteel,
         .plating = Plating::Breast},
        {.name = "TOP", .armour = 14, .weapon = 11, .metal = kGold, .plating = Plating::Crown},
        {.name = "PURPLE", .armour = 15, .metal = kPurple, .plating = Plating::Cape},
        {.name = "ORANGE", .armour = 16, .metal = kOrange, .plating = Plating::Crown},
    };
    return kTiers;
}

Figure SectFigure(const Sect& sect, const Tier& tier) {
    const Mesh weapon = AtTier(sect.weapon, tier).Made();
    Figure figure{.body = Dress(AtTier(sect.outfit, tier), Detail::Hero),
                  .rightWeapon = weapon,
                  .leftWeapon = sect.paired ? weapon : Mesh(),
                  .clips = TimedClips(sect)};
    AddUsualClips(figure, sect);
    return figure;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
