/*
 * Checks three parts of the model viewer: cutting icons out of their background, placing the
 * footballers of the stress test, and moving the free camera. The first two are static functions
 * that are called with plain values. The camera tests need a running engine: the fixture puts a
 * camera with the controller into the world, the tests send touches to Input, and Run advances
 * frames of 1/30 s before the transform is read. World and Input outlive a test, so the destructor
 * clears both.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/core/Loop.h"
#include "engine/core/Screen.h"
#include "engine/core/World.h"
#include "engine/input/Input.h"
#include "game/devtools/viewer/MVCameraController_Free.h"
#include "game/devtools/viewer/MVSceneController.h"

using namespace game;
using engine::Input;

namespace {

// Blends a pixel with a white and a green background, and checks that RemoveBackground restores its colour
// and opacity. The icon's mask reduces this opacity further.
TEST(ModelViewer, RemovesTheBackgroundFromIcons) {
    struct Case {
        float red, green, blue, opacity, mask;
    };
    const Case cases[] = {
        {.red = 0, .green = 0, .blue = 0, .opacity = 0, .mask = 1},
        {.red = 200, .green = 40, .blue = 90, .opacity = 1, .mask = 1},
        {.red = 250, .green = 10, .blue = 120, .opacity = 0.5f, .mask = 1},
        {.red = 0, .green = 255, .blue = 0, .opacity = 1, .mask = 1},
        {.red = 200, .green = 40, .blue = 90, .opacity = 0.5f, .mask = 0.5f},
        {.red = 200, .green = 40, .blue = 90, .opacity = 1, .mask = 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << "colour " << c.red << ", " << c.green << ", " << c.blue
                                        << ", opacity " << c.opacity << ", mask " << c.mask);
        const auto blend = [&c](float color, float background) {
            return static_cast<std::uint8_t>(color * c.opacity + background * (1 - c.opacity) + 0.5f);
        };
        // White and green are equal in the green channel, so both bitmaps hold the same value
        // there. Only red and blue tell the opacity: a red of 200 at opacity 0.5 becomes 228 on
        // white and 100 on green, and the difference of 128 is the share of the background.
        const engine::Bitmap onWhite{1, 1, {blend(c.red, 255), blend(c.green, 255), blend(c.blue, 255), 255}};
        const engine::Bitmap onGreen{1, 1, {blend(c.red, 0), blend(c.green, 255), blend(c.blue, 0), 255}};
        const engine::Bitmap mask{1, 1, {0, 0, 0, static_cast<std::uint8_t>(c.mask * 255 + 0.5f)}};

        const engine::Bitmap icon = MVCaptureController::RemoveBackground(onWhite, onGreen, mask);

        // Opacity and mask are multiplied, so 0.5 and 0.5 give about 64. The colour is still
        // checked if only the mask is 0.
        EXPECT_NEAR(icon.pixels[3], c.opacity * c.mask * 255, 1);
        if (c.opacity == 0) continue;  // the colour of a transparent pixel doesn't matter
        EXPECT_NEAR(icon.pixels[0], c.red, 3);
        EXPECT_NEAR(icon.pixels[1], c.green, 3);
        EXPECT_NEAR(icon.pixels[2], c.blue, 3);
    }
}

TEST(ModelViewer, TheStressTestPlacesFootballersInRowsOfFourAndRepeatsHeads) {
    // Footballers in a row are 1.4 apart. The fifth starts the next row, which is 0.5 further
    // along z.
    const glm::vec3 positions[] = {{-2, 0, -1}, {-0.6f, 0, -1}, {0.8f, 0, -1}, {2.2f, 0, -1}, {-2, 0, -0.5f}};
    for (std::size_t i = 0; i < std::size(positions); ++i)
        EXPECT_LT(glm::distance(MVModelController::GetGeneratedModelPosForModelViewer(i), positions[i]),
                  1e-5f)
            << "footballer " << i;

    // Five footballers share three heads, so the list starts again after the third.
    EXPECT_EQ(MVSceneController::RepeatHeads({7, 8, 9}, 5), (std::vector{7, 8, 9, 7, 8}));
}

class ViewerCameraTest : public testing::Test {
protected:
    ViewerCameraTest() {
        engine::StartEngine();
        Input::Clear();

        auto object = engine::SceneObject::New("camera");
        object->transform.SetPosition(start);
        object->AddComponent<engine::Camera>();
        object->AddComponent<MVCameraController_Free>();
        cameraTransform = &object->transform;
    }
    ~ViewerCameraTest() {
        engine::World::Clear();
        Input::SetSecondaryButton(false);
        Input::Clear();
    }
    void Run(int frames) {
        for (int i = 0; i < frames; ++i) engine::StepFrame(1 / 30.0);
    }
    // Both events arrive before the next frame, so the controller has to notice a click that
    // begins and ends between two frames.
    void Click() {
        Input::TouchDown(0, middle);
        Input::TouchUp(0, middle);
    }
    float DistanceFromStart() const { return glm::distance(cameraTransform->Position(), start); }

    const glm::vec3 start{0, 1, -6};
    // Members are initialised before the body of the constructor, so the screen size is read
    // before StartEngine runs.
    const glm::vec2 middle = engine::Screen::Size() / 2.0f;
    // Points into the object owned by the world, so it is valid only until World::Clear.
    engine::Transform* cameraTransform = nullptr;
};

TEST_F(ViewerCameraTest, RotatesWhileTheFingerIsHeldAwayFromItsStartingPoint) {
    // A finger that hasn't moved yet must not turn the camera.
    Input::TouchDown(0, middle);
    Run(2);
    EXPECT_EQ(DistanceFromStart(), 0);

    // The finger moves once and is then held. The camera goes on turning in each of the ten
    // frames, which makes 40 degrees.
    Input::TouchMove(0, middle + glm::vec2(engine::Screen::Size().x / 4, 0));
    Run(10);  // the camera rotates by four degrees per frame

    EXPECT_NEAR(cameraTransform->EulerAngles().y, 40, 0.1);
    // An unchanged distance from the origin and an unchanged height show that the camera circles
    // around the vertical axis instead of turning on the spot.
    EXPECT_NEAR(glm::length(cameraTransform->Position()), glm::length(start), 1e-4);
    EXPECT_NEAR(cameraTransform->Position().y, start.y, 1e-4);
}

TEST_F(ViewerCameraTest, DraggingWithTheSecondaryButtonPansTheCamera) {
    Click();  // moves the mouse pointer to the middle of the screen
    Run(3);

    // The button is held for two frames before the pointer moves, so that the drag starts in the
    // middle of the screen.
    Input::SetSecondaryButton(true);
    Run(2);
    Input::TouchMove(0, middle + engine::Screen::Size() / 4.0f);
    Run(2);

    EXPECT_LT(glm::distance(cameraTransform->Position(), start - glm::vec3(0.1f, 0.1f, 0)), 1e-4f);
}

TEST_F(ViewerCameraTest, TwoFingersZoomWithoutRotating) {
    Input::TouchDown(0, middle);
    Input::TouchDown(1, middle + glm::vec2(100, 0));
    Run(10);
    EXPECT_NEAR(cameraTransform->Position().z, start.z - 1, 1e-4) << "fingers that are held still zoom out";

    // The fingers spread from 100 to 300 pixels. The camera is one unit behind its start by now,
    // so it must move forward by more than 1.5 units to pass the check.
    Input::TouchMove(1, middle + glm::vec2(300, 0));
    Run(20);
    EXPECT_GT(cameraTransform->Position().z, start.z + 0.5f);
    EXPECT_NEAR(cameraTransform->Position().x, 0, 1e-4);  // the camera has only moved forward
}

TEST_F(ViewerCameraTest, ADoubleClickResetsTheCamera) {
    cameraTransform->SetPosition({0, 1, -3});
    // The check at the top of the second round proves that the slow clicks of the first haven't
    // reset the camera. At 30 frames per second, the pauses are about 0.27 and 0.13 seconds.
    for (int framesBetweenClicks : {8, 4}) {  // 8 frames are too long for a double click
        EXPECT_GT(DistanceFromStart(), 1);
        // Separates the rounds, so that the last click of one doesn't form a double click with the
        // first of the next.
        Run(30);
        Click();
        Run(framesBetweenClicks);
        Click();
        Run(2);
    }
    EXPECT_EQ(DistanceFromStart(), 0);
}

}  // namespace
