#pragma once
#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/models/Model.h"

namespace engine {

// Shows a model that is made of many things, such as a stadium: an object for each, named and tagged like it,
// that can be found, moved and coloured by itself.
class ModelParts : public Component {
public:
    std::string File;  // a built-in one
    // By their names in the file; what has none of them isn't shown.
    std::vector<MaterialRef> Materials;
    bool CastsShadow = false;

    void OnCreated() override;

private:
    bool isMade = false;  // a copy has them already

    BOOST_DESCRIBE_CLASS(ModelParts, (Component), (File, Materials, CastsShadow), (), (isMade))
};

}  // namespace engine
