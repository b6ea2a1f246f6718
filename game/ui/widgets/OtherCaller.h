#pragma once
#include <boost/describe/enum.hpp>

#include "game/ui/widgets/SimpleCaller.h"

namespace game {

// A placeholder that creates a shared widget, such as a list or a pager, optionally at the standard position
// for this type of widget.
class OtherCaller : public SimpleCaller {
public:
    enum class PrefabType {
        Non = -1,
        RowListSet = 0,
        GridListSetWidth4 = 1,
        GridListSetWidth6 = 2,
        PagerSet = 10,
        TotalViewSet = 11,
        ExpirationViewSet = 12,
        ItemIcon = 20,
        FootballerIcon = 21,
        FootballerSkillIcon = 22,
        FootballerIconSelectDialog = 23,
        EquipmentIconSelectDialog = 24,
        IconSelectFootballerInfo = 25,
        RowListSetPool = 26,
        EquipmentChange = 27,
    };
    // Where to display the widget. Free: at the placeholder's position. Standard: at the default position for
    // this type of widget.
    enum class SettingType { Free = 0, Standard = 10 };

    PrefabType Prefab = PrefabType::Non;
    SettingType Setting = SettingType::Free;

    void SetupEachPrefab();

protected:
    ObjectPtr OnCreatePrefab() override;

private:
    BOOST_DESCRIBE_NESTED_ENUM(PrefabType, Non, RowListSet, GridListSetWidth4, GridListSetWidth6, PagerSet,
                               TotalViewSet, ExpirationViewSet, ItemIcon, FootballerIcon, FootballerSkillIcon,
                               FootballerIconSelectDialog, EquipmentIconSelectDialog,
                               IconSelectFootballerInfo, RowListSetPool, EquipmentChange)
    BOOST_DESCRIBE_NESTED_ENUM(SettingType, Free, Standard)
    BOOST_DESCRIBE_CLASS(OtherCaller, (SimpleCaller), (Prefab, Setting), (), ())
};

}  // namespace game
