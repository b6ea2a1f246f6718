#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"

// Combines several frames of the client into one image, so developers can inspect animations. The environment
// variable WIDTH sets the width of each frame in pixels.
class FilmStrip {
public:
    void Add();  // renders the current frame and appends it
    void Save(const std::string& name);

private:
    std::vector<engine::Bitmap> frames;
};
