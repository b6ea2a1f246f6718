#pragma once
#include <string>

#include "engine/resources/Texture.h"

namespace game {

// What is printed on the back of a shirt, in white letters with a dark edge. The same words give the same
// picture.
struct ShirtPrint {
    static engine::TextureRef Number(int number);  // nothing above 99
    static engine::TextureRef Name(const std::string& name);
};

}  // namespace game
