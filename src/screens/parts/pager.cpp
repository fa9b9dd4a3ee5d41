/*
 * Draws a strip of four paging buttons around a page text and keeps the current and last page
 * number. Clicks end in OpenClansList, which locks the strip and raises `asked`; the strip stays
 * locked until ShowPage is called with the answer.
 */
#include "screens/parts/pager.hpp"

#include "ui/template_parts.hpp"

namespace Orvessa::Keepwright {

void Pager::OnCreated() {
    const auto place = [](int column) {
        return Edges{0, 0, kSize.x, kSize.y}.Column(column, 5, 12);
    };
    const auto add = [&](const char* name, int column, const char* sign, void (Pager::*turn)()) {
        const auto button = Template::AddButton(GetNode(), name, place(column), sign, {.size = 28});
        button->clicked.Connect(this, turn);
        return button;
    };
    _firstButton = add("ButtonFirst", 0, "◀◀", &Pager::OpenClansListFirst);
    _prevButton = add("ButtonPrev", 1, "◀", &Pager::OpenClansListPrev);
    _pageText =
        Template::AddLabel(GetNode(), "Page", place(2), "", {.size = 36, .color = Kit::GOLD});
    _nextButton = add("ButtonNext", 3, "▶", &Pager::OpenClansListNext);
    _lastButton = add("ButtonLast", 4, "▶▶", &Pager::OpenClansListLast);
}

void Pager::OpenClansList(int page) {
    Allow(/*back=*/false, /*onward=*/false);
    asked.Raise(page);
}

void Pager::OpenClansListNext() {
    // On page 7 of 7 this asks for nothing, even when called from elsewhere than the button.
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
    // With rows, page 2 of 7 opens both directions and page 1 of 1 none. A page without rows opens
    // none, whatever its number.
    Allow(hasRows && page != 1, hasRows && page != pagesCount);
    _pageText->SetText(fmt::format("{}/{}", page, pagesCount));
}

void Pager::Allow(bool back, bool onward) {
    _firstButton->interactable = back;
    _prevButton->interactable = back;
    _nextButton->interactable = onward;
    _lastButton->interactable = onward;
}

}  // namespace Orvessa::Keepwright
