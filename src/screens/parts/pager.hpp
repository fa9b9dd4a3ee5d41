// The paging buttons of a list whose pages come from the server.
#pragma once

#include "engine/ui/controls.hpp"
#include "engine/ui/label.hpp"

namespace Orvessa::Keepwright {

/// First, previous, "2/7", next, last. The buttons are disabled from a question to its answer.
class Pager : public Component {
public:
    static constexpr Vec2 kSize{700, 80};

    /// Raises `asked`.
    void OpenClansList(int page);
    void OpenClansListNext();
    void OpenClansListPrev();
    void OpenClansListFirst() { OpenClansList(1); }
    void OpenClansListLast() { OpenClansList(clansMaxPage); }

    /// Takes an answer. An empty page leaves every button disabled.
    void ShowPage(int page, int pagesCount, bool hasRows);

    Signal<int> asked;
    int clansPage = 1;
    int clansMaxPage = 1;
    Handle<Button> _firstButton, _prevButton, _nextButton, _lastButton;
    Handle<Label> _pageText;

private:
    void OnCreated() override;
    void Allow(bool back, bool onward);
};

}  // namespace Orvessa::Keepwright
