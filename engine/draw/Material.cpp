/*
 * Gives each material field that is read or copied a Material of its own.
 */
#include "engine/draw/Material.h"

namespace engine {

void FieldTraits<MaterialRef>::Read(const ContentNode& from, MaterialRef& field,
                                    ReferenceResolver& resolver) {
    field = std::make_shared<Material>();
    ReadField(from, *field, resolver);
}

void FieldTraits<MaterialRef>::Copy(const MaterialRef& from, MaterialRef& to) {
    // Copies the Material itself, not the pointer; null stays null.
    to = from ? std::make_shared<Material>(*from) : nullptr;
}

}  // namespace engine
