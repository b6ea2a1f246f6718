#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

// Shows both clubs of a match: emblems, names and, if the panel has labels for them, overall ratings (OVR).
// `home` refers to the left club.
class MatchTeamView : public engine::Component {
public:
    void Initialze(engine::SpriteRef homeEmblem, engine::SpriteRef awayEmblem, const std::string& homeName,
                   const std::string& awayName, int homeOVR = 0, int awayOVR = 0);

private:
    engine::Ptr<engine::Text> HomeNameText, AwayNameText, HomeOVRText, AwayOVRText;
    engine::Ptr<engine::Image> HomeEmblemImage, AwayEmblemImage;

    BOOST_DESCRIBE_CLASS(MatchTeamView, (engine::Component), (), (),
                         (HomeNameText, AwayNameText, HomeOVRText, AwayOVRText, HomeEmblemImage,
                          AwayEmblemImage))
};

}  // namespace game
