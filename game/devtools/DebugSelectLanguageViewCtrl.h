#pragma once
#include "engine/core/Component.h"

namespace game {

// A button for each language: one tap, and the screen below speaks it.
class DebugSelectLanguageViewCtrl : public engine::Component {
public:
    void OnClickLangageButton(int index);

private:
    BOOST_DESCRIBE_CLASS(DebugSelectLanguageViewCtrl, (engine::Component), (OnClickLangageButton), (), ())
};

}  // namespace game
