#pragma once
#include <vector>

#include "engine/core/Action.h"
#include "engine/ui/Text.h"
#include "game/ui/lists/CustomScroll.h"
#include "game/ui/lists/ListNodeBase.h"

namespace game {

// A long list or grid shown by a few nodes: lines that leave the view at one end come back at the other with
// other data. Whoever uses it chooses the kind of its nodes, runs Initialize, and fills the first nodes; from
// then on the list asks for those that it moves.
class ListSetBase : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;
    // Fills a node with the data of that index. An index outside the data comes too, at both ends: the node
    // is to be hidden then.
    using UpdateNode = engine::Action<int, ObjectPtr>;

    static constexpr int ItemPoolNum = 30, DisplayItemHorizontalNum = 6, RowPoolNum = 14;
    static constexpr glm::vec2 ListItemAnchorMin{0, 1}, ListItemAnchorMax{0, 1}, ListItemPivot{0, 1};

    enum class ListSetType { RowList, GridList };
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

    // The whole of it in one call: shows that many entries, each by a node that `bind` fills, now and whenever
    // the node comes back with another entry. Rows have one column.
    //
    //   co_await Rows->Show("UI/Shop/Prefabs/ShopRow", {ListNodeType::MissionList}, offers.size(),
    //                       {this, [this](int index, ObjectPtr row) { row->Get<ShopRow>()->Set(offers[index]); }});
    struct Look {
        ListNodeType type = ListNodeType::None;
        int columns = 1;
        bool isAnimation = true;
        bool isScroll = true;
    };
    engine::Routine Show(std::string nodePrefab, Look look, std::size_t count, UpdateNode bind);
    void Rebind();  // fills anew what is there, after the entries have changed

    // Its steps, for lists that do more between them.
    void SetNodeSizeAndSetupCustomScroll(ListNodeType listNodeType);
    engine::Routine Initialize(ObjectPtr nodePrefab, ListSetType listSetType, int poolNum, int maxCount,
                               UpdateNode onUpdateNode, int horizontalNum, bool isAnimation, bool isScroll);
    virtual void Clear();
    bool InProcess() const { return setUp.IsRunning(); }
    void AbortProcess() { setUp.Stop(); }

    void ScrollerOff() { ScrollRect->Vertical = false; }
    ObjectPtr GetContainer() const;  // nothing when it is no rectangle
    const engine::Ptr<CustomScroll>& GetScrollRect() const { return ScrollRect; }
    const engine::Ptr<engine::Text>& GetNothingText() const { return NothingText; }
    const std::vector<engine::Ptr<ListNodeBase>>& GetBaseNodeList() const { return BaseNodeList; }
    int GetCurrentLineNO() const { return CurrentLineNO; }
    void UpdateNothingText();
    void OnScroll(glm::vec2 pos);

    bool IsInitList = false;                     // the last set-up has ended; its user may clear it
    bool IsGeneratedPrefabs = false;             // its nodes are there
    engine::Action<> InitializedCallbackAction;  // at the end of every set-up

    void OnCreated() override { UpdateNothingText(); }
    void OnFrame() override { UpdateNothingText(); }

protected:
    // Runs the set-up instead of one that still runs, until its nodes are there.
    engine::Routine Generate(engine::Routine initialize);
    virtual void OnNodesCreated() {}

    engine::Ptr<CustomScroll> ScrollRect;
    engine::Ptr<engine::Text> NothingText;
    ObjectPtr NothingView;  // what is shown together with that text

private:
    engine::Routine FadeOut(ListSetType listSetType);
    void CreateNodes(const ObjectPtr& nodePrefab, int count);
    void MoveLineDown();
    void MoveLineUp();
    void Place(const engine::Ptr<ListNodeBase>& node, int line, int column);

    std::vector<engine::Ptr<ListNodeBase>> BaseNodeList;  // from the top left
    int CurrentLineNO = 0;                                // line of the data that the first nodes show
    int ColumnNumMax = 1, CurrentRowNum = 0;
    glm::vec2 NodeSize{0}, NodeSpace{0};
    glm::vec2 ChangedNodeSize{0};  // from one node to the next
    UpdateNode OnUpdateNode;
    UpdateNode bindNode;  // of Show
    int entryCount = 0;
    bool IsFirstDisp = true;
    engine::RoutineHandle setUp;

    BOOST_DESCRIBE_NESTED_ENUM(ListNodeType, None, RosterList, RosterItem, RosterSell,
                               SubstitudeFromReserveButton, SubstitudeFromRoleChange, EquipmentItemList,
                               NormalItemList, SellConfirm, UseItemList, RewardItemList, CollectionList,
                               EmblemList, UniformList, GachaHistory, FriendList, GachaDetails,
                               TrainingEnhancementBase, TrainingEnhancementMaterial, TrainingLimitBreakBase,
                               TrainingLimitBreakMaterial, MissionList, CSHistoryList, TrophyList,
                               TrophyDetailList, EventShopLIst)
    BOOST_DESCRIBE_CLASS(ListSetBase, (engine::Component), (InitializedCallbackAction),
                         (ScrollRect, NothingText, NothingView), (BaseNodeList, OnUpdateNode))
};

}  // namespace game
