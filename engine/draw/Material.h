#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <memory>
#include <string>

#include "engine/core/FieldTraits.h"
#include "engine/resources/Texture.h"

namespace engine {

// What a part of a mesh looks like: white and lit by default. Mesh renderers hold their own: a copy of an
// object can be tinted without touching the original.
struct Material {
    // Stepped: the light falls off in steps, as if printed.
    enum class Kind { Lit, Unlit, Transparent, TransparentUnlit, Stepped };

    std::string Name;
    Kind Look = Kind::Lit;
    TextureRef Texture;
    // Which part of the texture shows: scale first, then offset, from the texture's lower left corner.
    glm::vec2 Offset{0}, Scale{1};
    bool Repeats = false;  // the texture, beyond its edges
    bool CutsOut = false;  // what is less than half opaque isn't there, the rest is solid
    Color Tint;
    TextureRef EmissionTexture;  // white without one
    Color Emission{0, 0, 0};     // shines by itself, on top of the light

    bool IsTransparent() const { return Look == Kind::Transparent || Look == Kind::TransparentUnlit; }
    bool IsLit() const { return Look == Kind::Lit || Look == Kind::Transparent; }

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Lit, Unlit, Transparent, TransparentUnlit, Stepped)
};
BOOST_DESCRIBE_STRUCT(Material, (),
                      (Name, Look, Texture, Offset, Scale, Repeats, CutsOut, Tint, EmissionTexture, Emission))

using MaterialRef = std::shared_ptr<Material>;

template <>
struct FieldTraits<MaterialRef> {
    static void Read(const ContentNode& from, MaterialRef& field, PrefabReader& reader);
    static void Copy(const MaterialRef& from, MaterialRef& to);
    static void Release(MaterialRef& field) { field = nullptr; }
};

}  // namespace engine
