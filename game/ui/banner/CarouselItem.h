#pragma once
#include <algorithm>
#include <vector>

#include "engine/anim/ClipPlayer.h"

namespace game {

// The image in one slot of a carousel. To move a carousel by one entry, all images glide to the neighbouring
// slots. They then jump back, and display the entries that they have received from their neighbours.
class CarouselItem : public engine::Component {
public:
    // If `move` is true, moves the image from slot `index` to slot `index` + 1. Otherwise, moves it from slot
    // `index` + 1 to slot `index`.
    void SetAnimation(bool move, int index, float speed);

    // ID of the displayed entry, starting at 1. Set by the carousel. 0 for an empty image, and for the
    // outermost images of a carousel that wraps around.
    int ID = 0;
    engine::Ptr<engine::ClipPlayer> BannerAnimation;

    BOOST_DESCRIBE_CLASS(CarouselItem, (engine::Component), (ID, BannerAnimation), (), ())
};

enum class CarouselDirection { Left, Right };

// Returns the ID of the entry that is `offset` positions after the entry `id`, wrapping around.
inline int OffsetID(int id, int offset, int entryCount) {
    return (id - 1 + offset + entryCount) % entryCount + 1;
}

// Returns true if there are enough entries to fill all visible slots. The outermost slots are only visible
// while the carousel moves.
template <class Item>
bool WrapsAround(const std::vector<engine::Ptr<Item>>& items, int entryCount) {
    return entryCount >= static_cast<int>(items.size()) - 2;
}

// Starts to move all images to the neighbouring slots.
template <class Item>
void MoveItems(const std::vector<engine::Ptr<Item>>& items, CarouselDirection direction, float speed) {
    const bool isRight = direction == CarouselDirection::Right;
    for (std::size_t slot = 0; slot + 1 < items.size(); ++slot) {
        const auto& item = isRight ? items[slot] : items[slot + 1];
        item->SetAnimation(isRight, static_cast<int>(slot), speed);
    }
}

// Assigns the IDs that the images have after a move by one entry.
template <class Item>
void ShiftIDs(const std::vector<engine::Ptr<Item>>& items, CarouselDirection direction, int entryCount) {
    const bool isLeft = direction == CarouselDirection::Left;
    if (WrapsAround(items, entryCount)) {
        // The outermost images have no ID.
        for (std::size_t slot = 1; slot + 1 < items.size(); ++slot)
            items[slot]->ID = OffsetID(items[slot]->ID, isLeft ? 1 : -1, entryCount);
        return;
    }

    // Pass each ID to the neighbouring image. The ID of the image at one end moves to the other end.
    std::vector<int> ids;
    for (const auto& item : items) ids.push_back(item->ID);
    std::ranges::rotate(ids, isLeft ? ids.begin() + 1 : ids.end() - 1);
    for (std::size_t slot = 0; slot < items.size(); ++slot) items[slot]->ID = ids[slot];
}

}  // namespace game
