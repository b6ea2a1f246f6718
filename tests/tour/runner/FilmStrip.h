#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"

// A strip of several frames, saved as one image, to inspect animations. The environment variable WIDTH sets
// the width of each frame in pixels.
class FilmStrip {
public:
    void Add();  // draws and appends the current frame
    void Save(const std::string& name);

private:
    std::vector<engine::Bitmap> moments;
};
