#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "engine/ui/Button.h"

using namespace engine;

TEST(Pointer, AHandlerMayDestroyThePressedObject) {
    // Each of the two buttons of this object would destroy it.
    int clicks = 0;
    auto object = SceneObject::New("button");
    for (int i = 0; i < 2; ++i) {
        object->AddComponent<Button>()->OnClick.Add([&] {
            ++clicks;
            World::Clear();
        });
    }

    PointerEvent event;
    EXPECT_TRUE(CallHandlers(std::exchange(object, nullptr), &PointerClickHandler::OnPointerClick, event));
    EXPECT_EQ(clicks, 1);
}
