/*
 * Rebuilds both tip lists of Loading from the texts numbered 1 to MaxTipsNum, so a title and its
 * body have the same index.
 */
#include "game/ui/screens/LoadingTips.h"

#include "game/core/TextManager.h"
#include "game/ui/screens/Loading.h"

namespace game {

void ReadLoadingTips() {
    auto loading = Loading::Instance();
    loading->TitleTipsTextList.clear();
    loading->BodyTipsTextList.clear();
    for (int i = 1; i <= loading->MaxTipsNum; ++i) {
        loading->TitleTipsTextList.push_back(TextOf("TIPSLOAD_TITLE_TEXT_" + std::to_string(i)));
        loading->BodyTipsTextList.push_back(TextOf("TIPSLOAD_UNDER_TEXT_" + std::to_string(i)));
    }
}

}  // namespace game
