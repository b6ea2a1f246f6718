#pragma once
#include "engine/core/Component.h"
#include "engine/draw/Material.h"
#include "engine/models/Skin.h"

namespace engine {

// A body put together from model files, such as a footballer from his kit and his head. The first file brings
// the nodes, which come to stand below the object; what these nodes move becomes one mesh on the object
// itself.
class Figure : public Component {
public:
    std::vector<std::string> Files;  // built-in ones, shown from the start
    // By their names in the files, in the order in which they are drawn. What has none of them isn't shown.
    std::vector<MaterialRef> Materials;

    // The same with models from elsewhere, in place of those before.
    void Show(const std::vector<ModelRef>& models);

    void OnCreated() override;

private:
    std::vector<Ptr<SceneObject>> PlaceNodes(const Model& model);
    void ShowBody(const std::vector<ModelRef>& models, const std::vector<Ptr<SceneObject>>& nodes);
    MaterialRef MaterialNamed(std::string_view name) const;

    std::shared_ptr<const Skin> skin;  // held for others like this one

    BOOST_DESCRIBE_CLASS(Figure, (Component), (Files, Materials), (), ())
};

}  // namespace engine
