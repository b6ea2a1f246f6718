#pragma once
#include <optional>
#include <string>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/design/ColorType.h"

namespace game {

// Shows an item with its image, name and count. `ViewType` selects the layout for the current screen. A
// loading indicator is shown until the image has been loaded.
class ItemIcon : public engine::Component {
public:
    enum class IconSizeType { SmallSize, MidiumSize, LargeSize, SmallSizeLighting };
    enum class ViewType {
        PresentList = 0,
        Items = 1,
        LoginBonus = 2,
        Exchange = 3,
        Shop = 4,
        Recruit = 5,
        UseItem = 6,
        Result = 7,
        SquadSelection = 8,
        GachaPlay = 9,
        EquipmentChange = 10,
        Emblems = 11,
        Uniforms = 12,
        MissionListProgress = 13,
        MissionListClear = 14,
        MissionListGetItem = 15,
        MissionProgress = 16,
        MissionClear = 17,
    };
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    // File name suffixes for medium images, large images, and images that exist in only one size.
    static constexpr const char *AddIconName = "_m.png", *AddLargeIconName = "_l.png",
                                *AddNoSizeIconName = ".png";
    static constexpr float SmallSizeIconX = 70, SmallSizeIconY = 56;
    static constexpr glm::vec2 ImageSize{200, 168}, EmblemSize{114, 114};
    static constexpr float LoadingSmallIconSize = 23, LoadingMidiumIconSize = 32, LoadingLargeIconSize = 125;

    void SetupWithMasterData(ViewType viewType, int itemID);
    void SetupWithMasterData(ViewType viewType, int itemID, int count, bool isNew);
    void SetupShopWithMasterData(ViewType viewType, const std::string& iconPath, int itemID);
    void Setup(ViewType viewType, std::optional<int> itemID, std::optional<int> userItemID,
               std::optional<int> count, std::optional<bool> isNew);
    void Setup(ViewType viewType, const std::string& path, std::optional<int> itemID,
               std::optional<int> userItemID, std::optional<int> count, std::optional<bool> isNew);

    bool InProcess() const { return load.IsRunning(); }
    void AbortProcess() { load.Stop(); }
    void Reset();
    void CopyFrom(const engine::Ptr<ItemIcon>& source);
    // Shows a count with thousands separators. Unlike Setup, also shows a count of 1.
    void ShowAmount(int amount, ColorType color);

    // Each of these functions selects the size of the icon (SetIconSize) and returns the path of the item's
    // image. MissionListItemIconSetup and GachaItemIconSetup also hide the count and the marks for new and
    // expiring items.
    std::string MakeIconPath(const std::string& iconName, ItemDatabase::ItemType itemType,
                             IconSizeType iconSize);
    std::string MissionListItemIconSetup(const std::string& iconName, ItemDatabase::ItemType itemType,
                                         ViewType viewType);
    std::string GachaItemIconSetup(const std::string& iconName, ItemDatabase::ItemType itemType);

    std::optional<ViewType> View;
    std::optional<int> ItemID, UserItemID, ItemCount;
    std::optional<bool> IsNew;

    // Shows the loading indicator until the icon is set up.
    void OnCreated() override {
        if (!View) Reset();
    }

private:
    void StartSetup(ViewType viewType, std::optional<int> itemID, std::optional<int> userItemID,
                    std::optional<int> count, std::optional<bool> isNew);
    void ShowDetails(const ItemMaster& item);
    void ShowCount(ItemDatabase::ItemType itemType);
    std::string ApplyView(const ItemMaster& item);
    void HideNameAndMarks();
    void ArrangePlates();
    float LoadingIndicatorSize() const;
    void Load(const std::string& path);
    void CopyContent(const ItemIcon& from);

    glm::vec2 ResultIconPosition{0, -9};
    glm::vec3 ResultIconScale{0.75f, 0.85f, 1};
    IconSizeType SetIconSize = IconSizeType::MidiumSize;  // the size of the current image
    ObjectPtr Loading, WholeContainer;
    engine::Ptr<engine::Image> LoadingImage;
    engine::Ptr<engine::Image> Icon, Back, New, Expiration;
    engine::Ptr<engine::Text> Name, Count;
    ObjectPtr NamePlate, CountPlate;  // backgrounds of the name and the count
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(ItemIcon, (engine::Component), (), (),
                         (ResultIconPosition, ResultIconScale, Loading, WholeContainer, LoadingImage, Icon,
                          Back, New, Expiration, Name, Count, NamePlate, CountPlate))
};

}  // namespace game
