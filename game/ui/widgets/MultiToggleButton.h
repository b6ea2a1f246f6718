#pragma once
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Text.h"

namespace game {

// A button that shows its next label or picture at each click, and after the last the first again. Its owner
// asks for the active one.
class MultiToggleButton : public engine::Component, public engine::PointerClickHandler {
public:
    engine::Ptr<engine::Text> TargetText;
    engine::Ptr<engine::Image> TargetImage;
    bool IsText = false;  // the labels are texts themselves instead of keys
    std::vector<std::string> SourceTextIDs;
    std::vector<engine::SpriteRef> SourceImages;
    int Active = 0;
    engine::Event<>
        OnValueChanged;  // by a click; a listener of the button's click would still find the last one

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
