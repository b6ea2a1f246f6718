#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <vector>

#include "engine/core/Color.h"
#include "engine/resources/Texture.h"

namespace engine {

// Scene-wide rendering settings: ambient light, fog and lightmaps.
struct Environment {
    enum class FogKind { Linear, Exponential, ExponentialSquared };

    Color AmbientColor{0.5f, 0.5f, 0.5f};
    float AmbientIntensity = 1;

    bool HasFog = false;
    FogKind Fog = FogKind::Linear;
    Color FogColor{0.5f, 0.5f, 0.5f};
    float FogDensity = 0.01f;
    float FogStart = 0, FogEnd = 300;  // linear fog only: distances from the camera in world units

    std::vector<TextureRef> Lightmaps;  // indexed by MeshRenderer::Lightmap
    // Empty, or for each lightmap the direction that most of its light comes from. Colour channels from 0 to
    // 1 contain coordinates from -0.5 to 0.5. Alpha is 0.5 plus half the cosine of the angle between the
    // light and the surface for which the lightmap was baked.
    std::vector<TextureRef> LightmapDirections;

    static Environment& Current() {
        static Environment current;
        return current;
    }

    BOOST_DESCRIBE_NESTED_ENUM(FogKind, Linear, Exponential, ExponentialSquared)
};
BOOST_DESCRIBE_STRUCT(Environment, (),
                      (AmbientColor, AmbientIntensity, HasFog, Fog, FogColor, FogDensity, FogStart, FogEnd,
                       Lightmaps, LightmapDirections))

}  // namespace engine
