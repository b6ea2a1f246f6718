#pragma once
#include <string>

#include "game/match/playback/StadiumParts.h"

namespace game {

// Dresses supporters and flags in the colours of their clubs, and hangs up pictures.
class StadiumAudienceController : public engine::Component {
public:
    static void SetColor(engine::Color color, const StadiumParts::Renderers& renderers);
    static void SetColor(const std::string& colorCode, const StadiumParts::Renderers& renderers);
    static void SetPicture(engine::TextureRef picture, const StadiumParts::Renderers& renderers);

private:
    BOOST_DESCRIBE_CLASS(StadiumAudienceController, (engine::Component), (), (), ())
};

}  // namespace game
