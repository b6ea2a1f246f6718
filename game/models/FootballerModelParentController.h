#pragma once
#include <string>
#include <vector>

#include "game/models/SimpleFootballerModelController.h"

namespace game {

// Where a screen's figures live. They are built one a frame, in the order in which they were asked for, so
// that a whole squad never holds up the game.
class FootballerModelParentController : public engine::Component {
public:
    using Model = engine::Ptr<SimpleFootballerModelController>;

    static constexpr const char* DefaultAnimationName = "idle_06_r";

    struct Placing {
        glm::vec3 position{0};
        glm::vec3 rotation{0};
        float scale = 1;
        std::string animation = DefaultAnimationName;
    };
    engine::Answer<Model> Load(FootballerLook look, Placing placing);
    engine::Answer<Model> Load(FootballerLook look) { return Load(std::move(look), Placing{}); }
    void AllDeleteIfExist();  // those asked for, too: they come as none

    const std::vector<Model>& ModelControllerList() const { return models; }

private:
    std::vector<Model> models;
    std::uint64_t lastBuild = 0;  // frame
    int emptied = 0;              // so often

    BOOST_DESCRIBE_CLASS(FootballerModelParentController, (engine::Component), (), (), (models))
};

}  // namespace game
