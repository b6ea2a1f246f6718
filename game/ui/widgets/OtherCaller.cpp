#include "game/ui/widgets/OtherCaller.h"

#include <optional>

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {
namespace {

using Type = OtherCaller::PrefabType;
using V = glm::vec2;

struct Place {
    V anchorMin, anchorMax, pivot;
    std::optional<V> position;
};
struct Widget {
    Type type;
    const char* path;
    std::optional<Place> standard;
    std::optional<V> size;
    bool isList = false;  // lists fill their placeholder, the others keep their own size
};

constexpr V zero{0, 0}, half{0.5f, 0.5f}, one{1, 1}, rightMiddle{1, 0.5f};
const Widget widgets[] = {
    {Type::RowListSet, "UI/Other/Prefabs/RowListSet", Place{zero, one, half, V(-0.5f, -3)}, V(-55, -158),
     true},
    {Type::GridListSetWidth4, "UI/Other/Prefabs/GridListSet",
     Place{rightMiddle, rightMiddle, rightMiddle, V(-40, -28)}, V(910, 564), true},
    {Type::GridListSetWidth6, "UI/Other/Prefabs/GridListSet", Place{zero, one, half, V(-1, -4)}, V(-50, -152),
     true},
    {Type::PagerSet, "UI/Other/Prefabs/PagerSet", Place{zero, zero, zero, V(11, 12)}, V(330, 44)},
    {Type::TotalViewSet, "UI/Other/Prefabs/TotalViewSet", Place{zero, zero, zero, V(371, 12)}, V(128, 44)},
    {Type::ExpirationViewSet, "UI/Other/Prefabs/ExpirationViewSet", {}, V(180, 56)},
    {Type::ItemIcon, "UI/Icon/Prefabs/ItemIcon", Place{half, half, half, {}}, V(200, 168)},
    {Type::FootballerIcon, "UI/Icon/Prefabs/FootballerIcon", Place{half, half, half, {}}, V(200, 168)},
    {Type::FootballerSkillIcon, "UI/Icon/Prefabs/FootballerSkillIcon", {}, V(56, 78)},
    {Type::FootballerIconSelectDialog,
     "UI/Other/Prefabs/FootballerIconSelectDialog",
     Place{zero, one, half, {}},
     {}},
    {Type::EquipmentIconSelectDialog,
     "UI/Other/Prefabs/EquipmentIconSelectDialog",
     Place{zero, one, half, {}},
     {}},
    {Type::IconSelectFootballerInfo, "UI/Other/Prefabs/IconSelectFootballerInfo", {}, V(460, 260)},
    {Type::RowListSetPool, "UI/Other/Prefabs/RowListSetPool", Place{zero, one, half, V(3, -39)}, V(-62, -94),
     true},
    {Type::EquipmentChange, "UI/Other/Prefabs/GridListSet",
     Place{rightMiddle, rightMiddle, rightMiddle, V(-41.4f, -24)}, V(864.9f, 560), true},
};

const Widget* Find(Type type) {
    for (const Widget& widget : widgets)
        if (widget.type == type) return &widget;
    return nullptr;
}

}  // namespace

void OtherCaller::SetupEachPrefab() {
    if (Prefab == PrefabType::Non) return;
    Clear();
    const Widget* widget = Find(Prefab);
    if (!widget) {
        Debug::LogWarning("not support prefab type=", static_cast<int>(Prefab));
        return;
    }
    bool isStandard = Setting == SettingType::Standard;
    if (isStandard && widget->standard) {
        const Place& place = *widget->standard;
        transform().SetAnchors(place.anchorMin, place.anchorMax);
        transform().SetPivot(place.pivot);
        if (place.position) transform().SetAnchoredPosition(*place.position);
    }
    if (widget->size && (isStandard || !widget->isList)) transform().SetSizeDelta(*widget->size);
    SetCanResize(widget->isList);
}

OtherCaller::ObjectPtr OtherCaller::OnCreatePrefab() {
    SetupEachPrefab();
    if (Prefab == PrefabType::Non) return SimpleCaller::OnCreatePrefab();
    const Widget* widget = Find(Prefab);
    return widget ? CreatePrefab(widget->path) : nullptr;
}

REGISTER_COMPONENT(OtherCaller)

}  // namespace game
