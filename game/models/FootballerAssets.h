#pragma once
#include "engine/core/Routine.h"
#include "engine/draw/Material.h"
#include "engine/models/Model.h"
#include "game/models/FootballerAppearance.h"

namespace game {

// The assets of a footballer's 3D model, from the downloaded asset bundles. Loaded assets stay in memory
// until the program exits (CacheClear is for tests). Assets that can't be loaded are replaced by the head
// StandIn, kit 1, logo 1, and the default boots or gloves.
struct FootballerAssets {
    static constexpr int StandIn = 1000101;  // card ID and head number of the default footballer

    engine::ModelRef head;
    engine::MaterialRef skin;  // material of the head, with the texture `face`
    engine::TextureRef face, uniform, equipment, logo;

    // `equipment` is optional: without it, boots or gloves are white.
    bool IsComplete() const { return head && skin && face && uniform && logo; }

    // Runs as a routine of `owner`. Ends when all available assets are loaded.
    static engine::Routine Load(engine::Ptr<engine::Component> owner, FootballerAppearance look);
    static FootballerAssets Find(const FootballerAppearance& look);
    static engine::SpriteRef ShirtForPortrait(int uniformID);  // null if the kit isn't loaded
    // Returns the asset paths of the head, face, uniform, equipment and logo.
    static std::vector<std::string> PathsOf(const FootballerAppearance& look);
    static void CacheClear();
};

}  // namespace game
