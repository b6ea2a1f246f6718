#pragma once
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <memory>
#include <string>

#include "engine/core/FieldTraits.h"
#include "engine/resources/Texture.h"

namespace engine {

// Surface properties of one part of a mesh. Mesh renderers don't share materials, so a copied object can be
// tinted without changing the original.
struct Material {
    // Stepped materials have toon shading with a few flat tones.
    enum class Kind { Lit, Unlit, Transparent, TransparentUnlit, Stepped };

    std::string Name;
    Kind Look = Kind::Lit;
    TextureRef Texture;
    // Transform of the texture coordinates, relative to the lower left corner of the texture. Scale is
    // applied before Offset.
    glm::vec2 Offset{0}, Scale{1};
    bool Repeats = false;    // repeats the texture beyond its edges
    bool AlphaTest = false;  // discards the transparent pixels of the texture
    // A transparent part that lies on an opaque surface, such as a line on the grass. It is drawn together
    // with the opaque parts, after those before it in the model, so that shadows darken it.
    bool IsDecal = false;
    Color Tint;
    TextureRef EmissionTexture;  // multiplied by Emission; null: white
    Color Emission{0, 0, 0};     // colour added after lighting

    bool IsTransparent() const { return Look == Kind::Transparent || Look == Kind::TransparentUnlit; }
    bool IsLit() const { return Look == Kind::Lit || Look == Kind::Transparent; }

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Lit, Unlit, Transparent, TransparentUnlit, Stepped)
};
BOOST_DESCRIBE_STRUCT(Material, (),
                      (Name, Look, Texture, Offset, Scale, Repeats, AlphaTest, IsDecal, Tint, EmissionTexture,
                       Emission))

using MaterialRef = std::shared_ptr<Material>;

template <>
struct FieldTraits<MaterialRef> {
    static void Read(const ContentNode& from, MaterialRef& field, ReferenceResolver& resolver);
    static void Copy(const MaterialRef& from, MaterialRef& to);
    static void Release(MaterialRef& field) { field = nullptr; }
};

}  // namespace engine
