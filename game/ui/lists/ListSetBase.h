#pragma once
#include <string>
#include <vector>

#include "game/ui/lists/ListArea.h"

namespace game {

// A long list or grid shown by a few nodes: lines that leave the view at one end come back at the other with
// other entries.
class ListSetBase : public ListArea {
public:
    // What is listed decides the size of the nodes, and whether they know a long press.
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

    // Shows that many entries, each by a node that `setUp` fills, now and whenever the node comes back with
    // another entry. Rows have one column.
    //
    //   co_await Rows->Show("UI/Shop/Prefabs/ShopRow", {ListNodeType::MissionList}, offers.size(),
    //                       {this, [this](int index, ObjectPtr row) { … }});
    struct Look {
        ListNodeType type = ListNodeType::None;
        int columns = 1;
        bool isAnimation = true;
        bool isScroll = true;
    };
    engine::Routine Show(std::string nodePrefab, Look look, std::size_t count, UpdateNode setUp);
    void Rebind();  // fills anew what is there, after the entries have changed
    void Clear();   // also of a list that is still coming

    const std::vector<ObjectPtr>& GetBaseNodeList() const { return BaseNodeList; }  // from the top left

private:
    engine::Routine Build(std::string nodePrefab, Look look);
    void SetNodeSizeAndSetupCustomScroll(ListNodeType listNodeType);
    void RemoveNodes();
    void CreateNodes(const std::string& nodePrefab, int count);
    void Update(int index, const ObjectPtr& node) const;
    void OnScroll(glm::vec2 pos);
    void MoveLineDown();
    void MoveLineUp();
    void Place(const ObjectPtr& node, int line, int column) const;

    std::vector<ObjectPtr> BaseNodeList;
    int CurrentLineNO = 0;  // line of the entries that the first nodes show
    int ColumnNumMax = 1, CurrentRowNum = 0;
    glm::vec2 NodeSize{0}, NodeSpace{0};
    glm::vec2 ChangedNodeSize{0};  // from one node to the next
    UpdateNode setUpNode;
    int entryCount = 0;
    bool IsFirstDisp = true;
    bool IsGeneratedPrefabs = false;  // the nodes of the last Show are there
    engine::RoutineHandle building;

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
