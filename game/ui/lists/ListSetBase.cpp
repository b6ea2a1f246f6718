#include "game/ui/lists/ListSetBase.h"

#include <algorithm>
#include <optional>

#include "engine/core/Prefab.h"
#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/flow/Loading.h"
#include "game/ui/MenuDirection.h"
#include "game/ui/widgets/PrefabCallerBase.h"

namespace game {
namespace {

using Type = ListSetBase::ListNodeType;

struct NodeKind {
    Type type;
    std::optional<glm::vec2> size;
    glm::vec2 space;
    bool longTouch;
};
// clang-format off
const NodeKind nodeKinds[] = {
    {Type::RosterList,                  {{204, 173}},   {4, 5},    true},
    {Type::RosterItem,                  {{204, 173}},   {4, 5},    true},
    {Type::RosterSell,                  {{204, 173}},   {4, 5},    true},
    {Type::SubstitudeFromReserveButton, {{204, 173}},   {10, 15},  true},
    {Type::SubstitudeFromRoleChange,    {{204, 173}},   {10, 15},  true},
    {Type::EquipmentItemList,           {{253, 212}},   {3, 9.6f}, false},
    {Type::NormalItemList,              {{204, 173}},   {4, 5},    false},
    {Type::SellConfirm,                 {{163, 138.4f}},{5, 21},   false},
    {Type::UseItemList,                 {{204, 173}},   {4, 5},    false},
    {Type::RewardItemList,              {{204, 173}},   {12, 14},  false},
    {Type::CollectionList,              {{204, 173}},   {4, 5},    true},
    {Type::EmblemList,                  {{200, 180}},   {4, 5},    false},
    {Type::UniformList,                 {{200, 180}},   {4, 5},    false},
    {Type::GachaHistory,                {{1175, 96}},   {0, 12},   false},
    {Type::FriendList,                  {{1175, 96}},   {0, 12},   false},
    {Type::GachaDetails,                {{1175, 96}},   {0, -44},  false},
    {Type::TrainingEnhancementBase,     {{204, 173}},   {4, 5},    true},
    {Type::TrainingEnhancementMaterial, {{204, 173}},   {4, 5},    true},
    {Type::TrainingLimitBreakBase,      {{204, 173}},   {4, 5},    true},
    {Type::TrainingLimitBreakMaterial,  {{204, 173}},   {4, 5},    true},
    {Type::MissionList,                 {{1240, 96}},   {0, 8},    false},
    {Type::CSHistoryList,               {{952, 72}},    {4, 5},    false},
    {Type::TrophyList,                  {{952, 184}},  {4, 5},    false},
    {Type::TrophyDetailList,            {{460, 64}},    {4, 5},    false},
    {Type::EventShopLIst,               std::nullopt,   {0, 190},  false},
};
// clang-format on

int LinesFor(int count, int columns) { return (count + columns - 1) / columns; }

// Out of sight until it is let go.
class Hidden {
public:
    explicit Hidden(engine::Ptr<engine::SceneObject> object) : object(std::move(object)) {
        this->object->SetActive(false);
    }
    Hidden(const Hidden&) = delete;
    ~Hidden() {
        if (object) object->SetActive(true);
    }

private:
    engine::Ptr<engine::SceneObject> object;
};

}  // namespace

engine::Routine ListSetBase::Show(std::string nodePrefab, Look look, std::size_t count, UpdateNode bind) {
    constexpr int PoolLines = 7;  // of a grid: what is seen, and two lines to spare
    const bool isGrid = look.columns > 1;
    SetNodeSizeAndSetupCustomScroll(look.type);
    bindNode = std::move(bind);
    entryCount = static_cast<int>(count);
    UpdateNode update(this, [this](int index, ObjectPtr node) {
        const bool isThere = index >= 0 && index < entryCount;
        node->SetActive(isThere);
        if (isThere) bindNode(index, node);
    });
    co_await Generate(Initialize(engine::Prefab::Find(nodePrefab),
                                 isGrid ? ListSetType::GridList : ListSetType::RowList,
                                 isGrid ? PoolLines * look.columns : RowPoolNum, entryCount, update,
                                 look.columns, look.isAnimation, look.isScroll));
    Rebind();
}

void ListSetBase::Rebind() {
    for (std::size_t i = 0; i < BaseNodeList.size(); ++i)
        OnUpdateNode(CurrentLineNO * ColumnNumMax + static_cast<int>(i), BaseNodeList[i]->Object());
}

void ListSetBase::SetNodeSizeAndSetupCustomScroll(ListNodeType listNodeType) {
    for (const NodeKind& kind : nodeKinds)
        if (kind.type == listNodeType) {
            NodeSize = kind.size.value_or(NodeSize);
            NodeSpace = kind.space;
            ScrollRect->IsLongTouchExternl = kind.longTouch;
        }
}

engine::Routine ListSetBase::Initialize(ObjectPtr nodePrefab, ListSetType listSetType, int poolNum,
                                        int maxCount, UpdateNode onUpdateNode, int horizontalNum,
                                        bool isAnimation, bool isScroll) {
    ScrollRect->Vertical = isScroll;
    IsGeneratedPrefabs = false;
    LoadingHold locked(LoadingHold::Kind::Lock);
    NothingText->SetText(TextManager::Instance().GetString("NOTHING_EXISIT_GRID_LIST_ITEM"));
    if (!IsFirstDisp && isAnimation) co_await FadeOut(listSetType);

    Clear();
    ColumnNumMax = std::max(horizontalNum, 1);
    ChangedNodeSize = NodeSize + NodeSpace;
    OnUpdateNode = std::move(onUpdateNode);
    ScrollRect->Content->transform.SetSize(
        ChangedNodeSize *
        glm::vec2(static_cast<float>(ColumnNumMax), static_cast<float>(LinesFor(maxCount, ColumnNumMax))));
    if (poolNum < maxCount) {
        ScrollRect->OnValueChanged.RemoveOf(this);
        ScrollRect->OnValueChanged.Add({this, &ListSetBase::OnScroll});
    } else {
        ScrollRect->OnValueChanged.Clear();
    }
    CurrentRowNum = LinesFor(std::min(poolNum, maxCount), ColumnNumMax);
    CreateNodes(nodePrefab, std::min(CurrentRowNum * ColumnNumMax, maxCount));
    {
        Hidden hidden(ScrollRect->Object());
        co_await engine::NextFrame();
    }
    OnNodesCreated();
    IsGeneratedPrefabs = true;
    if (isAnimation && listSetType == ListSetType::GridList)
        StartRoutine(MenuDirection::EnterRowList(nullptr, nullptr, ScrollRect, true));
    else if (isAnimation)
        co_await MenuDirection::EnterRowList(nullptr, nullptr, ScrollRect, true);
    locked.Release();
    IsFirstDisp = false;
    IsInitList = true;
    InitializedCallbackAction();
}

engine::Routine ListSetBase::Generate(engine::Routine initialize) {
    AbortProcess();
    setUp = StartRoutine(std::move(initialize));
    co_await engine::Until([this] { return IsGeneratedPrefabs; });
}

engine::Routine ListSetBase::FadeOut(ListSetType listSetType) {
    if (listSetType == ListSetType::GridList)
        co_await MenuDirection::GridEnterByFade(nullptr, ScrollRect, false, nullptr, false, this,
                                                SoundResourceID::None);
    else
        co_await MenuDirection::EnterRowList(nullptr, nullptr, ScrollRect, false);
}

// The old ones leave the content at once: what counts its children counts the new ones.
void ListSetBase::Clear() {
    for (const auto& node : std::vector(ScrollRect->Content->Children())) {
        node->SetActive(false);
        node->SetParent(nullptr);
        engine::Destroy(node);
    }
    BaseNodeList.clear();
    CurrentLineNO = 0;
    IsFirstDisp = true;
    ScrollRect->SetVerticalPosition(1);
}

void ListSetBase::CreateNodes(const ObjectPtr& nodePrefab, int count) {
    for (int i = 0; i < count; ++i) {
        ObjectPtr object = engine::Instantiate(nodePrefab, ScrollRect->Content);
        auto node = object ? object->Get<ListNodeBase>() : nullptr;
        if (!node) {
            Debug::LogError("a list node without ListNodeBase: ", nodePrefab ? nodePrefab->name : "none");
            return;
        }
        node->Initialize(i);
        Place(node, i / ColumnNumMax, i % ColumnNumMax);
        BaseNodeList.push_back(node);
    }
}

void ListSetBase::Place(const engine::Ptr<ListNodeBase>& node, int line, int column) {
    node->transform().SetAnchoredPosition(ChangedNodeSize *
                                          glm::vec2(static_cast<float>(column), static_cast<float>(-line)));
}

// Up to two whole lines stay above the view.
void ListSetBase::OnScroll(glm::vec2) {
    const float height = ChangedNodeSize.y;
    if (BaseNodeList.empty() || height <= 0) return;
    const float y = ScrollRect->Content->transform.AnchoredPosition().y;
    while (y - static_cast<float>(CurrentLineNO) * height > 2 * height) MoveLineDown();
    while (y - static_cast<float>(CurrentLineNO) * height < 0) MoveLineUp();
}

void ListSetBase::MoveLineDown() {
    int line = CurrentRowNum + CurrentLineNO++;
    for (int column = 0; column < ColumnNumMax; ++column) {
        auto node = BaseNodeList.front();
        std::rotate(BaseNodeList.begin(), BaseNodeList.begin() + 1, BaseNodeList.end());
        node->Object()->SetSiblingIndex(static_cast<int>(BaseNodeList.size()));
        Place(node, line, column);
        OnUpdateNode(ColumnNumMax * line + column, node->Object());
    }
}

void ListSetBase::MoveLineUp() {
    int line = --CurrentLineNO;
    for (int column = ColumnNumMax - 1; column >= 0; --column) {
        auto node = BaseNodeList.back();
        std::rotate(BaseNodeList.begin(), BaseNodeList.end() - 1, BaseNodeList.end());
        node->Object()->SetSiblingIndex(0);
        Place(node, line, column);
        OnUpdateNode(ColumnNumMax * line + column, node->Object());
    }
}

ListSetBase::ObjectPtr ListSetBase::GetContainer() const {
    auto helper = Get<PrefabCallerHelper>();
    ObjectPtr container = helper ? helper->ChildrenContainer : nullptr;
    return container && container->transform.IsRect() ? container : nullptr;
}

void ListSetBase::UpdateNothingText() {
    ObjectPtr container = GetContainer();
    if (!container) return;
    const auto& rows = container->Children();
    bool isEmpty =
        std::none_of(rows.begin(), rows.end(), [](const ObjectPtr& row) { return row->ActiveSelf(); });
    NothingText->SetEnabled(isEmpty);
    if (NothingView) NothingView->SetActive(isEmpty);
}

REGISTER_COMPONENT(ListSetBase)

}  // namespace game
