#include "game/ui/lists/RowListSet.h"

#include "engine/core/Register.h"
#include "game/ui/widgets/PrefabCallerBase.h"

namespace game {

RowListSet::ObjectPtr RowListSet::GetContainer() const {
    auto helper = Get<PrefabCallerHelper>();
    return helper && helper->ChildrenContainer->transform.IsRect() ? helper->ChildrenContainer : nullptr;
}

void RowListSet::UpdateNothingText() {
    ObjectPtr container = GetContainer();
    bool isEmpty = container && container->Children().empty();
    NothingText->SetEnabled(isEmpty);
    if (NothingView) NothingView->SetActive(isEmpty);
}

REGISTER_COMPONENT(RowListSet)

}  // namespace game
