#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

// Functions that determine what the client currently displays. Scene objects are identified by their name, or
// by a path of names such as "Dialog/Button1", which matches a Button1 anywhere below a Dialog.

std::vector<engine::Ptr<engine::SceneObject>> FindActive(const std::string& path);
// Returns the first name in the path that no object has: neither one in the world, visible or not, nor one in
// a scene or prefab. Returns an empty string if there is none.
std::string FindUnknownName(const std::string& path);
glm::vec2 CenterOf(const engine::Ptr<engine::SceneObject>& object);  // in screen coordinates
// Returns true if the object is a toggle that is on.
bool IsOn(const engine::Ptr<engine::SceneObject>& object);
// Returns true if the object is a button or another control that is disabled.
bool IsDisabled(const engine::Ptr<engine::SceneObject>& object);

// Something that an object displays.
struct Content {
    enum class Kind { Text, Image, Gauge };
    Kind kind = Kind::Text;
    std::string value;  // the text, the name of the image, or how much of the gauge is filled, in percent

    std::string ToString() const;  // in the notation of the command `see`
};
// Returns true if one object with this path displays all these contents, in this order. They can be parts of
// longer texts or names, but numbers must be complete: "3" isn't found in "13".
bool Shows(const std::string& path, const std::vector<Content>& contents);
// Returns how many of these contents an object displays, in this order, before the first missing one.
std::size_t CountShown(const std::string& path, const std::vector<Content>& contents);

std::string AllTextsOf(const std::string& path);  // returns the texts that the object displays, one per line
std::string TextOf(const std::string& path);      // returns the first line of AllTextsOf

// Returns true if the scene is visible and accepts input, and the header displays its name.
bool IsSceneReady(const std::string& scene);
