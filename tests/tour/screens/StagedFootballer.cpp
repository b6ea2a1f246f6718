#include "tests/tour/screens/StagedFootballer.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/Figure.h"
#include "engine/resources/Resources.h"

void StagedFootballer::OnFirstFrame() {
    Dress();
    animator = Object()->AddComponent<engine::Animator>();
    animator->Motions = engine::MotionTable::Load("Footballers/footballer");
    animator->Mirror = IsMirrored;
    animator->Play(Motions.front());
    for (float left = Time; left > 0; left -= 0.01f) {
        OnFrame();
        animator->Advance(std::min(left, 0.01f));
    }
    animator->HasRootMotion = true;  // from the place where he is seen first
    if (IsStill) animator->TimeScale = 0;
}

void StagedFootballer::Dress() {
    auto figure = Object()->AddComponent<engine::Figure>();
    auto add = [&](const char* name, const std::string& picture) {
        figure->Materials.push_back(std::make_shared<engine::Material>(
            engine::Material{.Name = name,
                             .Look = engine::Material::Kind::Stepped,
                             .Texture = engine::Resources::Texture("Footballers/" + picture)}));
    };
    add("mt_body", "tx_uniform_" + Kit);
    add("mt_equipment", "tx_equiptment_" + Boots);
    add("mt_skin", "tx_skin_" + Head);
    figure->Show(
        {engine::Model::Load("Footballers/" + Body), engine::Model::Load("Footballers/head_" + Head)});
    Object()->Get<engine::MeshRenderer>()->Alpha = Alpha;
}

void StagedFootballer::OnFrame() {
    if (!animator || next >= Motions.size()) return;
    auto motion = animator->Motions->model->FindMotion(animator->Playing());
    if (animator->PlayedTime() < motion->length * (motion->isLooped ? 2 : 1)) return;
    if (animator->SecondsUntilFit(Motions[next]) <= 1 / 30.0f) animator->Play(Motions[next++]);
}

REGISTER_COMPONENT(StagedFootballer)
