#pragma once
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// The news pages.
class NewsDialog : public ButtonDialog {
public:
    static constexpr const char* PrefabPath = "UI/Dialog/Prefabs/NewsDialog";
    static engine::Ptr<NewsDialog> Generate(EndedDelegate onEnded = nullptr,
                                            SelectedDelegate onSelected = nullptr);

    BOOST_DESCRIBE_CLASS(NewsDialog, (ButtonDialog), (), (), ())
};

}  // namespace game
