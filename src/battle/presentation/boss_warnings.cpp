#include "battle/presentation/boss_warnings.hpp"

#include <filesystem>

#include "base/building/building.hpp"
#include "battle/presentation/slice_battle.hpp"
#include "battle/presentation/strike_marks.hpp"
#include "battle/screen/ui_battle.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/numbers/float_text.hpp"
#include "engine/render/graphics.hpp"
#include "launch/device.hpp"
#include "launch/option.hpp"
#include "services/translation/i18n.hpp"
#include "stage/battle_on_show.hpp"

namespace Orvessa::Keepwright::BossWarnings {
namespace {

/// Keeps a picture of the first few strikes of each sort, in the run's output folder.
constexpr OnWhenOne PicturesStrikes{"-zarnslamshot"};

constexpr int kMostShots = 3;
constexpr int kMostBreakShots = 2;

std::string InLanguage(const char* english, const char* vietnamese) {
    return ZARN_I18N::EN() ? english : vietnamese;
}

Steps SlamShot(std::string tag, float seconds) {
    co_await Seconds(seconds);
    if (const std::filesystem::path folder = TestRun::OutputFolder(); !folder.empty()) {
        co_await EndOfFrame();
        Graphics::CaptureScreen().Save(folder / ("SLAM_" + tag + ".png"));
        Log::Info("[ZARN_SLAM] chup {}", tag);
    }
}

void Photograph(std::string_view sort, int number, float seconds, int most = kMostShots) {
    if (PicturesStrikes() && number <= most && UI_Battle::instanse) {
        UI_Battle::instanse->Run(SlamShot(fmt::format("{}{}", sort, number), seconds));
    }
}

void AnnounceUltimate(const Building& boss, float delay) {
    const int kind = boss.data().zarnSlamKind;
    const int number = ++ZARN_SliceBattle::totals.ultShown;
    ZARN_FloatText::Spawn({.at = VisualCenter(boss) + kUp * 1.9f,
                           .text = UltName(kind),
                           .color = StrikeMarks::TintOf(kind),
                           .size = 3.4f,
                           .scale = 0.4f});
    if (const Handle<ZARN_GuardSkin> skin = boss.GetNode()->Get<ZARN_GuardSkin>()) {
        skin->ds->PlayOnce(SpriteAction::kSecondAttack);
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_ULT] bao kieu {} {} s, boss {}", kind, Format::Number(delay),
                  boss.databaseID);
        Photograph(fmt::format("ult{}_", kind), number, 0.6f * delay);
    }
}

void CountLanding(const Building& boss) {
    const int kind = boss.data().zarnSlamKind;
    const int number = ++ZARN_SliceBattle::totals.ultLanded;
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_ULT] dap kieu {}, boss {}", kind, boss.databaseID);
        Photograph(fmt::format("ulthit{}_", kind), number, 0.12f);
    }
}

}  // namespace

void OnSlam(std::int64_t bossId, float x, float y, float radius, float delay, int phase) {
    const Vec3 centre = Stage::SimToWorld({x, y});
    if (phase != Sim::SlamPhase::kWindUp) {
        ++ZARN_SliceBattle::totals.slamLanded;
        StrikeMarks::LandSlam(centre, radius);
        if (ZARN_Device::TestMode()) {
            Log::Info("[ZARN_SLAM] dap, boss {}", bossId);
        }
        return;
    }
    const int number = ++ZARN_SliceBattle::totals.slamShown;
    StrikeMarks::WarnOfSlam(centre, radius, delay);
    if (const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId)) {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 1.8f,
                               .text = InLanguage("GROUND SLAM!", "CHẤN ĐỊA!"),
                               .color = {1, 0.35f, 0.25f, 1},
                               .size = 3.2f,
                               .scale = 0.4f});
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_SLAM] bao vong r={} o, {} s, boss {}", Format::Number(radius),
                  Format::Number(delay), bossId);
        Photograph("slam", number, 0.8f);
    }
}

void OnUlt(std::int64_t bossId, float x, float y, float fromX, float fromY, float delay, int phase,
           int index) {
    const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId);
    if (!boss) {
        return;
    }
    const StrikeMarks::Ultimate ultimate{.boss = boss->data(),
                                         .origin = Stage::SimToWorld({fromX, fromY}),
                                         .aim = Stage::SimToWorld({x, y})};
    if (phase == Sim::SlamPhase::kWindUp) {
        StrikeMarks::WarnOf(ultimate, delay);
        if (index == 0) {
            AnnounceUltimate(*boss, delay);
        }
    } else {
        StrikeMarks::Land(ultimate);
        if (index == 0) {
            CountLanding(*boss);
        }
    }
}

void OnCan(std::int64_t unitId, std::int64_t bossId, bool broke) {
    RaidTotals& totals = ZARN_SliceBattle::totals;
    ++totals.canShown;
    totals.canBreakShown += broke ? 1 : 0;
    const Handle<Building> boss = ZARN_SliceBattle::FindBuilding(bossId);
    if (!boss) {
        return;
    }
    if (broke) {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 2.3f,
                               .text = InLanguage("SLAM BROKEN!", "PHÁ CHIÊU!"),
                               .color = {1, 0.9f, 0.35f, 1},
                               .size = 3.2f,
                               .scale = 0.35f});
    } else {
        ZARN_FloatText::Spawn({.at = VisualCenter(*boss) + kUp * 1.5f,
                               .text = InLanguage("STAGGER", "CẢN!"),
                               .color = {0.85f, 0.85f, 0.85f, 1},
                               .size = 2.2f,
                               .scale = 0.35f});
    }
    if (ZARN_Device::TestMode()) {
        Log::Info("[ZARN_CAN] thuong binh {} -> boss {}{}", unitId, bossId,
                  broke ? " PHA CHIEU" : " khung");
        if (broke) {
            Photograph("can", totals.canBreakShown, 0.1f, kMostBreakShots);
        }
    }
}

std::string UltName(int kind) {
    switch (kind) {
        case StrikeMarks::kCleave:
            return InLanguage("BLOOD MOON CLEAVE!", "HUYẾT NGUYỆT TRẢM!");
        case StrikeMarks::kThunder:
            return InLanguage("THUNDER OF VAJRA!", "LÔI ÂM CHẤN THẾ!");
        default:
            return InLanguage("FROST LOTUS PRISON!", "BĂNG LIÊN TỎA ĐỊA!");
    }
}

}  // namespace Orvessa::Keepwright::BossWarnings
