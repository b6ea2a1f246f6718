/*
 * Sends touches to the centre of an object and runs one frame after each event, so that it is
 * processed before the test continues.
 */
#pragma once
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/core/TextManager.h"
#include "game/ui/dialog/Dialog.h"
#include "tests/game/core/GameFixture.h"

// Base class of tests that simulate touches. Also loads the built-in strings.
class TouchFixture : public GameFixture {
protected:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    // Pointer and input state is shared by all tests in the process, so it is cleared here.
    TouchFixture() {
        engine::StartEngine();
        engine::PointerSystem::Clear();
        engine::Input::Clear();
        game::TextManager::Instance().LocalLoad();
    }

    static glm::vec2 Middle(const ObjectPtr& object) {
        // Corners 0 and 2 are diagonally opposite; their mean is the centre.
        auto corners = object->transform.WorldCorners();
        return engine::Canvas::WorldToScreen(object, (corners[0] + corners[2]) / 2.0f);
    }
    void Press(const ObjectPtr& object) {
        engine::Input::TouchDown(0, Middle(object));
        Run(1);
    }
    void Release(const ObjectPtr& object) {
        engine::Input::TouchUp(0, Middle(object));
        Run(1);
    }
    void Tap(const ObjectPtr& object) {
        Press(object);
        Release(object);
    }
};
