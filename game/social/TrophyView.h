#pragma once
#include "engine/ui/Image.h"
#include "game/social/ClubAchievements.h"

namespace game {

// A cup or a medal of a division; one that hasn't been won is a silhouette.
class TrophyView : public engine::Component {
public:
    void SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette = false);
    void Show(int division, std::optional<ClubAchievements::Trophy> trophy);  // or nothing

private:
    std::vector<engine::SpriteRef> Cups, Medals;  // by division, from C on

    BOOST_DESCRIBE_CLASS(TrophyView, (engine::Component), (), (), (Cups, Medals))
};

}  // namespace game
