#pragma once
#include <string>

#include "engine/ui/Text.h"

namespace game {

// Copies the colour, or only the opacity, of one text to another in every frame, so that an animation clip
// only needs to animate the first text.
class AnimationColorSetter : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> InColorText;
    engine::Ptr<engine::Text> OutColorText;
    bool IsAlphaOnly = false;

    BOOST_DESCRIBE_CLASS(AnimationColorSetter, (engine::Component), (), (),
                         (InColorText, OutColorText, IsAlphaOnly))
};

// Lets an animation clip change the text of a label: while IsChange is true, the label displays ChangeString.
class AnimationTextChange : public engine::Component {
public:
    std::string ChangeString;
    bool IsChange = false;

    void OnFrame() override {
        if (IsChange) ChangeText->SetText(ChangeString);
    }

private:
    engine::Ptr<engine::Text> ChangeText;

    BOOST_DESCRIBE_CLASS(AnimationTextChange, (engine::Component), (ChangeString, IsChange), (), (ChangeText))
};

}  // namespace game
