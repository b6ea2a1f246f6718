#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/core/DateTime.h"

namespace game {

// A panel on the squad screen. Depending on the type of squad, it displays the selected challenge match, the
// time left for changes before the next championship match, or the club's rank.
class SquadClubUI : public engine::Component {
public:
    void SettingItemsForChallenge(const std::string& stage, const std::string& match);
    // Displays the time left for changes to the squad. `nextMatchTime` is in server time, or empty if
    // unknown.
    void SettingItemsForChampionship(const std::string& nextMatchTime);
    // Displays the club's division (`rank`) and its place there (`ranking`; less than 1 if it has none).
    void SettingItemsForProfile(int rank, int ranking);
    void ShowNote(const std::string& text);

    // Returns true if the deadline for changes to the squad has passed, but the next championship match
    // hasn't kicked off yet. During this time, the server refuses to save the squad.
    bool IsPassPossibleSaveNextChampionMatch() const;
    engine::Action<> CountTextChangedAction;  // called when the squad deadline passes, and again at kick-off

    void OnFrame() override;

private:
    void Show(const std::string& label, const std::string& value);
    std::string TimeLeft() const;

    engine::Ptr<engine::Text> Label, Value, Note;
    engine::Ptr<ChampionshipBadgeImageHelper> CSRankBadgeImage;

    // Deadline for changing the squad, and kick-off of the next match.
    std::optional<DateTime> deadline, kickOff;
    bool isClosed = false;  // true if the squad can't be changed at the moment

    BOOST_DESCRIBE_CLASS(SquadClubUI, (engine::Component), (CountTextChangedAction), (),
                         (Label, Value, Note, CSRankBadgeImage))
};

}  // namespace game
