#pragma once
#include <string>
#include <vector>

#include "game/ui/lists/ListArea.h"

namespace game {

// A virtualized list or grid. It only has nodes for the visible entries and a few more. Nodes that scroll out
// of view are recycled at the other end of the list.
class ListSetBase : public ListArea {
public:
    // The type of a list. Determines the size and spacing of its nodes, and whether they support long
    // presses.
    enum class ListNodeType {
        None = -1,
        RosterList = 1,
        RosterItem = 2,
        RosterSell = 3,
        SubstitudeFromReserveButton = 4,
        SubstitudeFromRoleChange = 5,
        EquipmentItemList = 6,
        NormalItemList = 7,
        SellConfirm = 8,
        UseItemList = 9,
        RewardItemList = 10,
        CollectionList = 11,
        EmblemList = 12,
        UniformList = 13,
        GachaHistory = 14,
        FriendList = 15,
        GachaDetails = 16,
        TrainingEnhancementBase = 17,
        TrainingEnhancementMaterial = 18,
        TrainingLimitBreakBase = 19,
        TrainingLimitBreakMaterial = 20,
        MissionList = 21,
        CSHistoryList = 22,
        TrophyList = 23,
        TrophyDetailList = 24,
        EventShopLIst = 25,
    };

    struct ListOptions {
        ListNodeType type = ListNodeType::None;
        int columns = 1;
        bool isAnimation = true;
        bool isScroll = true;
    };

    // Displays `count` entries. `setUp` fills a node and is called again when the node is recycled for
    // another entry. Use one column for a list and several for a grid.
    //
    //   co_await Rows->Show("UI/Shop/Prefabs/ShopRow", {ListNodeType::MissionList}, offers.size(),
    //                       {this, [this](int index, ObjectPtr row) { … }});
    engine::Routine Show(std::string nodePrefab, ListOptions options, std::size_t count, UpdateNode setUp);
    void Rebind();  // fills all nodes again; must be called when the entries have changed
    void Clear();   // removes all entries; also cancels a call to Show that is still running

    // Returns the nodes in display order, starting at the top left.
    const std::vector<ObjectPtr>& GetBaseNodeList() const { return BaseNodeList; }

private:
    engine::Routine Build(std::string nodePrefab, ListOptions options);
    void ReplaceNodes(std::string nodePrefab, int columns);
    void SetNodeSizeAndSetupCustomScroll(ListNodeType listNodeType);
    void ResizeContent();
    void RemoveNodes();
    int PoolLines() const;
    void CreateNodes(int count);
    void ShowEntry(int index, const ObjectPtr& node) const;
    void OnScroll(glm::vec2 pos);
    void MoveLineDown();
    void MoveLineUp();
    void Place(const ObjectPtr& node, int line, int column) const;

    std::string NodePrefab;
    std::vector<ObjectPtr> BaseNodeList;
    // A line is a row of nodes, as many as the list has columns. Only some lines have nodes at any time.
    int CurrentLineNO = 0;  // index of the first line that has nodes
    int CurrentRowNum = 0;  // number of lines that have nodes
    int ColumnNumMax = 1;   // number of columns
    glm::vec2 NodeSize{0}, NodeSpace{0};
    glm::vec2 ChangedNodeSize{0};  // distance between the origins of adjacent nodes
    UpdateNode setUpNode;
    int entryCount = 0;
    bool IsFirstDisp = true;
    bool IsGeneratedPrefabs = false;  // true if the nodes for the latest call to Show have been created
    engine::RoutineHandle buildRoutine;

    BOOST_DESCRIBE_NESTED_ENUM(ListNodeType, None, RosterList, RosterItem, RosterSell,
                               SubstitudeFromReserveButton, SubstitudeFromRoleChange, EquipmentItemList,
                               NormalItemList, SellConfirm, UseItemList, RewardItemList, CollectionList,
                               EmblemList, UniformList, GachaHistory, FriendList, GachaDetails,
                               TrainingEnhancementBase, TrainingEnhancementMaterial, TrainingLimitBreakBase,
                               TrainingLimitBreakMaterial, MissionList, CSHistoryList, TrophyList,
                               TrophyDetailList, EventShopLIst)
    BOOST_DESCRIBE_CLASS(ListSetBase, (ListArea), (), (), (BaseNodeList, setUpNode))
};

}  // namespace game
