#include "game/start/DownLoadView.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/Format.h"

namespace game {

// Displays the progress. Changes the width of the progress bar, but not the fill amount of its image. If both
// were changed, 50% would look like 25%.
void DownLoadView::UpdateGauge(float state) {
    NowState = state;
    glm::vec3 scale = GaugeImage->transform().LocalScale();
    GaugeImage->transform().SetLocalScale({state, scale.y, scale.z});
    DownloadState->SetText(Format(DownloadFormat, Format("{0:f1}", state * 100)));
}

// Animates the caption, and hides the progress bar when the download is complete.
void DownLoadView::OnFrame() {
    TimeCount += engine::Time::Delta();
    if (TimeCount > TextAnimationDealy && !DownloadTextSprites.empty()) {
        DownloadTextSpriteIndex = (DownloadTextSpriteIndex + 1) % DownloadTextSprites.size();
        DownloadTextImage->SetSprite(DownloadTextSprites[DownloadTextSpriteIndex]);
        TimeCount = 0;
    }
    const bool isComplete = NowState == 1;
    if (isComplete) Object()->SetActive(false);
}

REGISTER_COMPONENT(DownLoadView)

}  // namespace game
