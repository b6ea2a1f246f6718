/*
 * Assembles a footballer from meshes and materials, then animates and fades him. Build comes
 * first, because it adds the components that the other methods use. Each further Build keeps these
 * components but replaces the materials and the parts, so one object can show different
 * footballers in turn.
 */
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

// The digits are read and decoded on the first call only and then shared by all numbers. A failure
// is kept too: without an atlas every later call returns null as well.
engine::TextureRef NumberTexture(int number) {
    static const auto digits = engine::Resources::Bytes("FootBaller/Body/tx_playerNumber", {".png"});
    static const auto atlas = engine::Bitmap::Decode(digits.value_or(std::vector<std::uint8_t>()));
    return atlas ? CreateUniformNumberTexture::Create(std::to_string(number), *atlas) : nullptr;
}

// There are two meshes for names, so that names with an even and with an odd number of letters are centred.
engine::ModelRef StraightNameMesh(const std::string& name) {
    // Counts decoded letters, not bytes: "Müller" has 7 bytes in UTF-8 but 6 letters, so it gets
    // the even mesh.
    const bool isEven = engine::DecodeUtf8(name).size() % 2 == 0;
    return engine::Model::Load(isEven ? "FootBaller/Body/name_even" : "FootBaller/Body/name_odd");
}

}  // namespace

void SimpleFootballerModelController::Build(const FootballerAppearance& newAppearance) {
    appearance = newAppearance;
    const auto assets = FootballerAssets::Find(appearance);
    if (!skinnedModel) AddModelComponents();
    SetMaterials(assets);

    // The body type is padded to five digits: type 3 loads body_00003.
    std::vector parts{
        engine::Model::Load(Format(ResourceBodyObjectPathFormat, static_cast<int>(appearance.bodyType)))};
    if (assets.head) parts.push_back(assets.head);
    // The body's own mesh for the name is arched. A straight name needs an additional mesh.
    const bool hasStraightName = !appearance.backName.empty() && !appearance.isNameArched;
    if (hasStraightName) parts.push_back(StraightNameMesh(appearance.backName));
    skinnedModel->Show(parts);
    // Set on every build, so a model that was hidden for lack of assets appears again once a later
    // build finds them all.
    Renderer()->SetEnabled(assets.IsComplete());
}

void SimpleFootballerModelController::AddModelComponents() {
    skinnedModel = Object()->AddComponent<engine::SkinnedModel>();
    animator = Object()->AddComponent<engine::Animator>();
    animator->Motions = engine::MotionTable::Load(Motions);
    animator->VariesLoopStart = true;
    Object()->tag = Tag;
}

// Sets the materials of the model in drawing order: number, name and logo are drawn after the shirt. Parts of
// the model without a material aren't shown.
void SimpleFootballerModelController::SetMaterials(const FootballerAssets& assets) {
    // Without this, a second Build would add its materials to those of the previous footballer.
    skinnedModel->Materials.clear();
    AddMaterial("mt_body", assets.uniform);
    AddMaterial("mt_equipment", assets.equipment);
    if (assets.skin) {
        // A copy, because writing the face into the material of the assets would change it for
        // everyone else who holds that material.
        auto skin = std::make_shared<engine::Material>(*assets.skin);
        skin->Texture = assets.face;
        skinnedModel->Materials.push_back(skin);
    }

    if (!appearance.isTransparentForNameAndNumber) {
        AddNumberPrint();
        AddNamePrint();
    }
    if (!appearance.isTransparentForLogo) AddPrint("mt_logo", assets.logo, engine::Color{1, 1, 1});
}

void SimpleFootballerModelController::AddNumberPrint() {
    // Zero and negative numbers mean a shirt without a number. No material is added then, so that
    // part of the model stays hidden.
    if (appearance.backNumber <= 0) return;
    auto& print = AddPrint("mt_number", NumberTexture(appearance.backNumber), appearance.backColor);
    // Fit the whole texture into the area for the number on the shirt.
    print.Offset = {0.11f, -2};
    print.Scale = {4, 3.2f};
}

void SimpleFootballerModelController::AddNamePrint() {
    if (appearance.backName.empty()) return;
    // This choice has to agree with hasStraightName in Build: mt_name1 is for the arched name of
    // the body, mt_name for the additional mesh. If they differ, the name has no material and
    // isn't shown.
    AddPrint(appearance.isNameArched ? "mt_name1" : "mt_name",
             FootballerNameTextView::SetUpTextTexture(appearance.backName), appearance.backColor);
}

// The returned reference is valid as long as the model's list holds the material, so use it at
// once and don't keep it beyond the next SetMaterials.
engine::Material& SimpleFootballerModelController::AddMaterial(const char* name, engine::TextureRef texture) {
    auto material = std::make_shared<engine::Material>();
    material->Name = name;
    material->Texture = std::move(texture);
    material->Look = engine::Material::Kind::Stepped;
    skinnedModel->Materials.push_back(material);
    return *material;
}

// Replaces the stepped look that AddMaterial has set. A white tint, as for the logo, leaves the
// colours of the texture as they are.
engine::Material& SimpleFootballerModelController::AddPrint(const char* name, engine::TextureRef texture,
                                                            engine::Color color) {
    auto& material = AddMaterial(name, std::move(texture));
    material.Look = engine::Material::Kind::TransparentUnlit;
    material.Tint = color;
    return material;
}

void SimpleFootballerModelController::SetObjectLayer(const std::string& layerName) {
    Utility::SetLayerRecursively(Object(), engine::RenderLayers::Number(layerName));
}

// Starts an animation. If the model doesn't have it, starts the default one.
void SimpleFootballerModelController::SetAnimation(const std::string& motion) {
    animator->Play(animator->Motions->model->FindMotion(motion) ? motion : DefaultMotion);
}

void SimpleFootballerModelController::SetAnimatorTrigger(const std::string& trigger) {
    animator->Trigger(trigger);
}

void SimpleFootballerModelController::FadeTo(float alpha, float seconds) {
    auto renderer = Renderer();
    if (seconds <= 0) {
        renderer->Alpha = alpha;
        return;
    }
    // Starts from the present alpha rather than from 0 or 1, so a half-faded model doesn't jump.
    engine::Tween::Value(Object(), renderer->Alpha, alpha, {.seconds = seconds},
                         {renderer, [renderer](float newAlpha) { renderer->Alpha = newAlpha; }});
}

REGISTER_COMPONENT(SimpleFootballerModelController)

}  // namespace game
