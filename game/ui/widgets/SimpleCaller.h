#pragma once
#include "game/ui/widgets/PrefabCallerBase.h"

namespace game {

// A placeholder that is replaced by an instance of a prefab. The prefab is specified by reference or by path.
class SimpleCaller : public PrefabCallerBase {
public:
    ObjectPtr PrefabAsset;
    std::string PrefabPath;

    void Clear();

protected:
    ObjectPtr OnCreatePrefab() override;

private:
    BOOST_DESCRIBE_CLASS(SimpleCaller, (PrefabCallerBase), (PrefabAsset, PrefabPath), (), ())
};

}  // namespace game
