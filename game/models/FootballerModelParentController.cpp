#include "game/models/FootballerModelParentController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/Gpu.h"
#include "game/models/FootballerAssets.h"

namespace game {

// A position in the loading queue, which is released when the load has finished or is cancelled.
class FootballerModelParentController::QueueTicket {
public:
    explicit QueueTicket(FootballerModelParentController& parent) : parent(parent) {
        parent.waiting.push_back(this);
    }
    QueueTicket(const QueueTicket&) = delete;
    ~QueueTicket() { std::erase(parent.waiting, this); }

    bool IsNext() const {
        return parent.waiting.front() == this && parent.lastBuild != engine::Time::Frame();
    }

private:
    FootballerModelParentController& parent;
};

void FootballerModelParentController::OnCreated() {
    engine::Model::Preload(SimpleFootballerModelController::Motions);
}

engine::Task<FootballerModelParentController::Model> FootballerModelParentController::Load(
    FootballerAppearance look, Placing placing) {
    const int deletionsBefore = deletions;
    QueueTicket ticket(*this);
    co_await FootballerAssets::Load(this, look);
    co_await engine::Until([&ticket] { return ticket.IsNext(); });
    co_return deletionsBefore == deletions ? Make(look, placing) : nullptr;
}

FootballerModelParentController::Model FootballerModelParentController::Make(const FootballerAppearance& look,
                                                                             const Placing& placing) {
    lastBuild = engine::Time::Frame();
    auto object = engine::SceneObject::New("Footballer", Object());
    object->layer = Object()->layer;
    object->transform.SetLocalPosition(placing.position);
    object->transform.SetLocalEulerAngles(placing.rotation);
    object->transform.SetLocalScale(placing.scale);
    auto model = object->AddComponent<SimpleFootballerModelController>();
    model->Build(look);
    if (!engine::HasGpu()) model->SelfAnimator()->LoopStep = placing.loopStep;
    model->SetAnimation(placing.animation);
    models.push_back(model);
    return model;
}

void FootballerModelParentController::Prepare(const std::vector<FootballerAppearance>& looks) {
    for (const FootballerAppearance& look : looks) StartRoutine(FootballerAssets::Load(this, look));
}

void FootballerModelParentController::AllDeleteIfExist() {
    ++deletions;
    for (const Model& model : models)
        if (model) engine::DestroyNow(model->Object());
    models.clear();
}

REGISTER_COMPONENT(FootballerModelParentController)

}  // namespace game
