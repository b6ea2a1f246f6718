#pragma once
#include <string>

#include "engine/anim/Animator.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/models/Figure.h"
#include "game/models/FootballerLook.h"

namespace game {

struct FootballerAssets;

// A footballer's figure: puts him together from body, head and kit, and moves him. Screens have theirs made
// by a model parent (see FootballerModelParentController).
class SimpleFootballerModelController : public engine::Component {
public:
    static constexpr const char* Tag = "Match_Footballer";
    static constexpr const char* Motions = "FootBaller/Body/footballer";
    static constexpr const char* ResourceBodyObjectPathFormat =
        "FootBaller/Body/body_{0:D5}";  // by body type

    // At once, in place of the figure before, from what has been loaded (see FootballerAssets). He stays
    // hidden when that isn't enough.
    void Build(const FootballerLook& look);
    const FootballerLook& Look() const { return look; }

    void SetObjectLayer(const std::string& layerName);
    void SetAnimation(const std::string& motion);         // a motion by name, from its start
    void SetAnimatorTrigger(const std::string& trigger);  // by the table of triggers
    void FadeTo(float alpha, float seconds);

    const engine::Ptr<engine::Animator>& SelfAnimator() const { return animator; }
    engine::Ptr<engine::MeshRenderer> Renderer() const { return Get<engine::MeshRenderer>(); }

private:
    void Dress(const FootballerAssets& assets);
    engine::Material& AddMaterial(const char* name, engine::TextureRef texture);
    void Print(const char* name, engine::TextureRef texture, engine::Color color);

    FootballerLook look;
    engine::Ptr<engine::Figure> figure;
    engine::Ptr<engine::Animator> animator;

    BOOST_DESCRIBE_CLASS(SimpleFootballerModelController, (engine::Component), (), (), (figure, animator))
};

}  // namespace game
