#include "game/models/FootballerModelParentController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/GraphicsCard.h"
#include "game/models/FootballerAssets.h"

namespace game {

// A place in the queue, given up when the load ends or is stopped.
class FootballerModelParentController::Turn {
public:
    explicit Turn(FootballerModelParentController& parent) : parent(parent) {
        parent.waiting.push_back(this);
    }
    Turn(const Turn&) = delete;
    ~Turn() { std::erase(parent.waiting, this); }

    bool HasCome() const {
        return parent.waiting.front() == this && parent.lastBuild != engine::Time::Frame();
    }

private:
    FootballerModelParentController& parent;
};

void FootballerModelParentController::OnCreated() {
    engine::Model::ReadAhead(SimpleFootballerModelController::Motions);
}

engine::Answer<FootballerModelParentController::Model> FootballerModelParentController::Load(
    FootballerLook look, Placing placing) {
    const int since = emptied;
    Turn turn(*this);
    co_await FootballerAssets::Load(this, look);
    co_await engine::Until([&turn] { return turn.HasCome(); });
    co_return since == emptied ? Make(look, placing) : nullptr;
}

FootballerModelParentController::Model FootballerModelParentController::Make(const FootballerLook& look,
                                                                             const Placing& placing) {
    lastBuild = engine::Time::Frame();
    auto object = engine::SceneObject::New("Footballer", Object());
    object->layer = Object()->layer;
    object->transform.SetLocalPosition(placing.position);
    object->transform.SetLocalEulerAngles(placing.rotation);
    object->transform.SetLocalScale(placing.scale);
    auto model = object->AddComponent<SimpleFootballerModelController>();
    model->Build(look);
    if (!engine::HasGraphicsCard()) model->SelfAnimator()->LoopStep = placing.loopStep;
    model->SetAnimation(placing.animation);
    models.push_back(model);
    return model;
}

void FootballerModelParentController::Prepare(const std::vector<FootballerLook>& looks) {
    for (const FootballerLook& look : looks) StartRoutine(FootballerAssets::Load(this, look));
}

void FootballerModelParentController::AllDeleteIfExist() {
    ++emptied;
    for (const Model& model : models)
        if (model) engine::DestroyNow(model->Object());
    models.clear();
}

REGISTER_COMPONENT(FootballerModelParentController)

}  // namespace game
