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

    struct Line {
        MatchFootballerInfo info;
        std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult> result;
        int flags = None;
        bool isStarting = true;
    };
    using Players = List<MatchApiReceiveData::UserFootballeGameResult>;
    using Changes = std::vector<MatchApiReceiveData::MatchChangeData>;
    // Returns all participants: starters, then substitutes, both sorted by position from goalkeeper to
    // forward.
    static std::vector<Line> CreateList(const Players& players, const Changes& changes);
    static Line Describe(const std::shared_ptr<MatchApiReceiveData::UserFootballeGameResult>& result,
                         const Changes& changes);

    void Initialize(const Line& entry, bool isOdd);

private:
    void SetActionIcon(int flags);

    engine::Ptr<engine::Text> Name, Pos, Goal, Foul, Rating;
    engine::Ptr<engine::SceneObject> CaptainIcon, MoMIcon;
    engine::Ptr<engine::Image> Ground;
    std::vector<engine::Ptr<engine::Image>> ActionIcons;  // from left to right
    std::vector<engine::SpriteRef> ActionSprites;         // in the order of `iconFlags`

    BOOST_DESCRIBE_CLASS(MatchResultItem, (engine::Component), (), (),
                         (Name, Pos, Goal, Foul, Rating, CaptainIcon, MoMIcon, Ground, ActionIcons,
                          ActionSprites))
};

}  // namespace game
