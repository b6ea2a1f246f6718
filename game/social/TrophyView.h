#pragma once
#include "engine/ui/Image.h"
#include "game/social/ClubAchievements.h"

namespace game {

// An image of a division's cup or medal. Trophies that the club hasn't won are displayed as silhouettes.
class TrophyView : public engine::Component {
public:
    void SetUp(int division, ClubAchievements::Trophy trophy, bool isSilhouette = false);
    // Displays a trophy that the club has won, or hides the image if `trophy` has no value.
    void Show(int division, std::optional<ClubAchievements::Trophy> trophy);

private:
    std::vector<engine::SpriteRef> Cups, Medals;  // one sprite for each division, starting with division C

    BOOST_DESCRIBE_CLASS(TrophyView, (engine::Component), (), (), (Cups, Medals))
};

}  // namespace game
