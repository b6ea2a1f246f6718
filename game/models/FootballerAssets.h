#pragma once
#include "engine/core/Routine.h"
#include "engine/draw/Material.h"
#include "engine/models/Model.h"
#include "game/models/FootballerLook.h"

namespace game {

// What a figure wears and whose head he has, from the downloaded bundles. Whatever was loaded stays for the
// life of the program. What can't be loaded is replaced: by the head of the stand-in, by kit and logo 1, by
// the usual boots.
struct FootballerAssets {
    static constexpr int StandIn = 1000101;  // a card, and its head

    engine::ModelRef head;
    engine::MaterialRef skin;  // the head's own material; its picture is the face
    engine::TextureRef face, uniform, equipment, logo;

    // Without the picture of the usual boots or gloves, they are white.
    bool IsComplete() const { return head && skin && face && uniform && logo; }

    // Runs on the component, and ends when everything is there that can be had.
    static engine::Routine Load(engine::Ptr<engine::Component> owner, FootballerLook look);
    static FootballerAssets Find(const FootballerLook& look);
    static engine::SpriteRef ShirtForPortrait(int uniformID);  // of a kit that was loaded
    // Of the head, its face, the uniform, equipment and logo.
    static std::vector<std::string> PathsOf(const FootballerLook& look);
    static void CacheClear();
};

}  // namespace game
