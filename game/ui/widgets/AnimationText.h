#pragma once
#include <string>

#include "engine/ui/Text.h"

namespace game {

// Gives a text the colour of another one, which a clip moves: the whole colour, or its opacity alone.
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

// Writes its string into a text while a clip holds the switch.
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
