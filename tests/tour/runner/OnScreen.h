#pragma once
#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/core/SceneObject.h"

// Queries for what is visible on the screen. Objects are identified by name, or by a path of names such as
// "Dialog/Button1": each object is somewhere below the one before it.

std::vector<engine::Ptr<engine::SceneObject>> FindActive(const std::string& path);
glm::vec2 CenterOf(const engine::Ptr<engine::SceneObject>& object);
bool IsOn(const engine::Ptr<engine::SceneObject>& object);

bool ShowsText(const std::string& path, const std::string& text);
bool ShowsImage(const std::string& path, const std::string& name);  // `name`: a part of the image's name
std::string TextOn(const std::string& path);                        // the first text below the object

bool IsSceneReady(const std::string& scene);  // it is shown and accepts input
