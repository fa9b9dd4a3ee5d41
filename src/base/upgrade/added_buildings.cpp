/*
 * Looks up what a kind of building can show and open, makes templates and shop entries for the
 * added kinds, and carries out what the player asks of a building. One table, read through RowOf,
 * ties a kind to its placeholder look and its screen. Templates are copied once and kept in
 * file-level state. Removing a wall and cancelling a build close the options bar, ask for
 * confirmation and only then send a request, while a turn changes the local record first and sends
 * it afterwards.
 */
#include "base/upgrade/added_buildings.hpp"

#include <algorithm>
#include <map>

#include "base/hooks.hpp"
#include "base/ui_building_options.hpp"
#include "base/upgrade/progression.hpp"
#include "core/log.hpp"
#include "data/building_limits.hpp"
#include "session/slice_client.hpp"
#include "ui/dialogs/confirm_box.hpp"
#include "ui/hooks.hpp"

namespace Orvessa::Keepwright {
namespace {

using Data::BuildingID;
using enum Data::BuildingID;

struct Kind {
    BuildingID id;
    std::string_view visual{};
    // The hook's address rather than its value, so Open calls whatever is set there at that
    // moment; null for a kind without a screen.
    const Hook<void()>* screen = nullptr;
};

const Kind kKinds[] = {
    {voduong, "TEMP_VY_BUILDING_VODUONG", &UpgradeHooks::openSect},
    {tangkinh, "TEMP_VY_BUILDING_TANGKINH", &UpgradeHooks::openTangKinh},
    {donthu, "TEMP_VY_BUILDING_DONTHU", &UpgradeHooks::openArmy},
    {.id = cho, .screen = &UpgradeHooks::openMarket},
    {.id = townhall, .screen = &UpgradeHooks::openSect},
    {.id = armycamp, .screen = &UpgradeHooks::openArmy},
    {.id = barracks, .screen = &UpgradeHooks::openArmy},
};

// An unlisted kind gets a row with only its id set, so callers can read an empty visual or a null
// screen without testing for a missing row.
Kind RowOf(BuildingID id) {
    const auto* row = std::ranges::find(kKinds, id, &Kind::id);
    return row != std::end(kKinds) ? *row : Kind{.id = id};
}

Handle<Node> holder;
std::map<BuildingID, Handle<Building>> templates;

Handle<Building> CopyAs(const Building& source, BuildingID kind) {
    // The holder is inactive, so the templates under it stay out of the running scene. It has to
    // outlive scene changes because the handles in templates point at its children.
    if (!holder) {
        holder = Node::Create("~ZARN_BuildingTemplates");
        holder->SetActive(false);
        holder->KeepAcrossScenes();
    }
    const Handle<Node> copy = source.GetNode()->Copy(holder);
    copy->SetName(fmt::format("ZARN_{}", Data::ToString(kind)));
    copy->Get<Building>()->id = kind;
    return copy->Get<Building>();
}

void CloseOptions() {
    if (UI_BuildingOptions::instanse) {
        UI_BuildingOptions::instanse->SetStatus(false);
    }
}

}  // namespace

bool ZARN_Buildings::IsZarn(BuildingID kind) {
    return std::ranges::count(IDS, kind) > 0;
}

std::string ZARN_Buildings::Visual(BuildingID kind) {
    return std::string(RowOf(kind).visual);
}

Ref<Sprite> ZARN_Buildings::OwnIcon(BuildingID kind) {
    return kind == cho ? ZARN_Art::U("ui2_mk_cho") : nullptr;
}

Ref<Sprite> ZARN_Buildings::Icon(BuildingID kind) {
    return IsZarn(kind) ? UiHooks::visualTierIcon(kind, 1) : nullptr;
}

Handle<Building> ZARN_Buildings::Template(std::span<const Handle<Building>> prefabs,
                                          BuildingID kind) {
    Handle<Building>& kept = templates[kind];
    // The order is a preference: the first source found fills kept, and later passes then do
    // nothing. If none is found, kept stays empty and the next call searches again.
    for (const BuildingID sourceKind : {laboratory, spellfactory, barracks}) {
        const auto source = std::ranges::find(prefabs, sourceKind,
                                              [](Handle<Building> prefab) { return prefab->id; });
        if (!kept && source != prefabs.end()) {
            kept = CopyAs(**source, kind);
        }
    }
    return kept;
}

std::vector<BuildingID> ZARN_Buildings::ExtendShop(std::vector<BuildingID> kinds) {
    for (const BuildingID added : IDS) {
        if (std::ranges::count(kinds, added) == 0) {
            kinds.push_back(added);
        }
    }
    return kinds;
}

std::string ZARN_Buildings::Fallback(BuildingID kind) {
    if (kind == barracks && Progress::Count(armycamp) == 0 && Progress::Count(donthu) == 0) {
        return "Quân Đội";
    }
    return kind == townhall && Progress::Count(voduong) == 0 ? "Môn Phái" : "";
}

bool ZARN_Buildings::CanOpen(BuildingID kind) {
    return RowOf(kind).screen != nullptr;
}

void ZARN_Buildings::Open(BuildingID kind) {
    if (CanOpen(kind)) {
        CloseOptions();
        (*RowOf(kind).screen)();
    }
}

void ZARN_Buildings::RotateBuilding(Handle<Building> building) {
    constexpr int kSides = 4;
    if (!building) {
        return;
    }
    Data::Building& record = building->data();
    // zarnRot holds the side plus one, which leaves 0 for a side not yet set; the hook then tells
    // the side. With zarnRot 4 the side is 3, turned is (3 + 1) % 4 = 0, and 1 is stored.
    const int side =
        record.zarnRot >= 1 ? record.zarnRot - 1 : UpgradeHooks::doorSideOf(building).value_or(0);
    const int turned = (side + 1) % kSides;
    // At once, so that the next tap turns it further before the server has answered.
    record.zarnRot = turned + 1;
    building->lastTurn = Clock::Steady();
    ZARN_SliceClient::Rotate(record.databaseID, record.zarnRot);
    Log::Info("[ZARN] XOAY {} #{} canh cua {} -> {}", Data::ToString(building->id),
              record.databaseID, side, turned);
}

void ZARN_Buildings::AskRemoveWall(std::int64_t databaseID) {
    CloseOptions();
    const int walls = Progress::Count(wall);
    const int cap = Data::ZarnWallCap(Progress::TownHallLevel());
    const std::string body =
        fmt::format("Tháo 1 ô tường này? Không hoàn lại tài nguyên.\nTường: {} / {} → {} / {}",
                    walls, cap, walls - 1, cap);
    // The id is captured by value, since the player may answer after this function has returned.
    ConfirmBox::Confirm("THÁO TƯỜNG", body, "Tháo",
                        [databaseID] { ZARN_SliceClient::RemoveWall(databaseID); });
}

void ZARN_Buildings::AskCancelBuild(std::int64_t databaseID, bool isNew) {
    CloseOptions();
    // isNew only picks the wording; the request sent is the same for a new building and an
    // upgrade.
    std::string body =
        isNew ? "Huỷ xây công trình này?" : "Huỷ nâng cấp? Công trình giữ cấp hiện tại.";
    body += "\nHoàn lại toàn bộ tài nguyên đã trả (nếu kho còn chỗ). Thợ xây được rảnh ngay.";
    ConfirmBox::Confirm(
        isNew ? "HUỶ XÂY" : "HUỶ NÂNG CẤP", body, "Huỷ",
        [databaseID] { ZARN_SliceClient::CancelBuild(databaseID); }, "Xây tiếp");
}

}  // namespace Orvessa::Keepwright
