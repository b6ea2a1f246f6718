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
    static constexpr const char* ResourceBodyObjectPathFormat =
        "FootBaller/Body/body_{0:D5}";  // by body type

    // Builds the model from assets that are already loaded (see FootballerAssets), and replaces the current
    // one. The model is hidden if required assets are missing.
    void Build(const FootballerAppearance& look);
    const FootballerAppearance& Look() const { return look; }

    void SetObjectLayer(const std::string& layerName);
    void SetAnimation(const std::string& motion);         // starts a motion by name
    void SetAnimatorTrigger(const std::string& trigger);  // see engine::MotionTable
    void FadeTo(float alpha, float seconds);

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    engine::Ptr<engine::MeshRenderer> Renderer() const { return Get<engine::MeshRenderer>(); }

private:
    void Dress(const FootballerAssets& assets);
    engine::Material& AddMaterial(const char* name, engine::TextureRef texture);
    void Print(const char* name, engine::TextureRef texture, engine::Color color);

    FootballerAppearance look;
    engine::Ptr<engine::SkinnedModel> figure;
    engine::Ptr<engine::Animator> animator;

    BOOST_DESCRIBE_CLASS(SimpleFootballerModelController, (engine::Component), (), (), (figure, animator))
};

}  // namespace game
