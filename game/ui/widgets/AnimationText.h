#pragma once
#include <string>

#include "engine/ui/Text.h"

namespace game {

// Copies the colour of InColorText to OutColorText in every frame, so an animation clip only needs to animate
// one of the two labels. If IsAlphaOnly is true, copies only the opacity.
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
