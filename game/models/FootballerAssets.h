#pragma once
#include "engine/core/Routine.h"
#include "engine/draw/Material.h"
#include "engine/models/Model.h"
#include "game/models/FootballerAppearance.h"

namespace game {

// The assets of a footballer's 3D model, from the downloaded asset bundles. Loaded assets stay in memory
// until the program exits (CacheClear is for tests). If an asset can't be loaded, a default one is used.
struct FootballerAssets {
    static constexpr int DefaultFootballerID = 1000101;  // card ID, also the number of the head model

    engine::ModelRef head;
    engine::MaterialRef skin;  // material of the head; `face` is its texture
    engine::TextureRef face, uniform, equipment, logo;

    // Returns true if all required assets are loaded. `equipment` is optional: without it, boots or gloves
    // are white.
    bool IsComplete() const { return head && skin && face && uniform && logo; }

    // Loads the assets for an appearance. Finishes when each asset has been loaded or has failed to load.
    // Destroying `owner` cancels the loads.
    static engine::Routine Load(engine::Ptr<engine::Component> owner, FootballerAppearance appearance);
    // Returns the loaded assets for an appearance. A missing asset is replaced by the default one, or by null
    // if that is missing too.
    static FootballerAssets Find(const FootballerAppearance& appearance);
    // Returns an overlay that shows the kit on a footballer's portrait, or null if the kit isn't loaded.
    static engine::SpriteRef ShirtForPortrait(int uniformID);
    // Returns the paths of the assets for an appearance: head, face, uniform, equipment and logo.
    static std::vector<std::string> PathsOf(const FootballerAppearance& appearance);
    static void CacheClear();
};

}  // namespace game
