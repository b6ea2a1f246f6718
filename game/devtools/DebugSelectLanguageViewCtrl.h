#pragma once
#include "engine/core/Component.h"

namespace game {

// A panel with a button for each language. Tapping a button changes the language without confirmation.
class DebugSelectLanguageViewCtrl : public engine::Component {
public:
    void OnClickLangageButton(int index);

private:
    BOOST_DESCRIBE_CLASS(DebugSelectLanguageViewCtrl, (engine::Component), (OnClickLangageButton), (), ())
};

}  // namespace game
