/*
 * Creates one of several shared widgets from a table that maps each type to its prefab, size and
 * standard placement. OnCreatePrefab first has SetupEachPrefab lay out the placeholder, then
 * creates the prefab from the same table row. With the type Non, the layout is left alone and
 * SimpleCaller creates its own prefab.
 */
#include "game/ui/widgets/OtherCaller.h"

#include <optional>

#include "engine/core/Register.h"
#include "game/core/Debug.h"

namespace game {
namespace {

using Type = OtherCaller::PrefabType;
using glm::vec2;

struct Placement {
    vec2 anchorMin, anchorMax, pivot;
    // If empty, the placeholder keeps its position even with the Standard setting, as for
    // ItemIcon.
    std::optional<vec2> position;
};
// Types can share a prefab and differ only in layout: GridListSetWidth4, GridListSetWidth6 and
// EquipmentChange all use GridListSet.
struct Widget {
    Type type;
    bool isList;  // true for lists, which are resized to the placeholder; other widgets keep their size
    const char* path;
    // If empty, the placeholder keeps its own size, as for the two select dialogs.
    std::optional<vec2> size;
    // If empty, the Standard setting only applies the size, as for ExpirationViewSet.
    std::optional<Placement> standardPlacement;
};

constexpr vec2 bottomLeft{0, 0}, center{0.5f, 0.5f}, topRight{1, 1}, rightCenter{1, 0.5f};
constexpr std::nullopt_t none = std::nullopt;
// clang-format off
const Widget widgets[] = {
    {Type::RowListSet,                 true,  "UI/Other/Prefabs/RowListSet",                 vec2(-55, -158),   Placement{bottomLeft, topRight, center, vec2(-0.5f, -3)}},
    {Type::RowListSetPool,             true,  "UI/Other/Prefabs/RowListSetPool",             vec2(-62, -94),    Placement{bottomLeft, topRight, center, vec2(3, -39)}},
    {Type::GridListSetWidth4,          true,  "UI/Other/Prefabs/GridListSet",                vec2(910, 564),    Placement{rightCenter, rightCenter, rightCenter, vec2(-40, -28)}},
    {Type::GridListSetWidth6,          true,  "UI/Other/Prefabs/GridListSet",                vec2(-50, -152),   Placement{bottomLeft, topRight, center, vec2(-1, -4)}},
    {Type::EquipmentChange,            true,  "UI/Other/Prefabs/GridListSet",                vec2(864.9f, 560), Placement{rightCenter, rightCenter, rightCenter, vec2(-41.4f, -24)}},
    {Type::PagerSet,                   false, "UI/Other/Prefabs/PagerSet",                   vec2(330, 44),     Placement{bottomLeft, bottomLeft, bottomLeft, vec2(11, 12)}},
    {Type::TotalViewSet,               false, "UI/Other/Prefabs/TotalViewSet",               vec2(128, 44),     Placement{bottomLeft, bottomLeft, bottomLeft, vec2(371, 12)}},
    {Type::ExpirationViewSet,          false, "UI/Other/Prefabs/ExpirationViewSet",          vec2(180, 56),     none},
    {Type::ItemIcon,                   false, "UI/Icon/Prefabs/ItemIcon",                    vec2(200, 168),    Placement{center, center, center, none}},
    {Type::FootballerIcon,             false, "UI/Icon/Prefabs/FootballerIcon",              vec2(200, 168),    Placement{center, center, center, none}},
    {Type::FootballerSkillIcon,        false, "UI/Icon/Prefabs/FootballerSkillIcon",         vec2(56, 78),      none},
    {Type::FootballerIconSelectDialog, false, "UI/Other/Prefabs/FootballerIconSelectDialog", none,              Placement{bottomLeft, topRight, center, none}},
    {Type::EquipmentIconSelectDialog,  false, "UI/Other/Prefabs/EquipmentIconSelectDialog",  none,              Placement{bottomLeft, topRight, center, none}},
    {Type::IconSelectFootballerInfo,   false, "UI/Other/Prefabs/IconSelectFootballerInfo",   vec2(460, 260),    none},
};
// clang-format on

const Widget* FindWidget(Type type) {
    for (const Widget& widget : widgets)
        if (widget.type == type) return &widget;
    // A type without a row isn't fatal: SetupEachPrefab logs a warning and OnCreatePrefab returns
    // null.
    return nullptr;
}

}  // namespace

void OtherCaller::SetupEachPrefab() {
    // Returns before Clear, so a placeholder without a shared widget isn't touched.
    if (Prefab == PrefabType::Non) return;
    Clear();
    const Widget* widget = FindWidget(Prefab);
    if (!widget) {
        Debug::LogWarning("not support prefab type=", static_cast<int>(Prefab));
        return;
    }

    const bool isStandard = Setting == SettingType::Standard;
    // For example, a Standard PagerSet is anchored at the bottom left with its position at (11,
    // 12).
    if (isStandard && widget->standardPlacement) {
        const Placement& placement = *widget->standardPlacement;
        transform().SetAnchors(placement.anchorMin, placement.anchorMax);
        transform().SetPivot(placement.pivot);
        if (placement.position) transform().SetAnchoredPosition(*placement.position);
    }
    // Widgets that aren't lists get their size with either setting, so a Free PagerSet is still
    // 330 by 44. A Free list keeps the size of the placeholder instead.
    if (widget->size && (isStandard || !widget->isList)) transform().SetSizeDelta(*widget->size);
    SetCanResize(widget->isList);
}

OtherCaller::ObjectPtr OtherCaller::OnCreatePrefab() {
    // Must run before the widget is created, because it clears the placeholder and decides whether
    // the widget may be resized.
    SetupEachPrefab();
    if (Prefab == PrefabType::Non) return SimpleCaller::OnCreatePrefab();
    const Widget* widget = FindWidget(Prefab);
    return widget ? CreatePrefab(widget->path) : nullptr;
}

REGISTER_COMPONENT(OtherCaller)

}  // namespace game
