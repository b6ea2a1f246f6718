#pragma once
#include "game/settings/pages/WebviewDialog.h"

namespace game {

// Shows the web page with the rules of the championship.
class ChampionshipDetailDialog : public WebviewDialog {
public:
    enum class PageType { Rules = 200 };

    static engine::Ptr<ChampionshipDetailDialog> Generate(EndedDelegate onEnded = nullptr) {
        return MakeFor<ChampionshipDetailDialog>(PageType::Rules, std::move(onEnded));
    }

    BOOST_DESCRIBE_CLASS(ChampionshipDetailDialog, (WebviewDialog), (), (), ())
};

}  // namespace game
