#pragma once
#include <optional>

#include "engine/core/Action.h"
#include "engine/ui/Image.h"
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

    // Returns true if the deadline for changes to the squad has passed. From then on, it can't be saved.
    bool IsPassPossibleSaveNextChampionMatch() const;
    engine::Action<> CountTextChangedAction;  // called when the deadline passes

    void OnFrame() override;

private:
    void Show(const std::string& label, const std::string& value);
    std::string TimeLeft() const;

    engine::Ptr<engine::Text> Label, Value, Note;
    engine::Ptr<ChampionshipBadgeImageHelper> CSRankBadgeImage;
    engine::Ptr<engine::Image> BackGround;  // hidden for profiles

    std::optional<DateTime> deadline;  // for changes to the squad before the next match
    bool isClosed = false;             // true if the deadline has passed

    BOOST_DESCRIBE_CLASS(SquadClubUI, (engine::Component), (CountTextChangedAction), (),
                         (Label, Value, Note, CSRankBadgeImage, BackGround))
};

}  // namespace game
