#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {

// Buttons that open the first, previous, next or last page of a list. A page has 25 rows.
class PagerSet : public engine::Component {
public:
    static constexpr int MinPage = 1, ViewMinPage = 1, ViewMaxPage = 99;
    using ChangedDelegate = engine::Event<engine::Ptr<PagerSet>>;

    // Displays the current page of a list that has `total` rows. Doesn't invoke OnValueChanged.
    void SetRowListPage(int current, int total);
    int GetCurrentPage() const { return CurrentPage; }
    int GetPageCount() const { return MaxPage - MinPage + 1; }
    static int CalcMaxPage(int total);  // returns the last page of a list that has `total` rows
    // Sets the listener that is called when the current page changes. Replaces the previous listener.
    void SetChanged(engine::Action<engine::Ptr<PagerSet>> listener);
    void UpdatePage(int current);  // opens a page, and invokes OnValueChanged if it wasn't open already
    void UpdateComponent();        // displays the page number, and enables or disables the buttons

    // Click handlers for the four buttons, bound in the prefab.
    void OnMinButton() { UpdatePage(MinPage); }
    void OnDecButton() { UpdatePage(CurrentPage - 1); }
    void OnIncButton() { UpdatePage(CurrentPage + 1); }
    void OnMaxButton() { UpdatePage(MaxPage); }

    ChangedDelegate OnValueChanged;

    void OnFirstFrame() override { UpdateComponent(); }

private:
    engine::Ptr<engine::Text> PageText;
    engine::Ptr<engine::Button> MinButton, MaxButton, DecButton, IncButton;
    int CurrentPage = MinPage, MaxPage = MinPage;

    BOOST_DESCRIBE_CLASS(PagerSet, (engine::Component),
                         (OnMinButton, OnDecButton, OnIncButton, OnMaxButton, OnValueChanged), (),
                         (PageText, MinButton, MaxButton, DecButton, IncButton))
};

}  // namespace game
