#pragma once
#include <string>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"

namespace game {

// A panel that shows the two clubs of the next match, or a message if there is no match. Shows a loading
// indicator until ShowMatch or ShowMessage is called.
class HomeMatchPanel : public engine::Component {
public:
    enum class Side { Home, Away };
    struct Club {
        std::string name;  // the club's name, chosen by a player; may contain markup tags (see EscapeTags)
        int emblemId = 0;  // 0: no emblem
        int ovr = 0;       // the club's overall power
        std::string rank;  // text for the rank in the group; empty: not displayed
    };

    void ShowMatch(const std::string& title, const std::string& date);
    void ShowClub(Side side, const Club& club);
    void ShowMessage(const std::string& text);

private:
    void Show(const engine::Ptr<engine::SceneObject>& view);

    engine::Ptr<engine::SceneObject> InfoView, Nothing, Loading;  // the match, the message, the indicator
    engine::Ptr<engine::CanvasGroup> Content;
    engine::Ptr<engine::Text> Message, Title, Date;
    engine::Ptr<EmblemView> HomeEmblem, AwayEmblem;
    engine::Ptr<engine::Text> HomeName, AwayName, HomeOvr, AwayOvr, HomeRank, AwayRank;

    BOOST_DESCRIBE_CLASS(HomeMatchPanel, (engine::Component), (), (),
                         (InfoView, Nothing, Loading, Content, Message, Title, Date, HomeEmblem, AwayEmblem,
                          HomeName, AwayName, HomeOvr, AwayOvr, HomeRank, AwayRank))
};

}  // namespace game
