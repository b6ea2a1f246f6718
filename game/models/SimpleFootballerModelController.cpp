#include "game/models/SimpleFootballerModelController.h"

#include "engine/anim/Tween.h"
#include "engine/core/Register.h"
#include "engine/core/RenderLayers.h"
#include "engine/resources/Resources.h"
#include "engine/text/TextLayout.h"
#include "game/core/Format.h"
#include "game/core/ObjectUtility.h"
#include "game/models/CreateUniformNumberTexture.h"
#include "game/models/FootballerAssets.h"
#include "game/models/FootballerNameTextView.h"

namespace game {
namespace {

constexpr const char* DefaultMotion = "idle_hands_on_hips";

engine::TextureRef NumberTexture(int number) {
    static const auto digits = engine::Resources::Bytes("FootBaller/Body/tx_playerNumber", {".png"});
    static const auto atlas = engine::Bitmap::Decode(digits.value_or(std::vector<std::uint8_t>()));
    return atlas ? CreateUniformNumberTexture::Create(std::to_string(number), *atlas) : nullptr;
}

}  // namespace

void SimpleFootballerModelController::Build(const FootballerAppearance& newAppearance) {
    appearance = newAppearance;
    const auto assets = FootballerAssets::Find(appearance);
    if (!skinnedModel) {
        skinnedModel = Object()->AddComponent<engine::SkinnedModel>();
        animator = Object()->AddComponent<engine::Animator>();
        animator->Motions = engine::MotionTable::Load(Motions);
        animator->VariesLoopStart = true;
        Object()->tag = Tag;
    }
    SetMaterials(assets);
    std::vector parts{
        engine::Model::Load(Format(ResourceBodyObjectPathFormat, static_cast<int>(appearance.bodyType)))};
    if (assets.head) parts.push_back(assets.head);
    // A straight name on the back of the shirt needs an additional mesh. Which one depends on whether the
    // number of letters is even or odd.
    if (!appearance.backName.empty() && !appearance.isNameArched) {
        const bool isEven = engine::DecodeUtf8(appearance.backName).size() % 2 == 0;
        parts.push_back(
            engine::Model::Load(isEven ? "FootBaller/Body/name_even" : "FootBaller/Body/name_odd"));
    }
    skinnedModel->Show(parts);
    Renderer()->SetEnabled(assets.IsComplete());
}

// Sets the materials of the model in drawing order: number, name and logo are drawn after the shirt. Parts of
// the model without a material aren't shown.
void SimpleFootballerModelController::SetMaterials(const FootballerAssets& assets) {
    skinnedModel->Materials.clear();
    AddMaterial("mt_body", assets.uniform);
    AddMaterial("mt_equipment", assets.equipment);
    if (assets.skin) {
        skinnedModel->Materials.push_back(std::make_shared<engine::Material>(*assets.skin));
        skinnedModel->Materials.back()->Texture = assets.face;
    }
    if (!appearance.isTransparentForNameAndNumber) {
        if (appearance.backNumber > 0) {
            AddPrint("mt_number", NumberTexture(appearance.backNumber), appearance.backColor);
            auto& print = *skinnedModel->Materials.back();
            print.Offset = {0.11f, -2};
            print.Scale = {4, 3.2f};
        }
        if (!appearance.backName.empty())
            AddPrint(appearance.isNameArched ? "mt_name1" : "mt_name",
                     FootballerNameTextView::SetUpTextTexture(appearance.backName), appearance.backColor);
    }
    if (!appearance.isTransparentForLogo) AddPrint("mt_logo", assets.logo, {1, 1, 1});
}

engine::Material& SimpleFootballerModelController::AddMaterial(const char* name, engine::TextureRef texture) {
    auto material = std::make_shared<engine::Material>();
    material->Name = name;
    material->Texture = std::move(texture);
    material->Look = engine::Material::Kind::Stepped;
    skinnedModel->Materials.push_back(material);
    return *material;
}

void SimpleFootballerModelController::AddPrint(const char* name, engine::TextureRef texture,
                                               engine::Color color) {
    auto& material = AddMaterial(name, std::move(texture));
    material.Look = engine::Material::Kind::TransparentUnlit;
    material.Tint = color;
}

void SimpleFootballerModelController::SetObjectLayer(const std::string& layerName) {
    Utility::SetLayerRecursively(Object(), engine::RenderLayers::Number(layerName));
}

void SimpleFootballerModelController::SetAnimation(const std::string& motion) {
    animator->Play(animator->Motions->model->FindMotion(motion) ? motion : DefaultMotion);
}

void SimpleFootballerModelController::SetAnimatorTrigger(const std::string& trigger) {
    animator->Trigger(trigger);
}

void SimpleFootballerModelController::FadeTo(float alpha, float seconds) {
    auto renderer = Renderer();
    if (seconds <= 0)
        renderer->Alpha = alpha;
    else
        engine::Tween::Value(Object(), renderer->Alpha, alpha, {.seconds = seconds},
                             {renderer, [renderer](float value) { renderer->Alpha = value; }});
}

REGISTER_COMPONENT(SimpleFootballerModelController)

}  // namespace game
