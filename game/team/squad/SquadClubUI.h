#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/core/DateTime.h"

namespace game {

// What the squad on the screen is for: the match that waits, the time in which it can still be changed, or
// whose club it is.
class SquadClubUI : public engine::Component {
public:
    void SettingItemsForChallenge(const std::string& stage, const std::string& match);
    void SettingItemsForChampionship(const std::string& nextMatchTime);  // as the server tells it, or empty
    void SettingItemsForProfile(int rank, int ranking);
    void ShowNote(const std::string& text);

    // Shortly before a championship match, until it begins, the server takes no changes.
    bool IsPassPossibleSaveNextChampionMatch() const;
    engine::Action<> CountTextChangedAction;  // that time begins, or ends

    void OnFrame() override;

private:
    void Show(const std::string& label, const std::string& value);
    std::string TimeLeft() const;

    engine::Ptr<engine::Text> Label, Value, Note;
    engine::Ptr<ChampionshipBadgeImageHelper> CSRankBadgeImage;

    std::optional<DateTime> deadline, kickOff;  // both or none
    bool isClosed = false;

    BOOST_DESCRIBE_CLASS(SquadClubUI, (engine::Component), (CountTextChangedAction), (),
                         (Label, Value, Note, CSRankBadgeImage))
};

}  // namespace game
