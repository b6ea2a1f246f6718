/*
 * Loads footballer models asynchronously and creates them one at a time. A QueueTicket holds a
 * request's place from before its assets load until Load ends, and IsNext lets a request through
 * when it is at the front and no model has been created in this frame. AllDeleteIfExist changes a
 * counter that waiting requests compare, so they end without creating a model.
 */
#include "game/models/FootballerModelParentController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/Gpu.h"
#include "engine/models/SmoothedMesh.h"
#include "game/models/FootballerAssets.h"

namespace game {

// A position in the queue of requested models. The position is released when the model has been created or
// the request is cancelled.
class FootballerModelParentController::QueueTicket {
public:
    explicit QueueTicket(FootballerModelParentController& parent) : parent(parent) {
        parent.loadingQueue.push_back(this);
    }
    QueueTicket(const QueueTicket&) = delete;
    // Erases by value instead of popping the front, so a ticket can also leave from the middle of
    // the queue.
    ~QueueTicket() { std::erase(parent.loadingQueue, this); }

    bool IsNext() const {
        return parent.loadingQueue.front() == this && parent.lastCreationFrame != engine::Time::Frame();
    }

private:
    FootballerModelParentController& parent;
};

void FootballerModelParentController::OnCreated() {
    engine::Model::Preload(SimpleFootballerModelController::Motions);
}

// Loads the assets of a model, waits until all models requested earlier have been created, and creates the
// model.
engine::Task<FootballerModelParentController::Model> FootballerModelParentController::Load(
    FootballerAppearance appearance, Placement placement) {
    // Read before the first wait: if it is 2 here and 3 after the waits, a deletion happened in
    // between and the request is dropped.
    const int deletionsBefore = deletionCount;
    // Taken before the assets load, so a request whose assets arrive early can't overtake an older
    // one.
    QueueTicket ticket(*this);
    co_await FootballerAssets::Load(this, appearance);
    co_await engine::Until([&ticket] { return ticket.IsNext(); });

    const bool isCancelled = deletionCount != deletionsBefore;
    if (isCancelled) co_return nullptr;
    co_return CreateModel(appearance, placement);
}

FootballerModelParentController::Model FootballerModelParentController::CreateModel(
    const FootballerAppearance& appearance, const Placement& placement) {
    // Closes the queue for the rest of this frame: after a creation in frame 100, IsNext can
    // return true again in frame 101.
    lastCreationFrame = engine::Time::Frame();

    auto object = engine::SceneObject::New("Footballer", Object());
    object->layer = Object()->layer;
    object->transform.SetLocalPosition(placement.position);
    object->transform.SetLocalEulerAngles(placement.rotation);
    object->transform.SetLocalScale(placement.scale);

    auto model = object->AddComponent<SimpleFootballerModelController>();
    model->Build(appearance);
    if (placement.isLarge) model->Renderer()->Mesh = engine::SmoothedMesh(*model->Renderer()->Mesh);
    if (!engine::HasGpu()) model->SelfAnimator()->LoopStep = placement.loopStep;
    model->SetAnimation(placement.animation);
    models.push_back(model);
    return model;
}

void FootballerModelParentController::PreloadAssets(const std::vector<FootballerAppearance>& appearances) {
    for (const FootballerAppearance& appearance : appearances)
        StartRoutine(FootballerAssets::Load(this, appearance));
}

void FootballerModelParentController::AllDeleteIfExist() {
    // Raised even if `models` is empty, because requests may still be waiting.
    ++deletionCount;
    for (const Model& model : models)
        if (model) engine::DestroyNow(model->Object());
    models.clear();
}

REGISTER_COMPONENT(FootballerModelParentController)

}  // namespace game
