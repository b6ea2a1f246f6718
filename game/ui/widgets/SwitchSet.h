#pragma once
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

namespace game {

// A row of tabs of which exactly one is on, made from a list of labels when its screen is created.
class SwitchSet : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    bool StandardSetting = false;            // stands where tabs usually stand
    bool IsText = false;                     // the labels are texts themselves instead of keys
    std::vector<std::string> SourceTextIDs;  // one for each tab
    int Active = 0;
    bool IsSizeSetting = false;
    glm::vec2 SwitchSize{0};                                // of each tab, if that is asked for
    engine::Event<engine::Ptr<SwitchSet>> OnValueChanged;   // the player chose another tab
    engine::Event<engine::Ptr<SwitchSet>> OnUpdateToggle;   // a tab was switched on or off, also by code
    engine::Event<std::string, ObjectPtr> OnCreatedPrefab;  // for each tab

    int GetActive() const { return Active; }
    void SetActive(int index);
    const engine::Ptr<engine::Toggle>& GetToggle(int index) const {
        return Toggles[static_cast<std::size_t>(index)];
    }
    void SetTexts(const std::vector<std::string>& textlist);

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
