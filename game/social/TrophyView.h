#pragma once
#include "engine/ui/Image.h"
#include "game/social/ClubAchievements.h"

namespace game {

// A cup or medal of a division. Displayed as a silhouette if the club hasn't won it.
class TrophyView : public engine::Component {
public:
    void SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette = false);
    void Show(int division, std::optional<ClubAchievements::Trophy> trophy);  // hidden if there is no trophy

private:
    std::vector<engine::SpriteRef> Cups, Medals;  // one for each division, starting with C

    BOOST_DESCRIBE_CLASS(TrophyView, (engine::Component), (), (), (Cups, Medals))
};

}  // namespace game
