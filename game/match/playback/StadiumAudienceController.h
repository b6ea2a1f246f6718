#pragma once
#include <string>

#include "game/match/playback/StadiumParts.h"

namespace game {

// Applies club colours to supporters and flags, and images to flags and advertising boards.
class StadiumAudienceController : public engine::Component {
public:
    static void SetColor(engine::Color color, const StadiumParts::Renderers& renderers);
    // Uses white if the colour code is invalid.
    static void SetColor(const std::string& colorCode, const StadiumParts::Renderers& renderers);
    static void SetImage(engine::TextureRef image, const StadiumParts::Renderers& renderers);

private:
    BOOST_DESCRIBE_CLASS(StadiumAudienceController, (engine::Component), (), (), ())
};

}  // namespace game
