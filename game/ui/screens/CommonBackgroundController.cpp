/*
 * Switches the shared light effect and background image on and off. The setters act on a change of
 * visibility only once and store it in a flag. OnFrame completes an image change after its clip
 * has ended, and OnEnabled rebuilds the look from the same flags.
 */
#include "game/ui/screens/CommonBackgroundController.h"

#include "engine/core/Register.h"

namespace game {
namespace {

const std::string imageIn = "CommonBackground_Image_In", imageOut = "CommonBackground_Image_Out";

}  // namespace

// Restores the image and the light effect, because deactivating the background has stopped their animations.
void CommonBackgroundController::OnEnabled() {
    Animation->Show(PrivateImageVisible ? imageIn : imageOut, 1);
    if (PrivateEffectVisible)
        for (const auto& effect : Particles) effect->Play();
}

void CommonBackgroundController::SetEffectVisible(bool visible) {
    if (visible == PrivateEffectVisible) return;
    PrivateEffectVisible = visible;
    for (const auto& effect : Particles) {
        if (visible) {
            effect->Play();
        } else {
            effect->Stop();
            effect->Clear();
        }
    }
}

void CommonBackgroundController::SetBackgroundImage(const engine::SpriteRef& image) {
    // For null, the old sprite stays set so that it can fade out; OnFrame removes it later.
    bool visible = image != nullptr;
    if (visible) {
        BackgroundImage->SetSprite(image);
        BackgroundImage->SetNativeSize();
        BackgroundImage->Object()->SetActive(true);
    }
    // Replacing a visible image with another ends here, without a clip.
    if (visible == PrivateImageVisible) return;
    PrivateImageVisible = visible;
    Animation->Play(visible ? imageIn : imageOut);
    AnimeCheck = true;
}

// Removes the image when it has faded out.
void CommonBackgroundController::OnFrame() {
    if (!AnimeCheck || Animation->IsPlaying()) return;
    AnimeCheck = false;
    // True after a fade-in, or if a new image arrived during the fade-out.
    if (PrivateImageVisible) return;
    BackgroundImage->SetSprite(nullptr);
    BackgroundImage->Object()->SetActive(false);
}

REGISTER_COMPONENT(CommonBackgroundController)

}  // namespace game
