#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/core/DateTime.h"

namespace game {

// Displays what the squad is for: the next match, the time left for changing the squad, or the club's rank.
class SquadClubUI : public engine::Component {
public:
    void SettingItemsForChallenge(const std::string& stage, const std::string& match);
    void SettingItemsForChampionship(const std::string& nextMatchTime);  // server time; empty if unknown
    void SettingItemsForProfile(int rank, int ranking);
    void ShowNote(const std::string& text);

    // Returns true between the deadline for changes, shortly before a championship match, and kick-off.
    // During this time, the server doesn't accept changes.
    bool IsPassPossibleSaveNextChampionMatch() const;
    engine::Action<> CountTextChangedAction;  // called at the deadline and at kick-off

    void OnFrame() override;

private:
    void Show(const std::string& label, const std::string& value);
    std::string TimeLeft() const;

    engine::Ptr<engine::Text> Label, Value, Note;
    engine::Ptr<ChampionshipBadgeImageHelper> CSRankBadgeImage;

    std::optional<DateTime> deadline, kickOff;  // if deadline is set, kickOff is, too
    bool isClosed = false;

    BOOST_DESCRIBE_CLASS(SquadClubUI, (engine::Component), (CountTextChangedAction), (),
                         (Label, Value, Note, CSRankBadgeImage))
};

}  // namespace game
