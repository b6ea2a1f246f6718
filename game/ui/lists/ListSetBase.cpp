#include "game/ui/lists/ListSetBase.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/core/Prefab.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

using NodeType = ListSetBase::ListNodeType;

struct NodeKind {
    NodeType type;
    std::optional<glm::vec2> size;
    glm::vec2 space;
    bool supportsLongPress;
};
// clang-format off
const NodeKind nodeKinds[] = {
    {NodeType::RosterList,                  {{204, 173}},   {4, 5},    true},
    {NodeType::RosterItem,                  {{204, 173}},   {4, 5},    true},
    {NodeType::RosterSell,                  {{204, 173}},   {4, 5},    true},
    {NodeType::SubstitudeFromReserveButton, {{204, 173}},   {10, 15},  true},
    {NodeType::SubstitudeFromRoleChange,    {{204, 173}},   {10, 15},  true},
    {NodeType::EquipmentItemList,           {{253, 212}},   {3, 9.6f}, false},
    {NodeType::NormalItemList,              {{204, 173}},   {4, 5},    false},
    {NodeType::SellConfirm,                 {{163, 138.4f}},{5, 21},   false},
    {NodeType::UseItemList,                 {{204, 173}},   {4, 5},    false},
    {NodeType::RewardItemList,              {{204, 173}},   {12, 14},  false},
    {NodeType::CollectionList,              {{204, 173}},   {4, 5},    true},
    {NodeType::EmblemList,                  {{200, 180}},   {4, 5},    false},
    {NodeType::UniformList,                 {{200, 180}},   {4, 5},    false},
    {NodeType::GachaHistory,                {{1175, 96}},   {0, 12},   false},
    {NodeType::FriendList,                  {{1175, 96}},   {0, 12},   false},
    {NodeType::GachaDetails,                {{1175, 96}},   {0, -44},  false},
    {NodeType::TrainingEnhancementBase,     {{204, 173}},   {4, 5},    true},
    {NodeType::TrainingEnhancementMaterial, {{204, 173}},   {4, 5},    true},
    {NodeType::TrainingLimitBreakBase,      {{204, 173}},   {4, 5},    true},
    {NodeType::TrainingLimitBreakMaterial,  {{204, 173}},   {4, 5},    true},
    {NodeType::MissionList,                 {{1240, 96}},   {0, 8},    false},
    {NodeType::CSHistoryList,               {{1157, 56}},   {4, 5},    false},
    {NodeType::TrophyList,                  {{1219, 310}},  {4, 5},    false},
    {NodeType::TrophyDetailList,            {{460, 64}},    {4, 5},    false},
    {NodeType::EventShopLIst,               std::nullopt,   {0, 190},  false},
};
// clang-format on

// Minimum number of lines for which a list creates scene objects. When the player scrolls, the list reuses
// them for other lines.
constexpr int ListPoolLines = 14, GridPoolLines = 7;

constexpr int MaxLinesAboveView = 2;  // lines further above the visible area are reused below it

int LineCount(int count, int columns) { return (count + columns - 1) / columns; }

// Deactivates a scene object until the end of the scope.
class HiddenScope {
public:
    explicit HiddenScope(engine::Ptr<engine::SceneObject> object) : object(std::move(object)) {
        this->object->SetActive(false);
    }
    HiddenScope(const HiddenScope&) = delete;
    ~HiddenScope() {
        if (object) object->SetActive(true);
    }

private:
    engine::Ptr<engine::SceneObject> object;
};

}  // namespace

// Displays the entries. Cancels a previous call to Show that is still creating its nodes.
engine::Routine ListSetBase::Show(std::string nodePrefab, ListOptions options, std::size_t count,
                                  UpdateNode setUp) {
    SetNodeSizeAndSetupCustomScroll(options.type);
    setUpNode = std::move(setUp);
    entryCount = static_cast<int>(count);
    buildRoutine.Stop();
    buildRoutine = StartRoutine(Build(nodePrefab, options));
    co_await engine::Until([this] { return IsGeneratedPrefabs; });
    Rebind();
}

void ListSetBase::Rebind() {
    const int firstEntry = CurrentLineNO * ColumnNumMax;
    for (std::size_t i = 0; i < BaseNodeList.size(); ++i)
        ShowEntry(firstEntry + static_cast<int>(i), BaseNodeList[i]);
}

// Fills a node with the entry at the given index. Hides the node if there is no such entry.
void ListSetBase::ShowEntry(int index, const ObjectPtr& node) const {
    const bool hasEntry = index >= 0 && index < entryCount;
    node->SetActive(hasEntry);
    if (hasEntry) setUpNode(index, node);
}

void ListSetBase::SetNodeSizeAndSetupCustomScroll(ListNodeType listNodeType) {
    for (const NodeKind& kind : nodeKinds)
        if (kind.type == listNodeType) {
            NodeSize = kind.size.value_or(NodeSize);
            NodeSpace = kind.space;
            ScrollRect->IsLongTouchExternl = kind.supportsLongPress;
        }
}

// Replaces the nodes of the list. Fades out the old nodes and fades in the new ones.
engine::Routine ListSetBase::Build(std::string nodePrefab, ListOptions options) {
    ScrollRect->Vertical = options.isScroll;
    IsGeneratedPrefabs = false;
    LoadingScope locked(LoadingScope::Kind::Lock);

    const bool isGrid = options.columns > 1;
    constexpr bool fadeOut = false, fadeIn = true;  // values of the parameter `enter`
    if (options.isAnimation && !IsFirstDisp)
        co_await (isGrid ? MenuDirection::GridExitByFade(ScrollRect)
                         : MenuDirection::EnterRowList(ScrollRect, fadeOut));

    ReplaceNodes(std::move(nodePrefab), options.columns);
    {
        HiddenScope hiddenRows(ScrollRect->Object());
        HiddenScope hiddenScrollbar(ScrollRect->VerticalScrollbar->Object());
        co_await engine::NextFrame();
    }
    IsGeneratedPrefabs = true;

    if (options.isAnimation && isGrid)
        StartRoutine(MenuDirection::EnterRowList(ScrollRect, fadeIn));
    else if (options.isAnimation)
        co_await MenuDirection::EnterRowList(ScrollRect, fadeIn);
    IsFirstDisp = false;
}

// Removes all nodes, and creates new ones at the top of the list.
void ListSetBase::ReplaceNodes(std::string nodePrefab, int columns) {
    RemoveNodes();
    NodePrefab = std::move(nodePrefab);
    ColumnNumMax = columns;
    ChangedNodeSize = NodeSize + NodeSpace;
    ResizeContent();

    const int maxNodes = PoolLines() * ColumnNumMax;
    ScrollRect->OnValueChanged.RemoveHandlersOf(this);
    if (maxNodes < entryCount) ScrollRect->OnValueChanged.Add({this, &ListSetBase::OnScroll});
    CreateNodes(std::min(maxNodes, entryCount));
}

// Makes the scrollable area large enough for all entries.
void ListSetBase::ResizeContent() {
    const int lines = LineCount(entryCount, ColumnNumMax);
    glm::vec2 size = ChangedNodeSize * glm::vec2(static_cast<float>(ColumnNumMax), static_cast<float>(lines));
    engine::Transform& content = ScrollRect->Content->transform;
    const bool isStretched = content.AnchorMin().x < content.AnchorMax().x;
    if (isStretched) size.x = content.Size().x;
    content.SetSize(size);
}

void ListSetBase::Clear() {
    buildRoutine.Stop();
    entryCount = 0;
    IsGeneratedPrefabs = true;  // a running call to Show waits for this
    RemoveNodes();
}

void ListSetBase::RemoveNodes() {
    RemoveRows();
    BaseNodeList.clear();
    CurrentLineNO = 0;
    IsFirstDisp = true;
    ScrollRect->SetVerticalPosition(1);
}

// Returns the number of lines that need nodes to fill the visible area at any scroll position.
int ListSetBase::PoolLines() const {
    const int minLines = ColumnNumMax > 1 ? GridPoolLines : ListPoolLines;
    if (ChangedNodeSize.y <= 0) return minLines;
    const float visibleLines = std::ceil(ScrollRect->transform().Size().y / ChangedNodeSize.y);
    return std::max(minLines, MaxLinesAboveView + static_cast<int>(visibleLines));
}

// Adds nodes after the existing ones, until there are `count`.
void ListSetBase::CreateNodes(int count) {
    CurrentRowNum = LineCount(count, ColumnNumMax);
    for (int i = static_cast<int>(BaseNodeList.size()); i < count; ++i) {
        BaseNodeList.push_back(engine::Instantiate(NodePrefab, GetContainer()));
        Place(BaseNodeList.back(), CurrentLineNO + i / ColumnNumMax, i % ColumnNumMax);
    }
}

void ListSetBase::Place(const ObjectPtr& node, int line, int column) const {
    node->transform.SetAnchoredPosition(ChangedNodeSize *
                                        glm::vec2(static_cast<float>(column), static_cast<float>(-line)));
}

// Moves nodes that have left the visible area to the other end of the list, one line at a time.
void ListSetBase::OnScroll(glm::vec2) {
    const float height = ChangedNodeSize.y;
    if (BaseNodeList.empty() || height <= 0) return;

    const bool hasBecomeTaller = PoolLines() > CurrentRowNum;  // the player has resized the window
    if (hasBecomeTaller) {
        CreateNodes(PoolLines() * ColumnNumMax);
        Rebind();
    }

    const float y = ScrollRect->Content->transform.AnchoredPosition().y;
    while (y - static_cast<float>(CurrentLineNO) * height > MaxLinesAboveView * height) MoveLineDown();
    while (y - static_cast<float>(CurrentLineNO) * height < 0) MoveLineUp();
}

// Moves the nodes of the first line below the last one, and fills them with the next entries.
void ListSetBase::MoveLineDown() {
    const int line = CurrentLineNO + CurrentRowNum;
    ++CurrentLineNO;
    for (int column = 0; column < ColumnNumMax; ++column) {
        ObjectPtr node = BaseNodeList.front();
        std::rotate(BaseNodeList.begin(), BaseNodeList.begin() + 1, BaseNodeList.end());
        node->SetSiblingIndex(static_cast<int>(BaseNodeList.size()));
        Place(node, line, column);
        ShowEntry(ColumnNumMax * line + column, node);
    }
}

// Moves the nodes of the last line above the first one, and fills them with the previous entries.
void ListSetBase::MoveLineUp() {
    --CurrentLineNO;
    const int line = CurrentLineNO;
    for (int column = ColumnNumMax - 1; column >= 0; --column) {
        ObjectPtr node = BaseNodeList.back();
        std::rotate(BaseNodeList.begin(), BaseNodeList.end() - 1, BaseNodeList.end());
        node->SetSiblingIndex(0);
        Place(node, line, column);
        ShowEntry(ColumnNumMax * line + column, node);
    }
}

}  // namespace game
