#pragma once
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/match/playback/MatchFootballerInfo.h"
#include "game/net/MatchCommonData.h"

namespace game {

// A row of the result list: the statistics of one footballer.
class MatchResultItem : public engine::Component {
public:
    // Events of the match that are shown as icons. Entry: came on as a substitute. Leave: was substituted or
    // sent off. Damage: was injured.
    enum ActionIconFlags {
        None = 0,
        Entry = 1,
        Leave = 2,
        EntryLeave = 3,
        Yellow = 4,
        Red = 8,
        YellowRed = 12,
        Damage = 16
    };

    struct RowData {
        MatchFootballerInfo info;
        std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult> result;
        int flags = None;  // substitutions, cards and injuries, as ActionIconFlags
        bool isStarting = true;
    };
    using Players = List<MatchApiReceiveData::UserFootballeGameResult>;
    using Changes = std::vector<MatchApiReceiveData::MatchChangeData>;
    // Returns the rows for all footballers who took part in the match: starters, then substitutes, both
    // sorted by position from goalkeeper to forward.
    static std::vector<RowData> CreateList(const Players& players, const Changes& changes);
    static RowData CreateRow(const std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult>& result,
                             const Changes& changes);

    void Initialize(const RowData& data, bool isOdd);

private:
    void SetActionIcon(int flags);

    engine::Ptr<engine::Text> Name, Pos, Goal, Foul, Rating;
    engine::Ptr<engine::SceneObject> CaptainIcon, MoMIcon;
    engine::Ptr<engine::Image> Ground;
    std::vector<engine::Ptr<engine::Image>> ActionIcons;  // display the event icons, from left to right
    // The sprites of all event icons, in the order of `iconFlags` in the .cpp file.
    std::vector<engine::SpriteRef> ActionSprites;

    BOOST_DESCRIBE_CLASS(MatchResultItem, (engine::Component), (), (),
                         (Name, Pos, Goal, Foul, Rating, CaptainIcon, MoMIcon, Ground, ActionIcons,
                          ActionSprites))
};

}  // namespace game
