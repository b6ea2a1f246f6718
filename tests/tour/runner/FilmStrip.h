#pragma once
#include <string>
#include <vector>

#include "engine/resources/Texture.h"

// Moments of what moves, side by side in one picture. The environment's WIDTH is that of one of them, for a
// closer look.
class FilmStrip {
public:
    void Add();  // what is to be seen now
    void Save(const std::string& name);

private:
    std::vector<engine::Picture> moments;
};
