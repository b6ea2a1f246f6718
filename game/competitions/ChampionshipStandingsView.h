#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/competitions/ChampionshipStandingsItem.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// A table that is hidden until its tab is selected. It then scrolls to the row of the player's club, and the
// rows slide in.
class ChampionshipStandingsView : public engine::Component {
public:
    void Open();
    void Close();  // also cancels the opening animation

    void SetNothingText(const std::string& text) { List->GetNothingText()->SetText(text); }

    // Fills the table. Must be called only once. `Item` is the component class of the row prefab.
    template <class Item, class Data>
    void CreateList(const std::vector<Data>& entries) {
        rowCount = static_cast<int>(entries.size());
        List->Show(ListItemPrefab, entries.size(), [&](int index, RowListSet::ObjectPtr row) {
            const Data& entry = entries[static_cast<std::size_t>(index)];
            auto item = row->Get<Item>();
            item->StartRoutine(item->SetUp(entry));
            item->SetStripe(index % 2 != 0);
            if (entry.IsMine && ownRow < 0) ownRow = index;
        });
    }

    void OnCreated() override { Close(); }

private:
    void SetEnable(bool isEnable);
    engine::Routine Setup();  // shows the table and animates its rows

    engine::Ptr<RowListSet> List;
    std::string ListItemPrefab;  // path of the row prefab

    int rowCount = 0;
    int ownRow = -1;  // first row that belongs to the player's club; -1: none
    engine::RoutineHandle opening;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsView, (engine::Component), (), (), (List, ListItemPrefab))
};

// The tabs of the standings. Shows the table of the selected tab as soon as all tables have been filled.
class ChampionshipStandingsTabs : public engine::Component {
public:
    void ShowSelectedTable();  // call this when all tables have been filled
    void OnChangedToggle(engine::Ptr<SwitchSet> tabs);

private:
    std::vector<engine::Ptr<ChampionshipStandingsView>> Views;  // one table per tab

    std::size_t selectedTab = 0;
    bool areTablesFilled = false;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsTabs, (engine::Component), (OnChangedToggle), (), (Views))
};

// Shows the best eleven, with the most valuable player and the top scorer alongside.
class ChampionshipStandingsFootballerView : public ChampionshipStandingsView {
public:
    void Initialze(const ChampionshipStandingFootballerAPIHelper& footballers);

private:
    using TextPtr = engine::Ptr<engine::Text>;

    // A panel that shows the winner of an award: the most valuable player or the top scorer.
    struct FeaturedFootballer {
        engine::Ptr<engine::SceneObject> Box;  // root of the panel; hidden if nobody has won the award
        engine::Ptr<FootballerIcon> Card;
        engine::Ptr<ChampionshipStandingsFootballerItem> Club;

        void Show(const std::vector<ChampionshipStandingsFootballerItemData>& footballers) const;
        BOOST_DESCRIBE_CLASS(FeaturedFootballer, (), (Box, Card, Club), (), ())
    };
    FeaturedFootballer Mvp, TopScorer;
    TextPtr OtherCount;  // number of other footballers tied with the top scorer

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsFootballerView, (ChampionshipStandingsView), (), (),
                         (Mvp, TopScorer, OtherCount))
};

}  // namespace game
