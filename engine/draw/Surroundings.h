#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <vector>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"

namespace engine {

// The light and air of the 3D world as a whole: light from everywhere, fog, baked lightmaps.
struct Surroundings {
    enum class FogKind { Linear, Exponential, ExponentialSquared };

    Color AmbientColor{0.5f, 0.5f, 0.5f};
    float AmbientIntensity = 1;

    bool HasFog = false;
    FogKind Fog = FogKind::Linear;
    Color FogColor{0.5f, 0.5f, 0.5f};
    float FogDensity = 0.01f;
    float FogStart = 0, FogEnd = 300;  // of linear fog, in world units before the camera

    std::vector<TextureRef> Lightmaps;  // mesh renderers choose theirs by its place

    static Surroundings& Current();

    BOOST_DESCRIBE_NESTED_ENUM(FogKind, Linear, Exponential, ExponentialSquared)
};
BOOST_DESCRIBE_STRUCT(Surroundings, (),
                      (AmbientColor, AmbientIntensity, HasFog, Fog, FogColor, FogDensity, FogStart, FogEnd,
                       Lightmaps))

}  // namespace engine
