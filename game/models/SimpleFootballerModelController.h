#pragma once
#include <string>

#include "engine/anim/Animator.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/SkinnedModel.h"
#include "game/models/FootballerAppearance.h"

namespace game {

struct FootballerAssets;

// An animated 3D model of a footballer, assembled from body, head and kit. Screens create these models with a
// FootballerModelParentController.
class SimpleFootballerModelController : public engine::Component {
public:
    static constexpr const char* Tag = "Match_Footballer";
    static constexpr const char* Motions = "FootBaller/Body/footballer";
    // Path of a body model. The placeholder stands for the numeric value of a BodyType.
    static constexpr const char* ResourceBodyObjectPathFormat = "FootBaller/Body/body_{0:D5}";

    // Builds the model, replacing the previous one. The assets must already be loaded (see FootballerAssets).
    // If required assets are missing, the model is hidden.
    void Build(const FootballerAppearance& appearance);
    const FootballerAppearance& Appearance() const { return appearance; }

    void SetObjectLayer(const std::string& layerName);
    void SetAnimation(const std::string& motion);  // starts the animation with this name
    // Starts the animation that the engine::MotionTable assigns to the trigger.
    void SetAnimatorTrigger(const std::string& trigger);
    void FadeTo(float alpha, float seconds);

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    engine::Ptr<engine::MeshRenderer> Renderer() const { return Get<engine::MeshRenderer>(); }

private:
    void AddModelComponents();
    void SetMaterials(const FootballerAssets& assets);
    void AddNumberPrint();
    void AddNamePrint();
    engine::Material& AddMaterial(const char* name, engine::TextureRef texture);
    engine::Material& AddPrint(const char* name, engine::TextureRef texture, engine::Color color);

    FootballerAppearance appearance;
    engine::Ptr<engine::SkinnedModel> skinnedModel;
    engine::Ptr<engine::Animator> animator;

    BOOST_DESCRIBE_CLASS(SimpleFootballerModelController, (engine::Component), (), (),
                         (skinnedModel, animator))
};

}  // namespace game
