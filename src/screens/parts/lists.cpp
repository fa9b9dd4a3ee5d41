/*
 * Builds the page strip of a list and the small widgets that show a player or a clan. Paging runs
 * in a circle: a click reaches one of the turning methods, OpenClansList disables all four buttons
 * and raises `asked`, and ShowPage later stores the answer and enables the directions that still
 * lead somewhere. The widget functions mostly return an empty label, which the caller fills once
 * its data is there.
 */
#include "screens/parts/lists.hpp"

#include "data/player_text.hpp"
#include "engine/text/rich_text.hpp"
#include "services/language/i18n.hpp"
#include "services/language/i18n_runner.hpp"
#include "ui/toast.hpp"

namespace Orvessa::Keepwright {
using namespace Template;

void Pager::OnCreated() {
    const auto place = [](int column) {
        return Edges{0, 0, kSize.x, kSize.y}.Column(column, 5, 12);
    };
    const auto add = [&](const char* name, int column, const char* sign, void (Pager::*turn)()) {
        const auto button = Template::AddButton(GetNode(), name, place(column), sign, {.size = 28});
        button->clicked.Connect(this, turn);
        button->repeats = true;
        return button;
    };
    _firstButton = add("ButtonFirst", 0, "◀◀", &Pager::OpenClansListFirst);
    _prevButton = add("ButtonPrev", 1, "◀", &Pager::OpenClansListPrev);
    _pageText =
        Template::AddLabel(GetNode(), "Page", place(2), "", {.size = 36, .color = Kit::GOLD});
    _nextButton = add("ButtonNext", 3, "▶", &Pager::OpenClansListNext);
    _lastButton = add("ButtonLast", 4, "▶▶", &Pager::OpenClansListLast);
    for (const Handle<Button>& back : {_firstButton, _prevButton}) {
        back->refused.Connect(this, [this] {
            // The buttons are also disabled while a question is out, so the page number decides
            // whether the toast would be true: on page 3 of 7 nothing is said.
            if (clansPage <= 1) {
                Toast("Đây là trang đầu.");
            }
        });
    }
    for (const Handle<Button>& onward : {_nextButton, _lastButton}) {
        onward->refused.Connect(this, [this] {
            if (clansPage >= clansMaxPage) {
                Toast("Đây là trang cuối.");
            }
        });
    }
}

void Pager::OpenClansList(int page) {
    // Disabling comes before the signal. A listener that answered at once through ShowPage would
    // otherwise have its buttons disabled again.
    Allow(/*back=*/false, /*onward=*/false);
    asked.Raise(page);
}

void Pager::OpenClansListNext() {
    if (clansPage < clansMaxPage) {
        OpenClansList(clansPage + 1);
    }
}

void Pager::OpenClansListPrev() {
    if (clansPage > 1) {
        OpenClansList(clansPage - 1);
    }
}

void Pager::ShowPage(int page, int pagesCount, bool hasRows) {
    clansPage = page;
    clansMaxPage = pagesCount;
    // Page 1 of 7 allows only the onward pair, page 7 of 7 only the back pair, and page 1 of 1
    // neither.
    Allow(hasRows && page != 1, hasRows && page != pagesCount);
    _pageText->SetText(fmt::format("{}/{}", page, pagesCount));
}

void Pager::Allow(bool back, bool onward) {
    _firstButton->interactable = back;
    _prevButton->interactable = back;
    _nextButton->interactable = onward;
    _lastButton->interactable = onward;
}

Handle<Label> AddName(Handle<Node> parent, const Placement& placement, LabelOptions options) {
    // A colour chosen by the caller wins; the ink is for options that name none.
    options.color = options.color.value_or(Palette::INK);
    const Handle<Label> label = AddLabel(parent, "Name", placement, "", options);
    label->SetOverflow(TextOverflow::Ellipsis);
    label->GetNode()->Add<Untranslated>();
    return label;
}

std::string Written(std::string_view encoded) {
    // Decoding has to come first, because tags inside the Base64 could not be recognised by
    // Literal.
    return Literal(Data::DecodeString(encoded));
}

Handle<Label> AddMedal(Handle<Node> parent, const Placement& placement) {
    const Handle<Node> medal = AddIcon(parent, "Image", placement, Art("ZARN_UI2/ui2_medal"));
    // The number is a child of the icon and leaves 14% free on every side, so on a medal 100 wide
    // it spans 14 to 86.
    return AddLabel(medal, "Text", Fractions(Vec2(0.14f), Vec2(0.86f)), "",
                    {.size = 34, .color = Kit::GOLD, .outlined = true});
}

Handle<Label> AddTrophies(Handle<Node> parent, const Placement& placement) {
    const CostTag tag = AddCostTag(parent, "Trophie", placement, Art("ZARN_UI2/ui2_hud_seal"));
    // From here on the seal must be looked up as "Background"; the name "Image" belongs to it only
    // inside AddCostTag.
    tag.root->Find("Image")->SetName("Background");
    return tag.text;
}

Handle<Label> AddLevel(Handle<Node> parent, const Placement& placement) {
    const Handle<Node> level = AddRect(parent, "Level", placement);
    // The caption ends at 52% and the number starts at 58%, aligned towards each other, so the gap
    // stays the same however long the number is.
    AddLabel(level, "Caption", Fractions({0, 0}, {0.52f, 1}), "Cấp",
             {.size = 28, .align = TextAlign::Right, .color = Palette::DIM});
    return AddLabel(level, "Text", Fractions({0.58f, 0}, {1, 1}), "",
                    {.size = 32, .align = TextAlign::Left, .color = Palette::INK});
}

Handle<Node> AddEmptyNote(Handle<Node> parent, std::string_view text) {
    const Handle<Node> note =
        AddLabel(parent, "Empty", Centered({1000, 80}), text, {.size = 34, .color = Palette::DIM});
    note->SetActive(false);
    return note;
}

void ShowNumber(Handle<Label> label, int number) {
    label->SetText(WrittenNumber(number));
}

}  // namespace Orvessa::Keepwright
