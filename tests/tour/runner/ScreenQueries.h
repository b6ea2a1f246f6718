#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

// Functions that determine what the client currently displays. Scene objects are identified by their name, or
// by a path of names such as "Dialog/Button1", which matches a Button1 anywhere below a Dialog.

std::vector<engine::Ptr<engine::SceneObject>> FindActive(const std::string& path);
glm::vec2 CenterOf(const engine::Ptr<engine::SceneObject>& object);  // in screen coordinates
// Returns true if the object is a toggle that is on.
bool IsOn(const engine::Ptr<engine::SceneObject>& object);

// Return true if the object displays text that contains `text`, or an image whose name contains `name`.
bool ShowsText(const std::string& path, const std::string& text);
bool ShowsImage(const std::string& path, const std::string& name);

std::string TextOf(const std::string& path);  // returns the object's first non-empty text

bool IsSceneReady(const std::string& scene);  // returns true if the scene is visible and accepts input
