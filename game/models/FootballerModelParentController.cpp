#include "game/models/FootballerModelParentController.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"

namespace game {

engine::Answer<FootballerModelParentController::Model> FootballerModelParentController::Load(
    FootballerLook look, Placing placing) {
    const int since = emptied;
    while (lastBuild == engine::Time::Frame()) co_await engine::NextFrame();
    if (since != emptied) co_return nullptr;
    lastBuild = engine::Time::Frame();
    auto object = engine::SceneObject::New("Footballer", Object());
    object->layer = Object()->layer;
    object->transform.SetLocalPosition(placing.position);
    object->transform.SetLocalEulerAngles(placing.rotation);
    object->transform.SetLocalScale(placing.scale);
    auto model = object->AddComponent<SimpleFootballerModelController>();
    model->Build(look);
    model->SetAnimation(placing.animation);
    models.push_back(model);
    co_return model;
}

void FootballerModelParentController::AllDeleteIfExist() {
    ++emptied;
    for (const Model& model : models)
        if (model) engine::DestroyNow(model->Object());
    models.clear();
}

REGISTER_COMPONENT(FootballerModelParentController)

}  // namespace game
