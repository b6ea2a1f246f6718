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

void SimpleFootballerModelController::Build(const FootballerAppearance& newLook) {
    look = newLook;
    const auto assets = FootballerAssets::Find(look);
    if (!figure) {
        figure = Object()->AddComponent<engine::SkinnedModel>();
        animator = Object()->AddComponent<engine::Animator>();
        animator->Motions = engine::MotionTable::Load(Motions);
        animator->VariesLoopStart = true;
        Object()->tag = Tag;
    }
    Dress(assets);
    std::vector parts{
        engine::Model::Load(Format(ResourceBodyObjectPathFormat, static_cast<int>(look.bodyType)))};
    if (assets.head) parts.push_back(assets.head);
    // Straight names have separate meshes for even and odd numbers of letters.
    if (!look.backName.empty() && !look.isNameArched) {
        const bool isEven = engine::DecodeUtf8(look.backName).size() % 2 == 0;
        parts.push_back(
            engine::Model::Load(isEven ? "FootBaller/Body/name_even" : "FootBaller/Body/name_odd"));
    }
    figure->Show(parts);
    Renderer()->SetEnabled(assets.IsComplete());
}

// Adds the materials in drawing order: prints are drawn after the shirt. Parts without a material aren't
// shown.
void SimpleFootballerModelController::Dress(const FootballerAssets& assets) {
    figure->Materials.clear();
    AddMaterial("mt_body", assets.uniform);
    AddMaterial("mt_equipment", assets.equipment);
    if (assets.skin) {
        figure->Materials.push_back(std::make_shared<engine::Material>(*assets.skin));
        figure->Materials.back()->Texture = assets.face;
    }
    if (!look.isTransparentForNameAndNumber) {
        if (look.backNumber > 0) {
            Print("mt_number", NumberTexture(look.backNumber), look.backColor);
            auto& print = *figure->Materials.back();
            print.Offset = {0.11f, -2}, print.Scale = {4, 3.2f};
        }
        if (!look.backName.empty())
            Print(look.isNameArched ? "mt_name1" : "mt_name",
                  FootballerNameTextView::SetUpTextTexture(look.backName), look.backColor);
    }
    if (!look.isTransparentForLogo) Print("mt_logo", assets.logo, {1, 1, 1});
}

engine::Material& SimpleFootballerModelController::AddMaterial(const char* name, engine::TextureRef texture) {
    auto material = std::make_shared<engine::Material>();
    material->Name = name;
    material->Texture = std::move(texture);
    material->Look = engine::Material::Kind::Stepped;
    figure->Materials.push_back(material);
    return *material;
}

void SimpleFootballerModelController::Print(const char* name, engine::TextureRef texture,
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
