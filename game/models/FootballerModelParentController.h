#pragma once
#include <deque>
#include <string>
#include <vector>

#include "game/models/SimpleFootballerModelController.h"

namespace game {

// Where a screen's figures live. What they wear is loaded for all that were asked for, then they are built,
// one a frame and in the order in which they were asked for, so that a whole squad never holds up the game.
class FootballerModelParentController : public engine::Component {
public:
    using Model = engine::Ptr<SimpleFootballerModelController>;

    static constexpr const char* DefaultAnimationName = "idle_06_r";

    struct Placing {
        glm::vec3 position{0};
        glm::vec3 rotation{0};
        float scale = 1;
        std::string animation = DefaultAnimationName;
        // Of who only stands and breathes, where no graphics card draws him: see engine::Animator.
        float loopStep = 0;
    };
    engine::Answer<Model> Load(FootballerLook look, Placing placing);
    engine::Answer<Model> Load(FootballerLook look) { return Load(std::move(look), Placing{}); }
    // For who loads many, one after the other: gets what all of them wear meanwhile.
    void Prepare(const std::vector<FootballerLook>& looks);

    bool IsLoading() const { return !waiting.empty(); }
    void AllDeleteIfExist();  // those asked for, too: they come as none

    const std::vector<Model>& ModelControllerList() const { return models; }

    void OnCreated() override;

private:
    class Turn;
    Model Make(const FootballerLook& look, const Placing& placing);

    std::vector<Model> models;
    std::deque<const Turn*> waiting;
    std::uint64_t lastBuild = 0;  // frame
    int emptied = 0;              // so often

    BOOST_DESCRIBE_CLASS(FootballerModelParentController, (engine::Component), (), (), (models))
};

}  // namespace game
