#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

// What somebody who looks at the screen finds there. An object is told by its name, or a path of names.

std::vector<engine::Ptr<engine::SceneObject>> Named(const std::string& path);  // the active ones
glm::vec2 MiddleOf(const engine::Ptr<engine::SceneObject>& object);
bool IsOn(const engine::Ptr<engine::SceneObject>& object);

bool Shows(const std::string& path, const std::string& text);
bool ShowsPicture(const std::string& path, const std::string& name);  // known by a part of its name
std::string ShownIn(const std::string& path);                         // the first text there

bool IsShown(const std::string& scene);  // and takes input
