#pragma once
#include <deque>
#include <string>
#include <vector>

#include "game/models/SimpleFootballerModelController.h"

namespace game {

// Creates and owns the footballer models of a screen. The assets of all requested models are loaded in
// parallel. The models are then created in the order of the requests, one per frame, so that a whole squad
// doesn't cause a stutter.
class FootballerModelParentController : public engine::Component {
public:
    using Model = engine::Ptr<SimpleFootballerModelController>;

    static constexpr const char* DefaultAnimationName = "idle_06_r";

    struct Placing {
        glm::vec3 position{0};
        glm::vec3 rotation{0};
        float scale = 1;
        std::string animation = DefaultAnimationName;
        // Animator::LoopStep in software rendering. For models that only play an idle animation.
        float loopStep = 0;
    };
    engine::Task<Model> Load(FootballerAppearance look, Placing placing);
    engine::Task<Model> Load(FootballerAppearance look) { return Load(std::move(look), Placing{}); }
    // Preloads the assets of several models, for callers that wait for each model before they request the
    // next.
    void Prepare(const std::vector<FootballerAppearance>& looks);

    bool IsLoading() const { return !waiting.empty(); }
    void AllDeleteIfExist();  // also cancels pending loads, which then return null

    const std::vector<Model>& ModelControllerList() const { return models; }

    void OnCreated() override;

private:
    class QueueTicket;
    Model Make(const FootballerAppearance& look, const Placing& placing);

    std::vector<Model> models;
    std::deque<const QueueTicket*> waiting;
    std::uint64_t lastBuild = 0;  // frame in which the last model was created
    int deletions = 0;            // number of calls to AllDeleteIfExist

    BOOST_DESCRIBE_CLASS(FootballerModelParentController, (engine::Component), (), (), (models))
};

}  // namespace game
