#pragma once
#include <deque>
#include <string>
#include <vector>

#include "game/models/SimpleFootballerModelController.h"

namespace game {

// Creates and owns the footballer models of a screen. The assets of all requested models are loaded in
// parallel. The models are then created in the order of the requests, one per frame, so a whole squad doesn't
// cause a stutter.
class FootballerModelParentController : public engine::Component {
public:
    using Model = engine::Ptr<SimpleFootballerModelController>;

    static constexpr const char* DefaultAnimationName = "idle_06_r";

    struct Placement {
        glm::vec3 position{0};
        glm::vec3 rotation{0};
        float scale = 1;
        std::string animation = DefaultAnimationName;
        // Time between pose updates of an idle animation on devices without a GPU, in seconds. 0: every
        // frame.
        float loopStep = 0;
        bool isLarge = false;  // uses more triangles, for models that fill the screen
    };
    engine::Task<Model> Load(FootballerAppearance appearance, Placement placement);
    engine::Task<Model> Load(FootballerAppearance appearance) {
        return Load(std::move(appearance), Placement{});
    }
    // Starts loading the assets of several models in parallel. Call this before you request the models one
    // after another.
    void PreloadAssets(const std::vector<FootballerAppearance>& appearances);

    bool IsLoading() const { return !loadingQueue.empty(); }
    void AllDeleteIfExist();  // deletes all models; pending calls to Load return null

    const std::vector<Model>& ModelControllerList() const { return models; }

    void OnCreated() override;

private:
    class QueueTicket;
    Model CreateModel(const FootballerAppearance& appearance, const Placement& placement);

    std::vector<Model> models;
    std::deque<const QueueTicket*> loadingQueue;
    std::uint64_t lastCreationFrame = 0;  // frame when the last model was created
    // Number of calls to AllDeleteIfExist. If it changes while Load is waiting, Load returns null.
    int deletionCount = 0;

    BOOST_DESCRIBE_CLASS(FootballerModelParentController, (engine::Component), (), (), (models))
};

}  // namespace game
