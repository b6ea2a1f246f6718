#pragma once
#include <string>

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "game/cards/EmblemView.h"

namespace game {

// A panel that shows the two clubs of the next match, or a message. A loading indicator is shown until the
// content is set.
class HomeMatchPanel : public engine::Component {
public:
    enum class Side { Home, Away };
    struct Club {
        std::string name;  // as entered by its owner
        int emblemId = 0;  // 0: none
        int ovr = 0;       // overall power
        std::string rank;  // empty: not shown
    };

    void ShowMatch(const std::string& title, const std::string& date);
    void ShowClub(Side side, const Club& club);
    void ShowMessage(const std::string& text);

private:
    void Show(bool isMatch);

    engine::Ptr<engine::SceneObject> InfoView, Nothing, Loading;
    engine::Ptr<engine::CanvasGroup> Shown;
    engine::Ptr<engine::Text> Message, Title, Date;
    engine::Ptr<EmblemView> HomeEmblem, AwayEmblem;
    engine::Ptr<engine::Text> HomeName, AwayName, HomeOvr, AwayOvr, HomeRank, AwayRank;

    BOOST_DESCRIBE_CLASS(HomeMatchPanel, (engine::Component), (), (),
                         (InfoView, Nothing, Loading, Shown, Message, Title, Date, HomeEmblem, AwayEmblem,
                          HomeName, AwayName, HomeOvr, AwayOvr, HomeRank, AwayRank))
};

}  // namespace game
