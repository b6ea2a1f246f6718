#pragma once
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace game {

// A row of tabs, exactly one of which is selected. Creates the tabs from a list of labels.
class SwitchSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    bool StandardSetting = false;            // moves the tabs to the upper left corner of the parent
    bool IsText = false;                     // true if SourceTextIDs contains labels instead of text keys
    std::vector<std::string> SourceTextIDs;  // labels or text keys, one per tab
    int Active = 0;
    bool IsSizeSetting = false;
    glm::vec2 SwitchSize{0};  // size of each tab; only used if IsSizeSetting is true
    // Invoked when the player selects another tab. Not invoked by SetActive.
    engine::Event<engine::Ptr<SwitchSet>> OnValueChanged;
    // Invoked when a tab is switched on or off, either by the player or by SetActive.
    engine::Event<engine::Ptr<SwitchSet>> OnUpdateToggle;
    engine::Event<std::string, ObjectPtr> OnCreatedPrefab;  // invoked for each new tab

    int GetActive() const { return Active; }
    void SetActive(int index);
    const engine::Ptr<engine::Toggle>& GetToggle(int index) const {
        return Toggles[static_cast<std::size_t>(index)];
    }
    void SetTexts(const std::vector<std::string>& textlist);  // shows names, such as those of clubs

    void Setup();
    void Generate();

    void OnCreated() override;

private:
    void GenerateSwitch(std::size_t index);
    void OnToggleUpdate(const engine::Ptr<engine::Toggle>& toggle);

    std::vector<engine::Ptr<engine::Toggle>> Toggles;
    std::vector<engine::Ptr<engine::Text>> SwitchLabels;

    BOOST_DESCRIBE_CLASS(SwitchSet, (engine::Component),
                         (StandardSetting, IsText, SourceTextIDs, Active, IsSizeSetting, SwitchSize,
                          OnValueChanged, OnUpdateToggle, OnCreatedPrefab),
                         (), (Toggles, SwitchLabels))
};

}  // namespace game
