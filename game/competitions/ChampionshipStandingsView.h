#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/competitions/ChampionshipStandingsItem.h"
#include "game/ui/lists/RowListSet.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// A table behind a tab: hidden until its tab opens it; then its lines come in, the player's own in sight.
class ChampionshipStandingsView : public engine::Component {
public:
    void Open();
    void Close();  // also one that is still opening

    void SetNothingText(const std::string& text) { List->GetNothingText()->SetText(text); }

    // Once. Item is the component of the line's prefab.
    template <class Item, class Data>
    void CreateList(const std::vector<Data>& lines) {
        count = static_cast<int>(lines.size());
        List->Show(ListItemPrefab, lines.size(), [&](int index, RowListSet::ObjectPtr row) {
            const Data& line = lines[static_cast<std::size_t>(index)];
            auto item = row->Get<Item>();
            item->StartRoutine(item->SetUp(line));
            item->SetStripe(index % 2 != 0);
            if (line.IsMine && ownLine < 0) ownLine = index;
        });
    }

    void OnCreated() override { Close(); }

private:
    void SetEnable(bool isEnable);
    engine::Routine Setup();

    engine::Ptr<RowListSet> List;
    std::string ListItemPrefab;  // its path

    int count = 0, ownLine = -1;
    engine::RoutineHandle opening;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsView, (engine::Component), (), (), (List, ListItemPrefab))
};

// The tables of a screen, one at a time: that of the chosen tab, once all are filled.
class ChampionshipStandingsTabs : public engine::Component {
public:
    void Show();  // they are filled
    void OnChangedToggle(engine::Ptr<SwitchSet> tabs);

private:
    std::vector<engine::Ptr<ChampionshipStandingsView>> Views;  // by tab

    std::size_t current = 0;
    bool isFilled = false;

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsTabs, (engine::Component), (OnChangedToggle), (), (Views))
};

// The best eleven, with the most valuable player and the top scorer beside it.
class ChampionshipStandingsFootballerView : public ChampionshipStandingsView {
public:
    void Initialze(const ChampionshipStandingFootballerAPIHelper& footballers);

private:
    using TextPtr = engine::Ptr<engine::Text>;

    // One of the two whom it shows apart.
    struct Hero {
        engine::Ptr<engine::SceneObject> Box;  // gone when there is none
        engine::Ptr<FootballerIcon> Card;
        engine::Ptr<ChampionshipStandingsFootballerItem> Club;

        void Show(const std::vector<ChampionshipStandingsFootballerItemData>& footballers) const;
        BOOST_DESCRIBE_CLASS(Hero, (), (Box, Card, Club), (), ())
    };
    Hero Mvp, TopScorer;
    TextPtr OtherCount;  // of those level with the top scorer

    BOOST_DESCRIBE_CLASS(ChampionshipStandingsFootballerView, (ChampionshipStandingsView), (), (),
                         (Mvp, TopScorer, OtherCount))
};

}  // namespace game
