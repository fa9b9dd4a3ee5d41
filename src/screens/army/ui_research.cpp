#include "screens/army/ui_research.hpp"

#include "base/home/ui_main.hpp"
#include "data/unlocks.hpp"
#include "screens/army/army_layout.hpp"
#include "screens/army/troop_lab.hpp"
#include "session/answers/town.hpp"
#include "stage/room.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::pair<int, const char*> kRefusals[] = {
    {2, "Không đủ Lương thực / Vàng để nâng cấp."},
    {3, "Đang có quân nâng cấp — chờ xong mới nâng tiếp."},
    {4, "Chưa đủ điều kiện: cần học binh pháp và Binh Pháp Viện đủ cấp."},
    {5, "Binh Pháp Viện chỉ nâng cấp quân."},
};

const char* RefusalOf(int response) {
    for (const auto& [code, text] : kRefusals) {
        if (code == response) {
            return text;
        }
    }
    return "Không nâng cấp được lúc này.";
}

template <class Cards>
void RefreshCardOf(const Data::Research& research, const Cards& cards) {
    for (const auto& card : cards) {
        if (research.globalID == Data::ToString(card->id)) {
            card->Initialize();
        }
    }
}

}  // namespace

void UI_Research::Build(Handle<Node> canvas) {
    const ArmyFrame screen = AddArmyFrame(canvas, "Research", "Binh Pháp Viện · Nâng cấp quân");
    UI_Research& panel = *screen.root->Add<UI_Research>();
    panel._elements = screen.elements;
    panel._closeButton = screen.close;
    const Handle<Node> grid = AddCardGrid(
        screen.elements, {.cards = Count(Data::ZARN_TROOP_UNLOCK), .rows = 3, .top = 0.89f});
    for (const Data::ZarnTroopUnlock& rule : Data::ZARN_TROOP_UNLOCK) {
        const std::string name = "UI_ResearchUnit_" + Data::ToString(rule.id);
        panel.units.push_back(AddWidget<UI_ResearchUnit>(grid, name, {}, rule.id));
    }
    screen.close->clicked.Connect(&panel, &UI_Research::Close);
}

void UI_Research::OnCreated() {
    instanse = this;
    ZARN_TroopLab::changed.Connect(this, &UI_Research::ZarnRefresh);
    Answers::researchResponse.Connect(this, &UI_Research::ResearchResponse);
}

void UI_Research::Update() {
    using Stage::View;
    if (Stage::IsShowing(View::Home) && !Stage::room.inWorld &&
        !Stage::AnyShowing({View::Battle, View::Scout, View::WarLayout})) {
        ZARN_TroopLab::Tick();
    } else {
        ZARN_TroopLab::ClearLabFx();
    }
}

void UI_Research::SetStatus(bool status) {
    Show(status);
    if (status) {
        ZARN_TroopLab::Ask(true);
        ZarnRefresh();
        for (const Handle<UI_ResearchSpell>& card : spells) {
            card->Initialize();
        }
    }
}

void UI_Research::Close() {
    SetStatus(false);
    UI_Main::instanse->SetStatus(true);
}

void UI_Research::ZarnRefresh() {
    if (!isActive()) {
        return;
    }
    for (const Handle<UI_ResearchUnit>& card : units) {
        card->Initialize();
    }
}

void UI_Research::ResearchResponse(int response, const std::optional<Data::Research>& research) {
    if (!isActive()) {
        return;
    }
    if (!research) {
        Toast(RefusalOf(response));
    } else if (research->type == Data::ResearchType::unit) {
        RefreshCardOf(*research, units);
    } else {
        RefreshCardOf(*research, spells);
    }
}

}  // namespace Orvessa::Keepwright
