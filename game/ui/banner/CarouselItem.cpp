/*
 * Plays the clip that moves an image between two neighbouring slots.
 */
#include "game/ui/banner/CarouselItem.h"

#include "game/core/Format.h"

namespace game {

void CarouselItem::SetAnimation(bool move, int index, float speed) {
    // For index 2, from 2 to 3 if `move` is true, otherwise from 3 to 2.
    const std::string clip =
        move ? Join("Animation", index, "to", index + 1) : Join("Animation", index + 1, "to", index);
    BannerAnimation->SetSpeed(clip, speed);
    BannerAnimation->Play(clip);
}

}  // namespace game
