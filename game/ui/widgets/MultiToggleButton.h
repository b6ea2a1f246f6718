#pragma once
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

namespace game {

// A button that cycles through several labels or images. Each click selects the next one. GetActive returns
// the index of the current one.
class MultiToggleButton : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ptr<engine::Text> TargetText;
    engine::Ptr<engine::Image> TargetImage;
    bool IsText = false;  // true if SourceTextIDs contains labels instead of text keys
    std::vector<std::string> SourceTextIDs;
    std::vector<engine::SpriteRef> SourceImages;
    int Active = 0;
    // Invoked after a click has changed the selected value. Use this event instead of the button's OnClick,
    // which may be invoked before the change.
    engine::Event<> OnValueChanged;

    int GetActive() const { return Active; }
    void SetActive(int index);
    void Setup();

    void OnPointerClick(engine::PointerEvent&) override;
    void OnCreated() override {
        if (IsEnabled()) Setup();
    }

private:
    BOOST_DESCRIBE_CLASS(MultiToggleButton, (engine::Component),
                         (TargetText, TargetImage, IsText, SourceTextIDs, SourceImages, Active,
                          OnValueChanged),
                         (), ())
};

}  // namespace game
